import { Component, computed, effect, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiUsersService } from '@communications/api-users.service';
import { DateService } from '@core/services/date.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import { importable } from '../import-text';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import type { SelectChoice } from '@shared/forms/select-field.component';
import { fiscalDays, fiscalMonths } from './billing-profile';
import { SettingsSaver } from './settings-saver.service';
import { startValue, templates } from './templates';
import type { AccountingEditDialogData, AccountingFieldTemplate, FieldValue } from './templates';

type Options = Record<string, readonly SelectChoice[]>;

/** Adds or edits a tax, an account, a billing profile, a category or an address. Closes with the server's answer. */
@Component({
  selector: 'app-accounting-edit-dialog',
  imports: [
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatSlideToggle,
    SelectFieldComponent,
    TranslatePipe,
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
  private readonly apiCountriesService = inject(ApiCountriesService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly dialogRef = inject<MatDialogRef<unknown, object>>(MatDialogRef);
  private readonly saver = inject(SettingsSaver);
  protected readonly data = inject<AccountingEditDialogData>(MAT_DIALOG_DATA);

  protected readonly template = templates[this.data.type];
  protected readonly form = new FormRecord<FormControl<FieldValue>>(
    Object.fromEntries(
      this.template.fields.map((field) => [
        field.key,
        new FormControl(startValue(field, this.data.info), this.validatorsOf(field)),
      ]),
    ),
  );
  protected readonly sending = submission(this.form);

  protected readonly lists = rxResource({ stream: () => this.loadOptions() });
  private readonly month = signal(this.form.get('fiscalMonth')?.value ?? null);
  protected readonly options = computed((): Options => ({
    ...this.lists.value(),
    fiscalMonth: fiscalMonths(this.dateService),
    fiscalDay: fiscalDays(Number(this.month())),
  }));

  constructor() {
    this.form.get('fiscalMonth')?.valueChanges.subscribe((month) => this.month.set(month));
    // A choice that is not on offer must be made again, such as the 31st once the month is February.
    effect(() => {
      if (!this.lists.hasValue()) return;
      for (const { key } of this.template.fields.filter(({ type }) => type === 'selector')) {
        const control = this.form.controls[key];
        const id = this.options()[key].find((option) => String(option.id) === String(control.value))?.id ?? null;
        if (id !== control.value) control.setValue(id as FieldValue);
      }
    });
  }

  protected async submit(): Promise<void> {
    await this.sending.run(async () => {
      const answer = await firstValueFrom(this.saver.save(this.data, this.form.getRawValue()));
      if (answer) this.dialogRef.close(answer);
      else this.sending.error.set('module.accounting.profile_refused');
    });
  }

  private validatorsOf({ required, pattern, type, range, validator }: AccountingFieldTemplate): ValidatorFn[] {
    const { info } = this.data;
    const isRequired = typeof required === 'function' ? required(info) : required;
    return [
      ...(isRequired ? [Validators.required, Validators.pattern(pattern ?? /\S/)] : []),
      ...(range ? [Validators.min(range.min), Validators.max(range.max)] : []),
      ...(validator ? [validator] : []),
      ...(this.data.type === 'billing' && !info && type === 'input' ? [importable] : []),
    ];
  }

  private loadOptions(): Observable<Options> {
    const { type, categoryParents = [] } = this.data;
    if (type === 'userAddress')
      return this.apiCountriesService.getCountries().pipe(map((countryId) => ({ countryId })));
    if (type === 'boxes') {
      return this.apiUsersService
        .getUsersAndListRoles('FACTURATION_PROFILE')
        .pipe(map((all) => ({ facturactionProfile: all.map(({ id, firstName }) => ({ id, name: firstName })) })));
    }
    return of({
      categoryParent: categoryParents.length
        ? [{ id: null, name: 'global.common.do_not_select' }, ...categoryParents]
        : [],
    });
  }
}
