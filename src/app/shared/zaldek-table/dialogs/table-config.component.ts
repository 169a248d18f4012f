/*
 * Edits a copy of a table's column choices in a dialog. Dragging and the keyboard both end in
 * `move`, which reorders the `columns` signal, and `save` stores the result and closes the dialog
 * with it.
 */
import { CdkDrag, CdkDragHandle, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { afterNextRender, Component, inject, Injector, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LabelPipe } from '@shared/text/label.pipe';
import type { ColumnChoice } from '../columns';
import { TableTexts } from '../table-texts.service';

export interface TableConfigData {
  columns: readonly ColumnChoice[];
  tableTitle: string;
}

/** Lets users select and reorder a table's columns. The choice is stored in the browser under the table's title. */
@Component({
  selector: 'app-zaldek-table-config',
  imports: [CdkDrag, CdkDragHandle, CdkDropList, DialogFrameComponent, LabelPipe, MatCheckbox, TranslatePipe],
  templateUrl: './table-config.component.html',
  styleUrl: './table-config.component.scss',
})
export class ZaldekTableConfigComponent {
  private readonly dialogRef = inject<MatDialogRef<unknown, ColumnChoice[]>>(MatDialogRef);
  private readonly data = inject<TableConfigData>(MAT_DIALOG_DATA);
  private readonly injector = inject(Injector);
  private readonly storage = inject(DeviceStorage);
  protected readonly texts = inject(TableTexts);

  /**
   * Each column is copied, so changes made here do not reach the caller's objects before `save`
   * hands over the new list.
   */
  protected readonly columns = signal(this.data.columns.map((column) => ({ ...column })));

  protected move(from: number, to: number): void {
    // `moveItemInArray` changes the array in place. The signal needs a new array to notice the
    // move.
    this.columns.update((columns) => {
      const moved = [...columns];
      moveItemInArray(moved, from, to);
      return moved;
    });
  }

  /** Moves the column past the next titled one, because untitled columns are not listed. */
  protected moveByKey(event: Event, from: number, step: 1 | -1): void {
    event.preventDefault();
    const columns = this.columns();
    let to = from + step;
    // With A, an untitled column and B, moving A down skips index 1 and lands on 2. Without a
    // titled column ahead, `to` leaves the array, and `moveItemInArray` clamps it to the nearest
    // end.
    while (columns[to] && !columns[to].configTitle) to += step;
    this.move(from, to);
    // Moving a row in the DOM drops its focus, so it is restored.
    const handle = event.currentTarget as HTMLElement;
    // The handle is read beforehand because `currentTarget` is cleared once the event has been
    // dispatched. The injector is passed because an event handler runs outside an injection
    // context.
    afterNextRender(() => handle.focus(), { injector: this.injector });
  }

  protected save(): void {
    const columns = this.columns();
    // Only the names of active columns are stored, in their order. The caller receives the full
    // list, including the inactive columns and their positions.
    const shown = columns.filter(({ active }) => active).map(({ name }) => name);
    this.storage.set(StorageKey.tableColumns + this.data.tableTitle, shown);
    this.dialogRef.close(columns);
  }
}
