/*
 * Serves the page on which a movement is created or edited, depending on whether the route has an
 * id. `lists` loads the choices and presets a new movement, while `movement` reads a stored one
 * and puts it into the form through `valuesOf`. Subscriptions in the constructor keep team and
 * payer in line with the other fields, and an effect disables what the stored movement locks.
 * Saving checks the choices, turns the values back into a request through `bodyOf` and then moves
 * on to the list of movements.
 */
import { Component, computed, effect, inject, Injector } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom, forkJoin, merge, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import type { Message } from '@core/requests/api-error';
import { toMajor, toMinor } from '@core/money';
import type { Day, Id, TransactionChanges, TransactionRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { changedFields } from '@shared/forms/changes';
import { requiredText, setEnabled } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { goOn } from '@shared/forms/go-on';
import { readChoicesAgain } from '@shared/forms/read-again';
import { recordForm } from '@shared/forms/record-form';
import { amountValidator } from '../../club-currency';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { losesPayer, movementDay, saveErrors, stampOf } from '../movement';
import { optionalIds } from './edit-body';
import { checkMoney, locksOf } from './edit-rules';
import type { Draft } from './edit-rules';
import { accountChoices, FormChoices, noAccountNotice, onlyId, teamChoices } from './form-choices.service';
import { NewPayerComponent } from './new-payer.component';
import { RepeatFieldsComponent, repeatForm, ruleOf } from './repeat-fields.component';
import { SeasonHintComponent } from './season-hint.component';

const idControl = (isRequired = false) => new FormControl<Id | null>(null, isRequired ? Validators.required : null);

/**
 * These are the form's values without `repeat`. A stored record can be brought into this shape
 * too, which makes the two comparable.
 */
type MovementValues = Pick<Draft, 'concept' | 'value' | 'date' | 'savingId' | 'seasonId' | 'sectionId' | 'userId'> &
  Pick<Draft, 'teamId' | 'categoryId' | 'payUserId' | 'billId'> & { description: string | null };

/** Creates or edits a movement on a page of its own. The amount is typed with its sign. */
@Component({
  selector: 'app-accounting-transactions-edit',
  imports: [
    DayFieldComponent,
    FilteredMatSelectComponent,
    FormActionsComponent,
    FormFields,
    LabelPipe,
    LoadStateComponent,
    NewPayerComponent,
    RepeatFieldsComponent,
    SeasonHintComponent,
    SelectFieldComponent,
    TypedAmountDirective,
  ],
  templateUrl: './edit-page.component.html',
  styleUrl: '../../form-page.scss',
  host: { class: 'form-page' },
})
export default class AccountingTransactionsEditComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly choices = inject(FormChoices);
  private readonly injector = inject(Injector);
  protected readonly coin = inject(ClubsService).getCoin();

  /**
   * The id is read once from the snapshot and stays fixed for the life of the component; null
   * means a new movement.
   */
  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id');
  private readonly textTransaction = this.id ? 'module.accounting.editing_movement' : 'global.title.new_transaction';

  /**
   * `payUserId` starts disabled, so its `required` does not block saving, and `bodyOf` takes its
   * being enabled as the sign to send it.
   */
  protected readonly form = new FormGroup({
    concept: requiredText(),
    value: new FormControl<number | null>(0, [Validators.required, amountValidator(this.coin, 'signed')]),
    date: new FormControl<Day | null>(null, Validators.required),
    savingId: idControl(true),
    seasonId: idControl(true),
    sectionId: idControl(true),
    teamId: idControl(),
    categoryId: idControl(),
    userId: idControl(),
    /** Only asked for if another holder needs one. */
    payUserId: new FormControl<Id | null>({ value: null, disabled: true }, Validators.required),
    billId: idControl(),
    description: new FormControl(''),
    repeat: repeatForm(),
  });

  protected readonly lists = rxResource({
    stream: () =>
      this.load().pipe(
        // The form must hold these before it is ready, or they would count as changes of the user's.
        tap(({ savings, sections, shownSeason }) => {
          const savingId = onlyId(accountChoices(savings));
          // Patching by code leaves the controls pristine, so the rule in the constructor that
          // clears the team does not take these presets for a choice.
          if (!this.id) this.form.patchValue({ savingId, sectionId: onlyId(sections), seasonId: shownSeason?.id });
        }),
      ),
  });
  protected readonly movement = recordForm('movement', {
    load: () => (this.id ? this.api.getTransaction(this.id) : null),
    needs: this.lists,
    form: this.form,
    // The same mapping serves `update`, so the form and the comparison before saving agree on what
    // counts as unchanged.
    values: (stored: TransactionRecord) => this.valuesOf(stored),
    onlyNew: ['repeat'],
  });
  protected readonly noAccount = noAccountNotice();
  protected readonly noSection: Message = {
    text: 'global.table.not_found_messages.no_sections_found',
    link: '/admin/config/sections',
    linkText: 'module.competition.create_section',
  };
  /**
   * The fallback to an empty list allows this to be read before `lists` has loaded.
   */
  protected readonly savings = computed(() =>
    accountChoices(this.lists.value()?.savings ?? [], this.movement.stored()?.savingId),
  );
  protected readonly teams = teamChoices(
    toSignal(this.form.controls.seasonId.valueChanges, { initialValue: null }),
    toSignal(this.form.controls.sectionId.valueChanges, { initialValue: null }),
    'all',
  );

  constructor() {
    usePage({ title: this.textTransaction });
    const { seasonId, sectionId, teamId, userId, payUserId } = this.form.controls;
    // A team belongs to one season and one section.
    merge(seasonId.valueChanges, sectionId.valueChanges).subscribe(() => {
      // Filling the form from a record leaves both controls pristine and so keeps the stored team.
      // A choice in the field marks its control dirty before the event arrives here, and the team
      // is cleared.
      if (seasonId.dirty || sectionId.dirty) teamId.setValue(null);
    });
    userId.valueChanges.subscribe((holder) => {
      const stored = this.movement.stored();
      // A new movement has no stored payer to lose, so its payer field stays disabled.
      if (!stored) return;
      // Each change of holder starts again from the stored payer. A payer chosen for the previous
      // holder would otherwise remain in the field.
      payUserId.reset(stored.payUserId);
      setEnabled(payUserId, losesPayer(stored, holder));
    });
    effect(() => {
      const stored = this.movement.stored();
      // The locks can name fields that this form does not have; `get` returns null for those and
      // they are skipped.
      if (stored) for (const field of locksOf(stored).fixed) this.form.get(field)?.disable();
    });
  }

  protected readLists(): void {
    // The presets belong to the stream of `lists` and not to `load`, so reading the choices again
    // does not reset account, section or season.
    readChoicesAgain(this.lists, this.load());
  }

  protected save(): Promise<void> {
    const queryParams = { transactionCreated: 'success' };
    return this.movement.submit(
      async (values, present) => {
        // The check comes before either request, so a rejected choice leaves the stored data
        // untouched. Without a present record the movement is created.
        await this.choices.check(this.form, values, present);
        return firstValueFrom(present ? this.update(values, present) : this.create());
      },
      () => goOn(this.injector, '/admin/accounting/transactions/all', { queryParams }),
      saveErrors(this.injector),
    );
  }

  private update(values: MovementValues, present: TransactionRecord): Observable<unknown> {
    // The page has no status field, so the status from the opened record stands for the user's. If
    // that was PENDING and the movement has been paid meanwhile, a new amount throws here, before
    // the request, while a new concept passes.
    checkMoney(changedFields(this.valuesOf(present), values), present, this.movement.stored()!.paymentStatus);
    return this.api.updateTransaction(present.id, this.bodyOf(values, present));
  }

  /** The page has no payment fields, and a movement needs a status and a method. */
  private create(): Observable<unknown> {
    // `getRawValue` also returns disabled controls, so the values have all the keys that `bodyOf`
    // and `ruleOf` read.
    const values = this.form.getRawValue();
    const recurrence = ruleOf(values.repeat, values.date!);
    const body = this.bodyOf(values, null);
    return this.api.createTransaction({ ...body, paymentStatus: 'PENDING', paymentMethod: 'CAS', recurrence });
  }

  private bodyOf(values: MovementValues, stored: TransactionRecord | null): Omit<TransactionChanges, 'recurrent'> {
    // The sign that was typed is kept, and below a negative amount is treated as an expense.
    const value = toMinor(values.value!, this.coin);
    // Later spreads win, and spreading false adds nothing. A stored 1999 that becomes -1999 sends
    // a null payer even if the payer field is enabled. A stored -500 that becomes -700 adds no
    // payer on that account, and without an enabled field the body leaves the payer out.
    return {
      concept: values.concept,
      value,
      date: stampOf(values.date!),
      savingId: values.savingId!,
      seasonId: values.seasonId!,
      sectionId: values.sectionId,
      userId: values.userId,
      description: values.description ?? '',
      ...optionalIds(values, stored),
      ...(this.form.controls.payUserId.enabled && { payUserId: values.payUserId }),
      // An expense has no payer.
      ...(stored && stored.value > 0 && value < 0 && { payUserId: null }),
    };
  }

  private valuesOf(stored: TransactionRecord): MovementValues {
    const { concept, savingId, seasonId, sectionId, teamId, categoryId, userId, payUserId, billId } = stored;
    // An amount of 0 becomes null, so the field opens empty and `required` asks for an amount.
    return {
      ...{ concept, savingId, seasonId, sectionId, teamId, categoryId, userId, payUserId, billId },
      description: stored.description,
      value: toMajor(stored.value, this.coin) || null,
      date: movementDay(stored.date),
    };
  }

  private load() {
    // All sources have to complete before the page gets its lists. An existing movement keeps its
    // own season, so `of(undefined)` takes the place of that request.
    return forkJoin({
      seasons: this.choices.seasons(),
      sections: this.choices.sections(),
      categories: this.choices.categories('|___ '),
      people: this.choices.people(this.id),
      savings: this.api.getAllSavings(),
      shownSeason: this.id ? of(undefined) : this.apiSeasonsService.getSeasonToShow(),
    });
  }
}
