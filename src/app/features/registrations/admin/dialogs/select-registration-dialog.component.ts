/*
 * Offers registrations in a table with multiple selection and closes with the selected rows. The
 * list is loaded when the dialog opens, and `offeredOf` drops the excluded ones and converts the
 * start dates before the table gets them. The selection itself lives in the table, and `confirm`
 * reads it from there at the end. The dialog cannot be accepted while the list has no value.
 */
import { Component, inject, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { storedDay } from '../stored-registration';

const tableSettings = (): TableConfigPrototype<InscriptionRecord> => ({
  title: 'registrations',
  noDataMessage: 'no_registrations_found',
  showTotalResults: false,
  paginator: { size: 10, paginatorType: 'vertical', verticalButton: true },
  multipleSelect: { showMultipleSelect: true, selectAllMessage: 'users' },
  columns: {
    title: { title: 'registration', type: 'text', sort: true, filter: true },
    initialDate: dateColumn('start_date'),
  },
});

/** Picks among the club's registrations, except the excluded ones. */
@Component({
  selector: 'app-registrations-select-registration-dialog',
  imports: [DialogFrameComponent, LoadStateComponent, TranslatePipe, ZaldekTableComponent],
  template: `
    <app-dialog-frame
      verb="module.registrations.mails.link_inscriptions"
      [heading]="'module.registrations.add_inscription_child' | translate"
      [disabled]="!registrations.hasValue()"
      (accepted)="confirm()"
    >
      @if (registrations.hasValue()) {
        <app-zaldek-table [settings]="settings" [source]="registrations.value()" />
      } @else {
        <app-load-state size="small" [of]="registrations" />
      }
    </app-dialog-frame>
  `,
})
export class RegistrationsSelectRegistrationDialogComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, { inscriptions: InscriptionRecord[] }>>(MatDialogRef);
  /**
   * A caller may leave out `exclude`, and then all registrations are offered.
   */
  private readonly exclude = inject<{ exclude?: readonly { id: Id }[] }>(MAT_DIALOG_DATA).exclude ?? [];
  /**
   * Undefined until the list has arrived, because the template renders the table only then.
   */
  private readonly table = viewChild<ZaldekTableComponent<InscriptionRecord>>(ZaldekTableComponent);

  protected readonly settings = tableSettings();
  /**
   * Takes no parameters, so no signal makes it load again while the dialog is open.
   */
  protected readonly registrations = rxResource({
    stream: () => this.apiInscriptionsService.getAllInscriptions().pipe(map((all) => this.offeredOf(all))),
  });

  /**
   * With nothing selected, this closes with an empty list and not without a result. The rows are
   * the copies made by `offeredOf`, so their `initialDate` is the converted day and not the stored
   * value.
   */
  protected confirm(): void {
    this.dialogRef.close({ inscriptions: this.table()?.getSelectedRows() ?? [] });
  }

  /**
   * With registrations 3 and 4 and an `exclude` of 3, the result holds a copy of 4 alone. An
   * excluded id that is not in the list has no effect.
   */
  private offeredOf(registrations: InscriptionRecord[]): InscriptionRecord[] {
    // The set compares ids strictly, without converting between text and number.
    const excluded = new Set(this.exclude.map(({ id }) => id));
    // Spreads each record into a new object, so the records from the service keep their own date.
    return registrations
      .filter(({ id }) => !excluded.has(id))
      .map((registration) => ({ ...registration, initialDate: storedDay(registration.initialDate) }));
  }
}
