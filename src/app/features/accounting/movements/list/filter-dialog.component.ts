/*
 * Asks for limits of amount and date and closes with the filters for the list of movements. The
 * form starts with the values of the last search, handed in as dialog data. On submit these are
 * merged with what was typed, a concept among them is looked up on the server, and searchResult
 * turns everything into queries and ranges. The result also holds the values to hand in the next
 * time the dialog opens.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { submission } from '@shared/forms/submission';
import { amountValidator } from '../../club-currency';
import { AmountFieldComponent } from '../edit/amount-field.component';
import { searchResult } from './search';
import type { SearchValues, TransactionFilterResult } from './search';

/** Narrows the list of movements by ranges of amounts and dates. */
@Component({
  selector: 'app-accounting-transactions-filter-dialog',
  imports: [
    AlertsComponent,
    AmountFieldComponent,
    DayFieldComponent,
    DialogFrameComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <app-dialog-frame
      [heading]="'module.accounting.search_transactions' | translate"
      verb="global.button.search"
      busyText="global.button.loading"
      [submission]="sending"
    >
      <form class="form-grid" [formGroup]="form" (ngSubmit)="search()">
        <app-alerts type="info" mensaje="module.accounting.ranges_info" />
        <app-amount-field label="module.accounting.value_min" [control]="form.controls.valuemin" />
        <app-amount-field label="module.accounting.value_max" [control]="form.controls.valuemax" />
        <app-day-field label="global.common.minimum_date" [control]="form.controls.datemin" />
        <app-day-field label="global.common.maximum_date" [control]="form.controls.datemax" />
      </form>
    </app-dialog-frame>
  `,
  styles: `
    app-alerts {
      margin-bottom: var(--space-3);
    }
  `,
})
export class AccountingTransactionsFilterDialogComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, TransactionFilterResult>>(MatDialogRef);
  /**
   * Holds more than the form shows: the concept and the criteria without a field stay here until
   * search() merges them back in.
   */
  private readonly last = inject<{ filter: SearchValues }>(MAT_DIALOG_DATA).filter;
  private readonly coin = inject(ClubsService).getCoin();

  /**
   * An empty field is null and means an open end. The fallback uses ?? rather than ||, so a limit
   * of 0 from the last search is kept.
   */
  protected readonly form = new FormGroup({
    valuemin: new FormControl(this.last.valuemin ?? null, amountValidator(this.coin, 'limit')),
    valuemax: new FormControl(this.last.valuemax ?? null, amountValidator(this.coin, 'limit')),
    datemin: new FormControl(this.last.datemin ?? null),
    datemax: new FormControl(this.last.datemax ?? null),
  });
  /**
   * isChanged answers false whatever has been typed. The values leave the dialog only as its
   * result; no record is written here.
   */
  protected readonly sending = submission(this.form, { isChanged: () => false });

  protected async search(): Promise<void> {
    // If the lookup fails, the callback rejects before close() is reached, so no result goes back
    // to the list.
    await this.sending.run(async () => {
      const { concept } = this.last;
      // Without a concept, found stays undefined and searchResult adds no id query. A lookup that
      // finds nothing is different: an empty array still becomes an id query.
      const found = concept
        ? await firstValueFrom(this.apiClubsService.getFiltersArray('Transactions_concept', concept))
        : undefined;
      // The form is spread last, so a cleared field overrides the old limit with null. If the last
      // search had 10 to 50 and the minimum is cleared, valuemin is null and searchResult fills
      // the lower end, while 50 remains the upper one.
      this.dialogRef.close(searchResult({ ...this.last, ...this.form.value }, this.coin, found?.value));
    }, 'global.state.load_failed');
  }
}
