/*
 * Turns the plain values of a registration into a typed reactive form, with one nested group per
 * year range, price line and group of children. The form types are inferred from these functions,
 * so a control added here changes the types as well. Privacy is applied last, because it needs the
 * finished controls.
 */
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import { requiredText, setEnabledSilently } from '@shared/forms/controls';
import { titleControl } from '../title-field.component';
import { birthYearControl, yearsInOrder } from '../widgets/birth-years.component';
import type { BirthYearRange, ChildGroupValues, PriceLineValues, RegistrationValues } from './registration-values';

/**
 * Validation below uses `max` alone; the digits pattern already rules out anything under 0. So 5
 * passes, 6 fails the maximum, and -1 and 2.5 fail the pattern.
 */
export const tutorRange = { min: 0, max: 5 };

/**
 * Non-nullable means that `reset()` returns to the starting value instead of null.
 */
const control = <T>(value: T, ...validators: ValidatorFn[]) =>
  new FormControl<T>(value, { nonNullable: true, validators });

/**
 * The order of the years is checked on `max`, so that is the control which carries the error.
 */
export const yearRangeForm = ({ min, max }: BirthYearRange) =>
  new FormGroup({ min: birthYearControl(min), max: birthYearControl(max, yearsInOrder('min', 'max')) });

/**
 * An empty price is null and fails `required`, whereas a price of 0 passes.
 */
export const priceLineForm = ({ id, description, price }: PriceLineValues) =>
  new FormGroup({
    id: control(id),
    description: requiredText(description),
    price: control(price, Validators.required),
  });

/**
 * A limit is a switch plus a number. Turning `showMin` off leaves `min` as it is, and
 * `childrenOf()` then sends null for it.
 */
export const childGroupForm = (group: ChildGroupValues) =>
  new FormGroup({
    id: control(group.id),
    title: control(group.title),
    description: control(group.description),
    showMin: control(group.showMin),
    showMax: control(group.showMax),
    min: control(group.min),
    max: control(group.max),
    members: control(group.members),
  });

export function registrationForm(values: RegistrationValues) {
  const form = new FormGroup({
    title: titleControl(values.title),
    description: control(values.description),
    seasonId: control(values.seasonId, Validators.required),
    initialDate: control(values.initialDate),
    finalDate: control(values.finalDate),
    active: control(values.active),
    forTeam: control(values.forTeam),
    tutorNumber: control(
      values.tutorNumber,
      Validators.required,
      Validators.max(tutorRange.max),
      Validators.pattern(/^\d+$/),
    ),
    sections: control(values.sections),
    image: control(values.image),
    private: control(values.private),
    privateData: new FormGroup({
      roles: control(values.privateData.roles),
      teams: control(values.privateData.teams),
      dates: new FormArray(values.privateData.dates.map(yearRangeForm)),
    }),
    prices: new FormArray(values.prices.map(priceLineForm)),
    childInscriptions: control(values.childInscriptions),
    optionalChildInscriptionsGroups: new FormArray(values.optionalChildInscriptionsGroups.map(childGroupForm)),
  });
  applyPrivacy(form);
  return form;
}

/** The rules of a public registration are hidden, so they are not validated. */
export function applyPrivacy({ controls }: RegistrationForm): void {
  // A disabled group counts neither for validity nor in `value`, but `getRawValue()` still returns
  // it. The call reads `private` once, so it has to be repeated after that control changes.
  setEnabledSilently(controls.private.value, controls.privateData);
}

export type RegistrationForm = ReturnType<typeof registrationForm>;
export type ChildGroupForm = ReturnType<typeof childGroupForm>;
