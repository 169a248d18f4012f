import { Component, computed, effect, inject, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map, of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { dayOf } from '@core/days/dates';
import type { TransactionChanges, TransactionRecord } from '@core/records';
import { dueDays, onPayDay } from '@core/days/recurrence';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { editedRecord } from '@shared/forms/edited-record';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FirstDueComponent } from '@shared/forms/first-due.component';
import { FormFields } from '@shared/forms/form-fields';
import { readAgain } from '@shared/forms/read-again';
import { submission } from '@shared/forms/submission';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { labelOf } from '../../shared/accounting-label-cell.component';
import type { TransactionEditDialogData, TransactionEditDialogResult } from '../../open-dialogs';
import { takesMethod } from '../locks';
import { saveErrors } from '../movement';
import { TransactionRowActions } from '../rows/transaction-row-actions.service';
import { AmountFieldComponent, transactionTypes } from './amount-field.component';
import { copyBody, createBody, updateBody } from './edit-body';
import { EditForm } from './edit-form';
import { methodsOffered, needsPeople, newState, offersMail, storedState } from './edit-rules';
import type { EditState } from './edit-rules';
import { accountChoices, FormChoices, noAccountNotice, onlyId, teamChoices } from './form-choices.service';
import { includes, SeasonHintComponent } from './season-hint.component';

const codeChoice = (code: string, disabled = false) => ({ id: code, name: labelOf(code), disabled });

/** Creates a movement or a monthly series of them, edits one, or makes a pending copy of one. */
@Component({
  selector: 'app-accounting-transactions-edit-dialog',
  imports: [
    AlertsComponent,
    AmountFieldComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FilteredMatSelectComponent,
    FirstDueComponent,
    FormFields,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    SeasonHintComponent,
    SelectFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './edit-dialog.component.html',
})
export class AccountingTransactionsEditDialogComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly choices = inject(FormChoices);
  private readonly dialogRef = inject<MatDialogRef<unknown, TransactionEditDialogResult>>(MatDialogRef);
  private readonly rowActions = inject(TransactionRowActions);
  private readonly coin = inject(ClubsService).getCoin();
  protected readonly data = inject<TransactionEditDialogData>(MAT_DIALOG_DATA);

  private readonly editForm = new EditForm(this.coin, () => this.lists.value()?.savings ?? []);
  private readonly state = this.editForm.state;
  protected readonly form = this.editForm.group;
  protected readonly draft = computed(() => this.state().draft);
  protected readonly sending = submission(this.form);

  protected readonly lists = rxResource({ stream: () => this.load() });
  protected readonly movement = editedRecord<TransactionRecord, TransactionChanges>('movement', {
    load: () => (this.data.id ? this.api.getTransaction(this.data.id) : null),
    needs: this.lists,
    fill: (stored) => this.start(this.openedState(stored)),
    body: (): TransactionChanges => this.bodyOf(this.state(), this.movement.stored()),
  });
  protected readonly teams = teamChoices(
    computed(() => this.draft().seasonId),
    computed(() => this.draft().sectionId),
  );

  private readonly today = dayOf(new Date());
  protected readonly types = transactionTypes;
  protected readonly kinds = [
    { id: false, name: 'module.accounting.transaction_simple' },
    { id: true, name: 'module.accounting.transaction_multiple' },
  ];
  protected readonly intervals = [
    { id: 1, name: 'module.accounting.one_month' },
    { id: 2, name: 'module.accounting.two_month' },
    { id: 3, name: 'module.accounting.three_month' },
    { id: 6, name: 'module.accounting.six_month' },
    { id: 12, name: 'module.accounting.one_year' },
  ];
  protected readonly endTypes = [
    { id: 'date', name: 'module.calendar.end_on_date' },
    { id: 'times', name: 'module.calendar.number_ends' },
  ];

  protected readonly noAccount = noAccountNotice;
  protected readonly savings = computed(() =>
    accountChoices(this.lists.value()!.savings, this.movement.stored()?.savingId).map((saving) => ({
      id: saving.id,
      name: saving.name,
      disabled: !takesMethod(saving, this.state().chosenMethod),
    })),
  );
  protected readonly methods = computed(() => {
    const { configured } = this.lists.value()!;
    const stored = this.movement.stored();
    const offered = methodsOffered(configured, stored).map((code) =>
      codeChoice(code, this.state().disabledMethods.includes(code)),
    );
    return stored?.paymentMethod === 'INT' ? [...offered, codeChoice('INT', true)] : offered;
  });
  /** The states that only the server sets are listed so that a movement in one of them can show it. */
  protected readonly statuses = computed(() => {
    const { paymentMethod, paymentStatus } = this.draft();
    const shownOnly = [
      'VOIDED',
      ...(paymentMethod === 'GBT' ? ['PENDINGCONFIRM', 'CONFIRM'] : []),
      ...(paymentStatus === 'ERRORPAID' ? [paymentStatus] : []),
    ];
    return ['PENDING', 'PAID', 'NOTPAID', ...shownOnly].map((code) => codeChoice(code, shownOnly.includes(code)));
  });
  protected readonly needsPeople = computed(() => needsPeople(this.state()));
  protected readonly offersMail = computed(() => !this.data.id && offersMail(this.draft()));
  /** A series that ends before its first payment would create nothing. */
  protected readonly firstDue = computed(() => {
    const { date, dayPay } = this.draft();
    return date && this.form.controls.dayPay.valid ? onPayDay(date, dayPay) : null;
  });

  /** How many payments of a series would count in the season's total, but in none of its months. */
  protected readonly duesOutside = computed(() => {
    const { recurrent, seasonId, times, endType, endDate, endTimes } = this.draft();
    const start = this.firstDue();
    const season = this.lists.value()?.seasons.find(({ id }) => id === seasonId);
    if (!recurrent || !start || !season) return 0;
    const end = endType === 'date' ? { until: endDate! } : { count: endTimes };
    return dueDays({ start, interval: times, ...end }).filter((day) => !includes(season, day)).length;
  });

  constructor() {
    effect(() => {
      if (!this.data.id && this.lists.hasValue()) untracked(() => this.start(this.newState()));
    });
  }

  /** A copy starts with the date of the returned debit, so this month's remittance would leave it out. */
  protected missesRemittance(): boolean {
    const { paymentMethod, date } = this.draft();
    return !!this.data.duplicate && paymentMethod === 'DOM' && !!date && date.slice(0, 7) < this.today.slice(0, 7);
  }

  protected useToday(): void {
    this.form.controls.date.markAsDirty();
    this.form.controls.date.setValue(this.today);
  }

  protected readLists(): void {
    readAgain(this.lists, this.load());
  }

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      if (!(await this.mayCharge())) return false;
      this.dialogRef.close({ response: 'success', transaction: await this.send() });
      return true;
    }, saveErrors);
  }

  private async mayCharge(): Promise<boolean> {
    const { duplicate, id, warning } = this.data;
    if (duplicate) return this.rowActions.mayCopy(this.movement.stored()!, warning, this.sending.error.set);
    const changes = this.movement.changes();
    return !id || changes.paymentStatus !== 'PAID' || this.rowActions.mayPay(id, changes);
  }

  private async send(): Promise<TransactionEditDialogResult['transaction']> {
    const { id, duplicate, isRequest, purchaseId, requestId } = this.data;
    if (!id) {
      const request = isRequest && { purchaseId, requestId, forInscription: true as const };
      const body = { ...createBody(this.state(), this.coin), ...request };
      return { id: -1, value: await firstValueFrom(this.api.createTransaction(body)) };
    }
    if (duplicate) {
      const copy = await firstValueFrom(
        this.api.duplicateTransaction(id, this.bodyOf(this.state(), this.movement.stored())),
      );
      return { id: copy.id, value: copy };
    }
    const present = await this.movement.present();
    const body = this.movement.onTopOf(this.bodyOf(this.openedState(present), present));
    return { id, value: await firstValueFrom(this.api.updateTransaction(id, body)) };
  }

  private load() {
    const { id } = this.data;
    return forkJoin({
      seasons: this.choices.seasons(),
      sections: this.choices.sections(),
      categories: this.choices.categories('- '),
      people: this.choices.people().pipe(map((people) => people.sort((a, b) => a.name.localeCompare(b.name)))),
      savings: this.api.getAllSavings(),
      configured: this.apiPaymentService.getPaymentConfig().pipe(map((all) => all.map(({ code }) => code))),
      shownSeason: id ? of(undefined) : this.apiSeasonsService.getSeasonToShow(),
    });
  }

  private bodyOf(state: EditState, stored: TransactionRecord | null): TransactionChanges {
    if (!stored) return createBody(state, this.coin);
    return (this.data.duplicate ? copyBody : updateBody)(state, this.coin, stored);
  }

  private openedState(stored: TransactionRecord): EditState {
    const sectionId = stored.sectionId ?? onlyId(this.lists.value()!.sections);
    const { duplicate, rest } = this.data;
    const value = (duplicate && rest) || stored.value;
    return storedState({ ...stored, sectionId, value }, this.coin, duplicate);
  }

  private newState(): EditState {
    const { sections, savings, shownSeason } = this.lists.value()!;
    const { userId = null, payUserId = null } = this.data;
    const savingId = onlyId(accountChoices(savings));
    return newState({ savingId, seasonId: shownSeason?.id ?? null, sectionId: onlyId(sections), userId, payUserId });
  }

  private start(state: EditState): void {
    this.editForm.start(state, this.lists.value()!.sections.length > 0);
  }
}
