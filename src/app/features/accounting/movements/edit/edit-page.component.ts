import { Component, effect, inject, untracked } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map, merge, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiUsersService } from '@communications/api-users.service';
import { toMajor, toMinor } from '@core/money';
import type { Day, Id, TransactionRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { amountValidator } from '../../club-currency';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import { notBlank } from '@shared/forms/not-blank';
import { beforeSave, movementDay, saveErrors, stampOf } from '../movement';
import { optionalIds, withPresentValues } from './edit-body';
import { locksOf } from './edit-rules';
import { FormChoices, onlyId, teamChoices } from './form-choices.service';
import { RepeatFieldsComponent, repeatForm, ruleOf } from './repeat-fields.component';

const idControl = (isRequired = false) => new FormControl<Id | null>(null, isRequired ? Validators.required : null);

/** Creates or edits a movement on a page of its own. The amount is typed with its sign. */
@Component({
  selector: 'app-accounting-transactions-edit',
  imports: [
    DayFieldComponent,
    FilteredMatSelectComponent,
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    RepeatFieldsComponent,
    SelectFieldComponent,
    TranslatePipe,
    TypedAmountDirective,
  ],
  templateUrl: './edit-page.component.html',
  styleUrl: '../../form-page.scss',
  host: { class: 'form-page' },
})
export class AccountingTransactionsEditComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly choices = inject(FormChoices);
  protected readonly coin = inject(ClubsService).getCoin();

  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id');
  protected readonly textTransaction = this.id ? 'module.accounting.editing_movement' : 'global.title.new_transaction';

  protected readonly form = new FormGroup({
    concept: new FormControl('', { nonNullable: true, validators: [Validators.required, notBlank] }),
    value: new FormControl<number | null>(0, [Validators.required, amountValidator(this.coin, 'signed')]),
    date: new FormControl<Day | null>(null, Validators.required),
    savingId: idControl(true),
    seasonId: idControl(true),
    sectionId: idControl(true),
    teamId: idControl(),
    categoryId: idControl(),
    userId: idControl(),
    billId: idControl(),
    description: new FormControl(''),
    repeat: repeatForm(),
  });
  protected readonly sending = submission(this.form);

  protected readonly lists = rxResource({ stream: () => this.load() });
  protected readonly teams = teamChoices(
    toSignal(this.form.controls.seasonId.valueChanges, { initialValue: null }),
    toSignal(this.form.controls.sectionId.valueChanges, { initialValue: null }),
    'all',
  );

  constructor() {
    usePage({ title: this.textTransaction });
    const { seasonId, sectionId, teamId } = this.form.controls;
    // A team belongs to one season and one section.
    merge(seasonId.valueChanges, sectionId.valueChanges).subscribe(() => {
      if (seasonId.dirty || sectionId.dirty) teamId.setValue(null);
    });
    effect(() => this.lists.hasValue() && untracked(() => this.fill()));
  }

  /** The form stays busy until the list has taken its place, or a second click would create the movement again. */
  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      await firstValueFrom(this.request());
      const queryParams = { transactionCreated: 'success' };
      await this.sending.goOn('/admin/accounting/transactions/all', { queryParams });
    }, saveErrors);
  }

  private request(): Observable<unknown> {
    const values = this.form.getRawValue();
    const { stored } = this.lists.value()!;
    const body = {
      concept: values.concept,
      value: toMinor(values.value!, this.coin),
      date: stampOf(values.date!),
      savingId: values.savingId!,
      seasonId: values.seasonId!,
      sectionId: values.sectionId,
      userId: values.userId,
      description: values.description ?? '',
      ...optionalIds(values, stored),
    };
    // An expense has no payer.
    const payer = stored && stored.value > 0 && body.value < 0 && { payUserId: null };
    if (stored) {
      const isEntered = (field: string) => !!this.form.get(field)?.dirty;
      return beforeSave(this.api.getTransaction(stored.id)).pipe(
        map((present) => withPresentValues({ ...body, ...payer }, { stored, present }, this.coin, isEntered)),
        switchMap((changes) => this.api.updateTransaction(stored.id, changes)),
      );
    }
    // The page has no payment fields, and a movement needs a status and a method.
    const recurrence = ruleOf(values.repeat, values.date!);
    return this.api.createTransaction({ ...body, paymentStatus: 'PENDING', paymentMethod: 'CAS', recurrence });
  }

  private load() {
    return forkJoin({
      seasons: this.choices.seasons(),
      sections: this.choices.sections(),
      categories: this.choices.categories('|___ '),
      users: this.apiUsersService.getUsers(),
      savings: this.api.getAllSavings('true'),
      stored: this.id ? this.api.getTransaction(this.id) : of(null),
      shownSeason: this.id ? of(undefined) : this.apiSeasonsService.getSeasonToShow(),
    }).pipe(
      switchMap(({ users, ...lists }) => {
        const holderId = lists.stored?.userId;
        // The holder may be a client or a provider, whom the club's users do not include.
        const isListed = !holderId || users.some(({ id }) => id === holderId);
        return forkJoin([
          this.choices.withOwnAccount(lists.savings, lists.stored),
          isListed ? of([]) : this.apiUsersService.getUserById(holderId),
        ]).pipe(
          map(([savings, holder]) => ({
            ...lists,
            savings,
            people: [...users, ...holder].map(({ id, firstName, lastName }) => ({
              id,
              name: `${firstName} ${lastName}`,
            })),
          })),
        );
      }),
    );
  }

  private fill(): void {
    const { stored, savings, sections, shownSeason } = this.lists.value()!;
    if (stored) return this.fillFrom(stored);
    this.form.patchValue({ savingId: onlyId(savings), sectionId: onlyId(sections), seasonId: shownSeason?.id });
  }

  private fillFrom(stored: TransactionRecord): void {
    this.form.patchValue({
      ...stored,
      value: toMajor(stored.value, this.coin) || null,
      date: movementDay(stored.date),
    });
    for (const field of locksOf(stored).fixed) this.form.get(field)?.disable();
  }
}
