/*
 * Builds a form from the template of the requested type, fills it from a stored record when an id
 * is given, and creates or updates that record on submit. The choice lists are loaded per type and
 * then narrowed by what the form holds: the days by the month, the parents by the category being
 * edited. Every change of the form runs through one subscription, which first updates the month
 * and then clears choices that have disappeared. The validators are set again whenever the stored
 * record changes.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslateService } from '@ngx-translate/core';
import { map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Message } from '@core/requests/api-error';
import { DateService } from '@core/services/date.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { redrawWith } from '@shared/forms/redraw-with';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import { importable } from '../import-text';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import type { SelectChoice } from '@shared/forms/select-field.component';
import { fiscalDays, fiscalMonths } from './billing-profile';
import { SettingsRecords } from './settings-records.service';
import { startValues, templates } from './templates';
import type {
  AccountingEditDialogData,
  AccountingFieldTemplate,
  FieldValue,
  SettingsRow,
  SettingsValues,
} from './templates';

/**
 * Each key is the key of a selector field, which is how the field finds its choices.
 */
type Options = Record<string, readonly SelectChoice[]>;

/** Adds or edits a tax, an account, a billing profile, a category or an address. Closes with the server's answer. */
@Component({
  selector: 'app-accounting-edit-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    FormFields,
    MatSlideToggle,
    SelectFieldComponent,
    TypedAmountDirective,
  ],
  templateUrl: './edit-dialog.component.html',
  styles: `
    h3 {
      margin-bottom: var(--space-2);
      font-size: var(--text-m);
    }
  `,
})
export class AccountingEditDialogComponent {
  private readonly dateService = inject(DateService);
  private readonly api = inject(ApiAccountingService);
  private readonly apiCountriesService = inject(ApiCountriesService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly dialogRef = inject<MatDialogRef<unknown, object>>(MatDialogRef);
  private readonly records = inject(SettingsRecords);
  protected readonly data = inject<AccountingEditDialogData>(MAT_DIALOG_DATA);

  protected readonly template = templates[this.data.type];
  /**
   * The controls come from the start values, not from the template's fields. Each field therefore
   * needs a start value under its key, or setting its validators would fail on a missing control.
   */
  protected readonly form = new FormRecord<FormControl<FieldValue>>(
    Object.fromEntries(
      Object.entries(startValues(this.data.type)).map(([key, value]) => [key, new FormControl<FieldValue>(value)]),
    ),
  );

  /** Profiles are added on the page below the dialog. */
  protected readonly noProfile: Message = {
    text: 'global.table.none_yet',
    values: { rows: inject(TranslateService).instant('global.table.titles.facture_profiles') },
  };
  protected readonly lists = rxResource({ stream: () => this.loadOptions() });
  /**
   * Loading gives null when there is no id, which means a record is being added. Stored values
   * pass through the same startValues as the empty form, so both have the same keys.
   */
  protected readonly record = recordForm(this.isPerson() ? 'person' : 'accounting', {
    load: () => (this.data.id ? this.records.read(this.data, this.data.id) : null),
    needs: this.lists,
    form: this.form,
    values: (stored: SettingsRow): SettingsValues => startValues(this.data.type, stored),
  });
  /**
   * Form values are not signals, so the month is copied into one; otherwise the computed options
   * would not notice a change of month.
   */
  private readonly month = signal<FieldValue>(null);
  /**
   * The later keys replace the loaded ones, so the narrowed parents win over the full category
   * list. A month of null becomes 0 and offers 31 days, 4 offers 30 and 2 offers 28.
   */
  protected readonly options = computed((): Options => ({
    ...this.lists.value(),
    categoryParent: this.parentsOffered(),
    fiscalMonth: fiscalMonths(this.dateService),
    fiscalDay: fiscalDays(Number(this.month())),
  }));

  constructor() {
    // Only the stored record should trigger this, so the validators are set untracked; signals
    // read by a template's rule would otherwise become triggers too.
    effect(() => {
      const stored = this.record.stored();
      untracked(() => this.setValidators(stored ?? undefined));
    });
    redrawWith(() => this.form.get('percent'));
    // The month has to be set before the choices are checked, because the offered days are derived
    // from it. Types without a fiscal month give null here.
    this.form.valueChanges.subscribe(({ fiscalMonth = null }) => {
      this.month.set(fiscalMonth);
      this.dropChoicesNotOffered();
    });
  }

  protected async submit(): Promise<void> {
    // An unchanged record closes the dialog without a request or a result. A new one goes on, even
    // if its start values were left as they are.
    if (this.data.id && !this.record.isChanged()) return this.dialogRef.close();
    // The present record decides the request: with one it is an update, without one a creation.
    await this.record.submit(
      (values, present) =>
        present ? this.records.update(this.data, values, present) : this.records.create(this.data, values),
      (answer) => this.dialogRef.close(answer),
    );
  }

  /** Billing profiles and their addresses are kept among the people. */
  private isPerson(): boolean {
    return ['billing', 'userAddress'].includes(this.data.type);
  }

  private setValidators(stored?: SettingsRow): void {
    for (const field of this.template.fields) {
      // This replaces the earlier validators but does not run the new ones, so the validity is
      // updated next. That update emits no event, which keeps the valueChanges subscription from
      // running for a mere change of rules.
      this.form.controls[field.key].setValidators(this.validatorsOf(field, stored));
      this.form.controls[field.key].updateValueAndValidity({ emitEvent: false });
    }
  }

  private validatorsOf(
    { required, pattern, type, range, validator }: AccountingFieldTemplate,
    stored?: SettingsRow,
  ): ValidatorFn[] {
    // A rule given as a function can depend on the stored record, such as a field needed only when
    // adding.
    const isRequired = typeof required === 'function' ? required(stored) : required;
    // The pattern applies to required fields only. Its default asks for one visible character,
    // because Validators.required accepts a text of spaces. The importable check is for the input
    // fields of a new billing profile; an existing one is not held to it.
    return [
      ...(isRequired ? [Validators.required, Validators.pattern(pattern ?? /\S/)] : []),
      ...(range ? [Validators.min(range.min), Validators.max(range.max)] : []),
      ...(validator ? [validator] : []),
      ...(this.data.type === 'billing' && !stored && type === 'input' ? [importable] : []),
    ];
  }

  /** A choice that is not on offer must be made again, such as the 31st once the month is February. */
  private dropChoicesNotOffered(): void {
    for (const { key } of this.template.fields.filter(({ type }) => type === 'selector')) {
      const control = this.form.controls[key];
      // Ids are compared as text, so a control holding "2" matches the option 2 and then takes
      // over its number. With day 31 and month 2 no option matches and the day becomes null.
      // Setting a value runs this method again, but the next pass finds the values equal and
      // stops.
      const id = this.options()[key].find((option) => String(option.id) === String(control.value))?.id ?? null;
      if (id !== control.value) control.setValue(id as FieldValue);
    }
  }

  /** The tree has one level of children, so a category that has some gets no parent. */
  private parentsOffered(): readonly SelectChoice[] {
    const stored = this.record.stored();
    // A category cannot be its own parent: of 1, 2 and 3, editing 2 leaves 1 and 3.
    const parents = (this.lists.value()?.['categoryParent'] ?? []).filter(({ id }) => id !== this.data.id);
    if (!parents.length || (stored?.key === 'categories' && stored.children?.length)) return [];
    // The entry with the null id lets the user choose no parent, and it is offered only when there
    // are others to choose from.
    return [{ id: null, name: 'global.common.do_not_select' }, ...parents];
  }

  /**
   * Loads only the lists that the type's selectors need, each under the key of its field. Profiles
   * are reduced to an id and a name, with firstName serving as the name.
   */
  private loadOptions(): Observable<Options> {
    switch (this.data.type) {
      case 'userAddress':
        return this.apiCountriesService.getCountries().pipe(map((countryId) => ({ countryId })));
      case 'boxes':
        return this.apiUsersService
          .getUsersAndListRoles('FACTURATION_PROFILE')
          .pipe(map((all) => ({ facturactionProfile: all.map(({ id, firstName }) => ({ id, name: firstName })) })));
      case 'categories':
        return this.api.getAllCategories().pipe(map((categoryParent) => ({ categoryParent })));
      default:
        // Emits an empty record instead of completing silently, so the lists resolve for types
        // that load none.
        return of({});
    }
  }
}
