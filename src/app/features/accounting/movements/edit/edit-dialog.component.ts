/*
 * Runs the dialog in which a movement is created, edited or copied. `lists` loads the choices and,
 * for a new movement, presets the form; `movement` names `lists` as its need and reads the stored
 * record, on which an effect then opens the form. The state signal of `EditForm` holds what is
 * entered, and the computed choices, hints and required marks follow it. Saving asks through
 * `mayCharge` first, checks the choices next, and then `send` creates, copies or updates before
 * the dialog closes with the result.
 */
import { Component, computed, effect, inject, Injector, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { firstValueFrom, forkJoin, from, map, of, switchMap, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/days/dates';
import type { Id, NewTransaction, TransactionRecord } from '@core/records';
import { beforeSave } from '@core/requests/before-save';
import { dueDays, onPayDay } from '@core/days/recurrence';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { changedFields } from '@shared/forms/changes';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { readChoicesAgain } from '@shared/forms/read-again';
import { recordForm } from '@shared/forms/record-form';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { isCounted } from '../../shared/movement-copies';
import { labelOf } from '../../shared/accounting-label-cell.component';
import { chargeKinds } from '../../shared/series-choices';
import { SeriesFieldsComponent } from '../../shared/series-fields.component';
import type { TransactionEditDialogData, TransactionEditDialogResult } from '../../open-dialogs';
import { Charges, restOf } from '../charges.service';
import { takesMethod } from '../locks';
import { saveErrors } from '../movement';
import { AmountFieldComponent, transactionTypes } from './amount-field.component';
import { amountOf, copyBody, createBody, updateBody } from './edit-body';
import { EditForm } from './edit-form';
import { checkMoney, methodsOffered, needsPayer, needsPeople, newState, offersMail, storedState } from './edit-rules';
import type { Draft, EditState } from './edit-rules';
import { accountChoices, FormChoices, noAccountNotice, onlyId, teamChoices, tutorsFirst } from './form-choices.service';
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
    FormFields,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    SeasonHintComponent,
    SelectFieldComponent,
    SeriesFieldsComponent,
  ],
  templateUrl: './edit-dialog.component.html',
})
export class AccountingTransactionsEditDialogComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly charges = inject(Charges);
  private readonly choices = inject(FormChoices);
  private readonly dialogRef = inject<MatDialogRef<unknown, TransactionEditDialogResult>>(MatDialogRef);
  private readonly coin = inject(ClubsService).getCoin();
  private readonly injector = inject(Injector);
  protected readonly data = inject<TransactionEditDialogData>(MAT_DIALOG_DATA);

  /**
   * The accounts go in as a function because the form is built before `lists` has loaded; a change
   * made until then sees an empty list.
   */
  private readonly editForm: EditForm = new EditForm(this.coin, () => this.lists.value()?.savings ?? []);
  private readonly state = this.editForm.state;
  protected readonly form = this.editForm.group;
  /**
   * Whatever reads `draft` runs again when the draft object is replaced, not when another part of
   * the state changes.
   */
  protected readonly draft = computed(() => this.state().draft);

  protected readonly lists = rxResource({
    stream: () =>
      this.load().pipe(
        // The form must hold these before it is ready, or they would count as changes of the user's.
        tap(({ savings, sections, shownSeason, tutors }) => {
          // A stored movement gets its values from the effect in the constructor, once its record
          // is there.
          if (this.data.id) return;
          const { userId = null } = this.data;
          // A holder with tutors starts without a payer, even if the opener passed the holder as
          // one, so that the user has to choose.
          const payUserId = tutors.length ? null : (this.data.payUserId ?? null);
          const [savingId, sectionId] = [onlyId(accountChoices(savings)), onlyId(sections)];
          const state = newState({ savingId, sectionId, seasonId: shownSeason?.id ?? null, userId, payUserId });
          // An empty list of tutors is stored too. It is truthy, so `newTutors` does not ask a
          // second time for the holder the dialog was opened with.
          this.editForm.start({ ...state, tutors }, sections.length > 0);
        }),
      ),
  });
  protected readonly movement = recordForm('movement', {
    load: () => this.read(),
    needs: this.lists,
    form: this.editForm,
    // This is the same draft that the effect puts into the form, so an untouched form equals its
    // stored values, including a section that `openedState` has filled in.
    values: (stored: TransactionRecord) => this.openedState(stored).draft,
  });
  protected readonly teams = teamChoices(
    computed(() => this.draft().seasonId),
    computed(() => this.draft().sectionId),
  );

  protected readonly types = transactionTypes;
  protected readonly kinds = chargeKinds;

  protected readonly noAccount = noAccountNotice();
  /**
   * An account that does not take the chosen method stays listed but disabled. Reading this before
   * `lists` has a value throws, as it does for `methods` and `payers`.
   */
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
    // A stored INT is appended as a disabled choice, so the field can show it without offering it.
    return stored?.paymentMethod === 'INT' ? [...offered, codeChoice('INT', true)] : offered;
  });
  /** The states that only the server sets are listed so that a movement in one of them can show it. */
  protected readonly statuses = computed(() => {
    const { paymentMethod, paymentStatus } = this.draft();
    // With GBT the list is PENDING, PAID, NOTPAID, VOIDED, PENDINGCONFIRM and CONFIRM, the last
    // three disabled. ERRORPAID depends on the draft, so it leaves the list as soon as another
    // status is chosen.
    const shownOnly = [
      'VOIDED',
      ...(paymentMethod === 'GBT' ? ['PENDINGCONFIRM', 'CONFIRM'] : []),
      ...(paymentStatus === 'ERRORPAID' ? [paymentStatus] : []),
    ];
    return ['PENDING', 'PAID', 'NOTPAID', ...shownOnly].map((code) => codeChoice(code, shownOnly.includes(code)));
  });
  protected readonly needsPeople = computed(() => needsPeople(this.state()));
  protected readonly needsPayer = computed(() => needsPeople(this.state()) || needsPayer(this.state()));
  protected readonly payers = computed(() => tutorsFirst(this.lists.value()!.people, this.state().tutors ?? []));
  /**
   * Undefined params keep the resource idle. It asks when the draft has a holder and the state
   * holds no list of tutors; any list, even an empty one, stops it.
   */
  private readonly newTutors = rxResource({
    params: () => (this.state().tutors ? undefined : (this.draft().userId ?? undefined)),
    stream: ({ params }) => this.tutorsOf(params),
  });
  protected readonly offersMail = computed(() => !this.data.id && offersMail(this.draft()));
  /** A series that ends before its first payment would create nothing. */
  protected readonly firstDue = computed(() => {
    // Angular does not count a disabled control as valid, so the result is null while `dayPay` is
    // locked as well as while its number is wrong.
    const { date, dayPay } = this.draft();
    return date && this.form.controls.dayPay.valid ? onPayDay(date, dayPay) : null;
  });

  /** How many payments of a series would count in the season's total, but in none of its months. */
  protected readonly duesOutside = computed(() => {
    const { recurrent, seasonId, times, endType, endDate, endTimes } = this.draft();
    const start = this.firstDue();
    const season = this.lists.value()?.seasons.find(({ id }) => id === seasonId);
    if (!recurrent || !start || !season) return 0;
    // Just the end that `endType` names is used, because the other field can still hold an earlier
    // entry. If two of twelve due days fall outside the season, the result is 2.
    const end = endType === 'date' ? { until: endDate! } : { count: endTimes };
    return dueDays({ start, interval: times, ...end }).filter((day) => !includes(season, day)).length;
  });

  constructor() {
    // `takeTutors` reads and writes the state, so without `untracked` this effect would depend on
    // it and run again with each change. An empty list passes the condition, which is how a holder
    // without tutors gets settled.
    effect(() => {
      const tutors = this.newTutors.hasValue() && this.newTutors.value();
      if (tutors) untracked(() => this.editForm.takeTutors(tutors));
    });
    // `untracked` keeps `lists` from becoming a dependency: otherwise reading the choices again
    // would restart the form from the stored record and drop what was typed.
    effect(() => {
      const stored = this.movement.stored();
      if (stored) untracked(() => this.editForm.start(this.openedState(stored), !!this.lists.value()!.sections.length));
    });
  }

  /** A copy starts with the date of the returned debit, so this month's remittance would leave it out. */
  protected missesRemittance(): boolean {
    const { paymentMethod, date } = this.draft();
    // Days are texts that begin with year and month, so their first seven characters compare in
    // order of time: '2024-03' is less than '2024-04'. A date anywhere in the current month raises
    // no hint.
    const month = dayOf(new Date()).slice(0, 7);
    return !!this.data.duplicate && paymentMethod === 'DOM' && !!date && date.slice(0, 7) < month;
  }

  protected collectionNote(): string {
    // The note is built with the status in the draft, not the stored one, so it follows the user's
    // choice. New movements and copies get an empty text.
    const stored = this.movement.stored();
    return stored && !this.data.duplicate ? this.charges.collectionNote([stored], this.draft().paymentStatus) : '';
  }

  protected useToday(): void {
    // A value set by code leaves a control pristine. Marking it first lets listeners of `setValue`
    // already see the date as the user's own change.
    this.form.controls.date.markAsDirty();
    this.form.controls.date.setValue(dayOf(new Date()));
  }

  protected readLists(): void {
    // `load` itself has no presets, as these hang on the stream of `lists`. Passing it here leaves
    // a half-filled new movement as it is.
    readChoicesAgain(this.lists, this.load());
  }

  protected async save(): Promise<void> {
    await this.movement.sending.run(async () => {
      // Whoever declines ends the run with false, before anything is sent, and the dialog stays
      // open.
      if (!(await this.mayCharge())) return false;
      const transaction = await this.movement.save(async (draft, present) => {
        // This is awaited before `send`, so a choice that fails the check throws while nothing has
        // been written yet.
        await this.choices.check(this.form, draft, present);
        const answer = await firstValueFrom(this.send(draft, present));
        // The copy exists now. Whoever has typed on would otherwise be asked to save again, which charges it twice.
        if (this.data.duplicate) this.editForm.patchValue(draft);
        return answer;
      });
      this.dialogRef.close({ response: 'success', transaction });
      return true;
    }, saveErrors(this.injector));
  }

  /**
   * Whoever marks a movement as paid or pending, or copies it, is asked first if others charge its money, or if its amount has
   * changed.
   */
  private async mayCharge(): Promise<boolean> {
    const { duplicate, warning } = this.data;
    const stored = this.movement.stored();
    const { concept, paymentStatus } = this.draft();
    const isNew = !!paymentStatus && paymentStatus !== stored?.paymentStatus;
    // A new movement passes without a question, and so does an edit that keeps its status: from
    // PENDING to PENDING `isNew` is false, even if the amount differs. A copy is asked about
    // whatever its status.
    if (!stored || !(duplicate || (isNew && isCounted({ paymentStatus })))) return true;
    const value = amountOf(this.draft(), this.coin);
    const question = !duplicate && paymentStatus === 'PENDING' ? ('are-you-sure' as const) : undefined;
    // An undefined value means that the amount is unchanged. For a copy the comparison is with
    // what is left to charge, since `read` has put that into the record.
    const entered = { concept, question, warning, value: value === stored.value ? undefined : value };
    const event = duplicate ? 'manageUnpayTransaction' : 'confirmTransaction';
    return !!(await this.charges.confirm(event, stored, entered));
  }

  private send(
    draft: Draft,
    present: TransactionRecord | null,
  ): Observable<TransactionEditDialogResult['transaction']> {
    // The draft that was handed in replaces the live one, so the body holds what was checked even
    // if the user types on during the request.
    const state = { ...this.state(), draft };
    if (!present) {
      // A creation reports -1 as its id and passes the answer on as `value`; the purchase has to
      // be known before the request starts.
      const body = createBody(state, this.coin);
      return this.requestData().pipe(
        switchMap((request) => this.api.createTransaction({ ...body, ...request })),
        map((value) => ({ id: -1, value })),
      );
    }
    const { id } = present;
    if (this.data.duplicate) {
      // The result carries the id of the copy, not that of the movement it was made from.
      const copy = this.api.duplicateTransaction(id, copyBody(state, this.coin, present));
      return copy.pipe(map((value) => ({ id: value.id, value })));
    }
    // The sent draft is compared with the record as it is now, and `checkMoney` throws before the
    // update is requested. A new amount is refused, for example, if the movement has been paid
    // meanwhile.
    checkMoney(changedFields(this.openedState(present).draft, draft), present, this.draft().paymentStatus);
    return this.api.updateTransaction(id, updateBody(state, this.coin, present)).pipe(map((value) => ({ id, value })));
  }

  /** The first movement of a request opens its purchase, which all others join, also those that a colleague adds. */
  private requestData(): Observable<Pick<NewTransaction, 'purchaseId' | 'requestId' | 'forInscription'>> {
    const { isRequest, purchaseId, requestId } = this.data;
    if (!isRequest) return of({});
    const request = { requestId, forInscription: true } as const;
    if (purchaseId) return of({ ...request, purchaseId });
    // Without a known purchase the rows of the request are read just before saving, and the first
    // one supplies it. No rows give null, which marks the first movement.
    const present = beforeSave(this.api.getTransactionsByRequest(requestId!));
    return from(present).pipe(map((rows) => ({ ...request, purchaseId: rows.at(0)?.purchase_id ?? null })));
  }

  /** A copy asks for what other copies leave to charge. */
  private read(): Observable<TransactionRecord> | null {
    const { id, duplicate } = this.data;
    if (!id) return null;
    const stored = this.api.getTransaction(id);
    if (!duplicate) return stored;
    // The rest overwrites the amount in the record, so the form opens with it and later
    // comparisons use it. If either read fails, the copy does not open with a full amount by
    // mistake.
    return forkJoin([stored, this.charges.readToCharge(id)]).pipe(
      map(([record, movement]) => ({ ...record, value: restOf(movement) })),
    );
  }

  private tutorsOf(holder: Id): Observable<Id[]> {
    return this.apiUsersService.getTutors(holder).pipe(map((tutors) => tutors.map((tutor) => tutor.id)));
  }

  private load() {
    const { id, userId, payUserId } = this.data;
    // Tutors matter at the start if the holder of a new movement is also its payer or no payer was
    // given. Holder 'a' with payer 'b' needs no request and gets an empty list.
    const paysItself = !id && userId && (!payUserId || userId === payUserId);
    // `forkJoin` waits for all its sources and fails if one fails, so parts that are not needed
    // are replaced by `of(...)`, which completes at once.
    return forkJoin({
      seasons: this.choices.seasons(),
      sections: this.choices.sections(),
      categories: this.choices.categories('- '),
      people: this.choices.people(id).pipe(map((people) => people.sort((a, b) => a.name.localeCompare(b.name)))),
      savings: this.api.getAllSavings(),
      configured: this.apiPaymentService.getPaymentConfig().pipe(map((all) => all.map(({ code }) => code))),
      tutors: paysItself ? this.tutorsOf(userId) : of([]),
      shownSeason: id ? of(undefined) : this.apiSeasonsService.getSeasonToShow(),
    });
  }

  private openedState(stored: TransactionRecord): EditState {
    // A record without a section may get one from the list here. The opened form, the values it is
    // compared with and the money check share this method, so the filling does not count as a
    // change.
    const sectionId = stored.sectionId ?? onlyId(this.lists.value()!.sections);
    return storedState({ ...stored, sectionId }, this.coin, this.data.duplicate);
  }
}
