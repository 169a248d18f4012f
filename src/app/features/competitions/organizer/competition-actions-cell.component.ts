/*
 * Gives a table row its menu to edit or remove the competition it shows. The column settings of
 * the competitions table name this component, which takes the record from `rowData` and opens the
 * matching dialog.
 */
import { Component, inject, Injector, input } from '@angular/core';
import type { CompetitionRecord } from '@core/records';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { openDeleteDialog, openEditCompetitionDialog } from '../open-dialogs';
import { editAndRemove } from '../ui/edit-and-remove';

/** The menu of a row in the organizer's table of competitions. */
@Component({
  selector: 'app-competition-actions-cell',
  imports: [RowMenuComponent],
  template: `<app-row-menu [actions]="actions" />`,
})
export class CompetitionActionsCellComponent {
  private readonly injector = inject(Injector);

  readonly rowData = input.required<{ competition: CompetitionRecord }>();

  /**
   * The callbacks put off reading `rowData` until an action is chosen. A required input throws
   * when it is read before it is bound, and this initializer runs that early.
   */
  protected readonly actions = editAndRemove(
    () => openEditCompetitionDialog(this.injector, { id: this.rowData().competition.id }),
    () => this.remove(),
  );

  private async remove(): Promise<void> {
    const { id, name } = this.rowData().competition;
    await openDeleteDialog(this.injector, name, { type: 'delete-competition', competitionId: id });
  }
}
