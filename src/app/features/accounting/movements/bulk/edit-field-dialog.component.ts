/*
 * Changes one field on many selected movements, or merely shows which ones a bulk action has
 * skipped. The field decides the kind of input, and the kind decides which controls are enabled
 * and how their values become changes. Once the lists are loaded, the counts and notes are worked
 * out from the current form on each call. Saving builds the changes, gives the sender a rule and a
 * body for each row, and closes the dialog with the outcome.
 */
import { Component, inject, Injector } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { forkJoin, merge, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { toMinor } from '@core/money';
import type { Id, SavingRecord, TransactionChanges, TransactionRow, TransactionStatus } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { selectedText } from '@shared/feedback/done-rows';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { checkChosen } from '@shared/forms/check-chosen';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { amountValidator } from '../../club-currency';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { setEnabled } from '@shared/forms/controls';
import { notBlank } from '@shared/forms/not-blank';
import { LabelPipe } from '@shared/text/label.pipe';
import { labelOf } from '../../shared/accounting-label-cell.component';
import { Charges } from '../charges.service';
import type { PaymentLock } from '../charges.service';
import { AmountFieldComponent, transactionTypes } from '../edit/amount-field.component';
import type { TransactionType } from '../edit/edit-rules';
import { FormChoices, teamChoices } from '../edit/form-choices.service';
import type { Choice } from '../edit/form-choices.service';
import { NewPayerComponent } from '../edit/new-payer.component';
import { includes } from '../edit/season-hint.component';
import { changeLock } from '../locks';
import { actionErrors, losesPayer, movementDay, stampOf } from '../movement';
import { BulkNoticeComponent } from './bulk-notice.component';
import { bulkEditLock, editBody, fieldLock, teamAfter } from './bulk-rules';
import type { BulkField } from './bulk-rules';
import { BulkSender } from './bulk-sender.service';
import type { BulkOutcome, Skipped } from './bulk-sender.service';

/** With `skipped` the dialog only reports the outcome of a bulk action. */
export type MultipleEditionData =
  { transactions: readonly TransactionRow[]; field: BulkField } | Pick<BulkOutcome, 'skipped' | 'batches'>;

/**
 * 'value' and 'team' have several controls of their own; the other kinds share `entry`.
 */
type InputKind = 'input' | 'textArea' | 'value' | 'selector' | 'team' | 'date';

/**
 * As a `Record` over `BulkField`, this does not compile until a newly added field has its kind and
 * label here.
 */
const inputs: Record<BulkField, [kind: InputKind, label: string]> = {
  concept: ['input', 'module.accounting.concept'],
  value: ['value', 'module.accounting.value'],
  savingId: ['selector', 'module.accounting.saving'],
  teamId: ['team', 'global.common.team'],
  categoryId: ['selector', 'module.accounting.category'],
  userId: ['selector', 'module.accounting.client_provider'],
  payUserId: ['selector', 'module.accounting.payer'],
  description: ['textArea', 'module.accounting.transaction_description'],
  paymentStatus: ['selector', 'module.accounting.paymentStatus'],
  paymentMethod: ['selector', 'module.accounting.paymentMethod'],
  date: ['date', 'module.accounting.transactionDate'],
  paymentDate: ['date', 'module.accounting.paymentDate'],
};

/** Returns the type that all the movements have. For a mixed selection the user has to choose one. */
function commonType(movements: readonly TransactionRow[]): TransactionType | null {
  // Values of -500 and -20 give 0, 500 and 20 give 1, while -500 and 20 give null, as does any
  // selection with a zero among positive amounts. An empty selection gives 0, because `every`
  // holds for an empty list.
  if (movements.every(({ value }) => value < 0)) return 0;
  return movements.every(({ value }) => value > 0) ? 1 : null;
}

/** Sets one field of many movements, skipping those that may not change. */
@Component({
  selector: 'app-accounting-transactions-edit-field-dialog',
  imports: [
    AlertsComponent,
    AmountFieldComponent,
    BulkNoticeComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FilteredMatSelectComponent,
    FormFields,
    LabelPipe,
    LoadStateComponent,
    NewPayerComponent,
    SelectFieldComponent,
  ],
  templateUrl: './edit-field-dialog.component.html',
})
export class AccountingTransactionsEditFieldDialogComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly charges = inject(Charges);
  private readonly choices = inject(FormChoices);
  private readonly injector = inject(Injector);
  private readonly sender = inject(BulkSender);
  private readonly coin = inject(ClubsService).getCoin();
  private readonly data = inject<MultipleEditionData>(MAT_DIALOG_DATA);
  protected readonly dialogRef = inject<MatDialogRef<unknown, BulkOutcome>>(MatDialogRef);

  /**
   * The key that is present tells the two shapes of data apart. Field initializers run from top to
   * bottom, so `data` has to stay above these lines.
   */
  protected readonly notice = 'skipped' in this.data ? this.data : null;
  protected readonly transactions = 'field' in this.data ? this.data.transactions : [];
  /**
   * When the dialog only reports, 'concept' stands in as a field for which `lists` requests
   * nothing.
   */
  private readonly field = 'field' in this.data ? this.data.field : 'concept';
  protected readonly kind = inputs[this.field][0];
  protected readonly label = inputs[this.field][1];
  protected readonly types = transactionTypes;

  /**
   * One group serves all fields. The constructor disables the controls that the field does not
   * use, and a disabled control does not count towards the form's validity.
   */
  protected readonly form = new FormGroup({
    /** The text, the day or the option's id, for the fields that have one input. */
    entry: new FormControl<string | null>(null, [Validators.required, notBlank]),
    /** Who pays what the former holders paid. */
    payer: new FormControl<Id | null>({ value: null, disabled: true }, Validators.required),
    transactionType: new FormControl(commonType(this.transactions), Validators.required),
    value: new FormControl<number | null>(null, [Validators.required, amountValidator(this.coin, 'positive')]),
    season: new FormControl<Id | null>(null, Validators.required),
    section: new FormControl<Id | null>(null, Validators.required),
    /** Empty until somebody chooses a team, or none. */
    teamId: new FormControl<Id | null>(''),
  });
  protected readonly sending = submission(this.form);

  /**
   * `forkJoin` emits once, when all its parts have completed, so a list that the field does not
   * need is given as `of([])` or `of({})`. The payment locks are prepared here for both statuses,
   * so their warnings are known before one is chosen.
   */
  protected readonly lists = rxResource({
    stream: () =>
      forkJoin({
        options: this.options(),
        seasons: ['teamId', 'date'].includes(this.field) ? this.choices.seasons() : of([]),
        sections: this.kind === 'team' ? this.choices.sections() : of([]),
        payments:
          this.field === 'paymentStatus'
            ? forkJoin({ PAID: this.paymentLock('PAID'), PENDING: this.paymentLock('PENDING') })
            : of({}),
        savings: ['savingId', 'paymentMethod'].includes(this.field) ? this.api.getAllSavings() : of([]),
      }),
  });
  /**
   * Both signals start at null, like their controls, and follow them from then on. `toSignal`
   * needs an injection context, which a field initializer has.
   */
  protected readonly teams = teamChoices(
    toSignal(this.form.controls.season.valueChanges, { initialValue: null }),
    toSignal(this.form.controls.section.valueChanges, { initialValue: null }),
  );

  constructor() {
    const { entry, payer, transactionType, value, season, section, teamId } = this.form.controls;
    // Only two kinds have an entry in this map. Any other kind finds undefined and falls back to
    // `entry`.
    const used: AbstractControl[] = { value: [transactionType, value], team: [season, section] }[
      this.kind as string
    ] ?? [entry];
    // Without this, the required validators of unused controls would keep the form invalid for
    // good. `payer` starts out disabled and `teamId` has no validator, so neither is in the list.
    for (const control of [entry, transactionType, value, season, section])
      if (!used.includes(control)) control.disable();
    // A team chosen for the former season or section must not be sent with the new one, so the
    // choice starts again.
    merge(season.valueChanges, section.valueChanges).subscribe(() => teamId.setValue(''));
    // The control already holds its new value when this runs, so `withoutPayer` judges by the new
    // holder. `payer` is required only while some row would lose its payer.
    entry.valueChanges.subscribe(() => {
      // Whoever was to pay for one child need not pay for the next.
      payer.reset();
      setEnabled(payer, this.withoutPayer().length > 0);
    });
  }

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      // This comes before anything is sent, so a rejection here leaves all movements as they were.
      // It takes the options from a new call instead of the list loaded at the start.
      if (this.kind === 'selector') await checkChosen(this.injector, this.form.controls.entry, this.options());
      const changes = this.changes();
      // PAID and PENDING bring a rule that looks up the charges again for each batch. For anything
      // else the guard is enough, and it ignores the batch it is given.
      const ruleFor = this.payment()?.ruleFor ?? (() => this.guard(changes, this.lists.value()!.savings));
      // Later spreads win: for a team, each row's own result replaces the form's `teamId`, and the
      // chosen payer goes only to rows that would lose theirs.
      const outcome = await this.sender.update(this.transactions, ruleFor, (row) =>
        editBody(row, {
          ...changes,
          ...(this.kind === 'team' && { teamId: this.teamOf(row) }),
          ...(this.needsPayer(row) && { payUserId: this.form.controls.payer.value }),
        }),
      );
      this.dialogRef.close(outcome);
    }, actionErrors(this.injector));
  }

  /** What is to be known of the chosen status, if the money is to come in by it. */
  protected payment(): PaymentLock | undefined {
    // The map is empty unless the status is edited, so typing "PAID" as a concept finds nothing.
    // NOTPAID has no entry either. The lists must have loaded.
    const payments: Partial<Record<string, PaymentLock>> = this.lists.value()!.payments;
    return payments[this.form.controls.entry.value ?? ''];
  }

  /**
   * The guard gets the status as an argument instead of reading the form, because this runs while
   * the lists load and nothing is chosen yet.
   */
  private paymentLock(paymentStatus: TransactionStatus): Promise<PaymentLock> {
    return this.charges.lockFor(this.transactions, paymentStatus, this.guard({ paymentStatus }));
  }

  protected collectionNote(): string {
    return this.field === 'paymentStatus'
      ? this.charges.collectionNote(this.transactions, this.form.controls.entry.value)
      : '';
  }

  /**
   * `changeLock` is set up once for the whole selection. Its answer counts only for rows that the
   * field's own rule lets through.
   */
  private guard(changes: TransactionChanges, savings?: readonly SavingRecord[]) {
    const changed = changeLock(this.transactions);
    return (row: TransactionRow) => bulkEditLock(row, this.field, changes, savings) ?? changed(row);
  }

  /** The movements that stay as they are: at first those that allow no change of the field, then also of this value. */
  protected refused(): Skipped {
    const savings = this.lists.value()?.savings;
    // `changes` relies on filled controls, so an incomplete form is judged by the field alone.
    const lockOf = (row: TransactionRow) =>
      this.form.invalid ? fieldLock(row, this.field) : bulkEditLock(row, this.field, this.changes(), savings);
    // Each row is filed under a single lock, which lets `selected` add up the lists without
    // counting a row twice.
    const refused: Skipped = {};
    for (const row of this.transactions) {
      const lock = lockOf(row);
      if (lock) (refused[lock] ??= []).push(row);
    }
    return refused;
  }

  private needsPayer(row: TransactionRow): boolean {
    const { user_id: userId, payUser_id: payUserId, value } = row;
    return this.field === 'userId' && losesPayer({ userId, payUserId, value }, this.form.controls.entry.value);
  }

  /**
   * Locked rows stay as they are, so they must not make the user name a payer.
   */
  protected withoutPayer(): TransactionRow[] {
    return this.transactions.filter((row) => !fieldLock(row, this.field) && this.needsPayer(row));
  }

  /** The movements that somebody goes on paying who may be a parent of their former holder. */
  protected withPayer(): TransactionRow[] {
    if (this.field !== 'userId' || !this.form.controls.entry.value) return [];
    return this.transactions.filter((row) => row.payUser_id && !fieldLock(row, this.field) && !this.needsPayer(row));
  }

  protected payersOf(rows: readonly TransactionRow[]): string {
    return [...new Set(rows.map((row) => row.payUser_firstName))].join(', ');
  }

  /**
   * With 3 of 8 movements this gives " (3/8)", and with all 8 it gives "".
   */
  protected partOf(rows: readonly TransactionRow[]): string {
    return rows.length < this.transactions.length ? ` (${rows.length}/${this.transactions.length})` : '';
  }

  protected selected(refused: Skipped): string {
    const count = Object.values(refused).flat().length;
    return selectedText(this.injector, this.transactions.length - count, { count, why: '' });
  }

  /**
   * Until both season and section are chosen, `teamOf` returns each row's present team, so the
   * count is 0.
   */
  protected teamsLost(): number {
    return this.transactions.filter((row) => row.teamId && !this.teamOf(row)).length;
  }

  /** How many movements would count in a season's total, but in none of its months. */
  protected datesOutside(): number {
    const { entry, season } = this.form.getRawValue();
    return this.transactions.filter((row) => {
      // Editing the team tests the row's own day against the new season; editing the date tests
      // the new day against the row's season. A row without a known season or day is not counted.
      const id = this.kind === 'team' ? season : row.seasonId;
      const found = this.lists.value()?.seasons.find((one) => one.id === id);
      const day = this.kind === 'team' ? movementDay(row.date) : entry;
      return found && day && !includes(found, day);
    }).length;
  }

  private teamOf(row: TransactionRow): Id | null {
    const { season, section, teamId } = this.form.getRawValue();
    const { name } = this.lists.value()!.sections.find(({ id }) => id === section) ?? { name: '' };
    return season && name ? teamAfter(row, season, name, teamId) : (row.teamId ?? null);
  }

  /**
   * Needs a valid form, as the assertions on `value`, `season` and `entry` show. An amount of 12.5
   * is passed on as 12.5 for type 1 and as -12.5 for type 0.
   */
  private changes(): TransactionChanges {
    const { entry, transactionType, value, season, section, teamId } = this.form.getRawValue();
    if (this.kind === 'value') return { value: toMinor(transactionType === 1 ? value! : -value!, this.coin) };
    if (this.kind === 'team') return { seasonId: season!, sectionId: section, teamId };
    return { [this.field]: this.kind === 'date' ? stampOf(entry!) : entry };
  }

  private options(): Observable<Choice[]> {
    const codes = (...list: string[]) => of(list.map((id) => ({ id, name: labelOf(id) })));
    switch (this.field) {
      case 'savingId':
        return this.api.getAllSavings('true');
      case 'categoryId':
        return this.choices.categories();
      case 'userId':
      case 'payUserId':
        return this.choices.people();
      case 'paymentStatus':
        return codes('PAID', 'NOTPAID', 'PENDING');
      case 'paymentMethod':
        return codes('DOM', 'TRA', 'CAS');
      // An empty list still emits, whereas an observable that completes without a value would
      // leave `forkJoin` in `lists` with no result.
      default:
        return of([]);
    }
  }
}
