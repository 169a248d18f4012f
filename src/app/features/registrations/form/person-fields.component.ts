/*
 * Builds, draws and reads the form for one person's basic data. personForm creates the controls
 * from known values, the component binds its template to that same group, and personOf turns the
 * group back into a record. Whether gender is asked for is settled when the group is built and
 * held as the enabled state of its control: the template shows the select, and personOf returns
 * the value, only while that control is enabled.
 */
import { booleanAttribute, Component, input } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl, ValidatorFn } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import { dayOf } from '@core/days/dates';
import type { ApplicantData } from '@core/records';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { redrawWith } from '@shared/forms/redraw-with';

/**
 * Derived from the factory, so a control added or retyped there reaches personOf and the
 * component's input without a second declaration.
 */
export type PersonForm = ReturnType<typeof personForm>;

export function personForm(person: ApplicantData, hasGender: boolean) {
  // An undefined value becomes '' through the default parameter, and nonNullable makes a reset
  // return to the initial value instead of null, so the value stays a string.
  const required = (value = '', ...more: ValidatorFn[]) =>
    new FormControl(value, { nonNullable: true, validators: [Validators.required, ...more] });
  const form = new FormGroup({
    firstName: requiredText(person.firstName),
    lastName: requiredText(person.lastName),
    secondSurname: new FormControl(person.secondSurname ?? null),
    birthdate: new FormControl(person.birthdate ?? null, Validators.required),
    email: required(person.email, FormValidators.email),
    gender: required(person.gender),
  });
  // A disabled control does not count towards the group's validity, so an empty gender that is not
  // shown cannot block the form.
  if (!hasGender) form.controls.gender.disable();
  return form;
}

/** Reads a valid form. It has no gender unless one was asked for. */
export function personOf(form: PersonForm): ApplicantData {
  // getRawValue also returns disabled controls, so gender is present here even if it was not asked
  // for; the check of enabled below drops it.
  const { firstName, lastName, secondSurname, birthdate, email, gender } = form.getRawValue();
  // A second surname of blanks trims to '' and becomes null. The birthdate can be asserted because
  // its required validator fails on null. Spreading false adds no gender key at all.
  return {
    firstName: firstName.trim(),
    lastName: lastName.trim(),
    secondSurname: secondSurname?.trim() || null,
    birthdate: birthdate!,
    email,
    ...(form.controls.gender.enabled && { gender }),
  };
}

/** The basic data of a person without an account. */
@Component({
  selector: 'app-person-fields',
  imports: [DayFieldComponent, FormFields, MatOption, MatSelect],
  template: `
    @let fields = form().controls;
    @let required = 'global.validator.required' | translate;
    <mat-form-field>
      <mat-label>{{ 'global.inscription.name' | translate }}</mat-label>
      <input
        matInput
        autocapitalize="words"
        [formControl]="fields.firstName"
        [autocomplete]="isOwn() ? 'given-name' : 'off'"
      />
      <mat-error>{{ errorOf(fields.firstName) | translate }}</mat-error>
    </mat-form-field>
    <mat-form-field>
      <mat-label>{{ 'global.placeholder.surname' | translate }}</mat-label>
      <input
        matInput
        autocapitalize="words"
        [formControl]="fields.lastName"
        [autocomplete]="isOwn() ? 'family-name' : 'off'"
      />
      <mat-error>{{ errorOf(fields.lastName) | translate }}</mat-error>
    </mat-form-field>
    <mat-form-field>
      <mat-label>{{ 'global.placeholder.second_surname' | translate }}</mat-label>
      <input matInput autocapitalize="words" autocomplete="off" [formControl]="fields.secondSurname" />
      <mat-error>{{ errorOf(fields.secondSurname) | translate }}</mat-error>
    </mat-form-field>
    <app-day-field
      label="global.placeholder.birthdate"
      startView="multi-year"
      [control]="form().controls.birthdate"
      [max]="maxDate()"
      [autocomplete]="isOwn() ? 'bday' : 'off'"
    />
    <mat-form-field>
      <mat-label>{{ 'global.placeholder.email' | translate }}</mat-label>
      <input matInput type="email" autocomplete="email" [formControl]="fields.email" />
      <mat-error>{{ errorOf(fields.email) | translate }}</mat-error>
    </mat-form-field>
    @if (fields.gender.enabled) {
      <mat-form-field>
        <mat-label>{{ 'global.placeholder.gender' | translate }}</mat-label>
        <mat-select [formControl]="fields.gender">
          <mat-option value="male">{{ 'global.common.male' | translate }}</mat-option>
          <mat-option value="female">{{ 'global.common.female' | translate }}</mat-option>
        </mat-select>
        <mat-error>{{ required }}</mat-error>
      </mat-form-field>
    }
  `,
  host: { class: 'form-grid' },
})
export class PersonFieldsComponent {
  readonly form = input.required<PersonForm>();
  /** The data are the user's own, which the browser may fill in. */
  readonly isOwn = input(false, { transform: booleanAttribute });

  /** The latest birth date. */
  readonly maxDate = input(dayOf(new Date()));

  constructor() {
    redrawWith(this.form);
  }

  /**
   * The order decides which message wins: a field with both unsupportedCharacter and email errors
   * shows the letter message. Required is the fallback, so a validator with another error key
   * needs a branch here.
   */
  protected errorOf(field: AbstractControl): string {
    if (field.hasError('unsupportedCharacter')) return 'global.validator.unsupported_letter';
    return field.hasError('email') ? 'global.validator.email' : 'global.validator.required';
  }
}
