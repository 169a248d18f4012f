/*
 * Keeps a form group and a state signal equal in both directions. What the user enters reaches
 * `react`, which applies the rules for each changed field and passes the result to `show`; stored
 * values and tutors go to `show` without those rules. `show` updates the signal first and then the
 * values and locks of the controls, while `isShowing` mutes the events this causes.
 */
import { signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl, ValidatorFn } from '@angular/forms';
import type { Id, SavingRecord } from '@core/records';
import type { Coin } from '@core/services/clubs.service';
import { notBlank } from '@shared/forms/not-blank';
import type { Editable } from '@shared/forms/record-editor';
import { amountValidator } from '../../club-currency';
import { afterChange, lockedFields, newState, withTutors } from './edit-rules';
import type { Draft, EditState, Field } from './edit-rules';

type Controls = { [Name in Field]: FormControl<Draft[Name]> };

const { required, min, max, pattern } = Validators;

/**
 * The pattern is needed beside `min(1)`, which would let 1.5 pass.
 */
export const countValidators = [required, min(1), pattern(/^\d+$/)];

/** The controls of the edit dialog, kept in step with the rules of `edit-rules.ts`. */
export class EditForm implements Editable<Draft> {
  readonly state = signal(newState());
  readonly group: FormGroup<Controls>;
  /**
   * The keys of a new draft decide which controls exist and in which order `react` applies
   * changes.
   */
  private readonly fields = Object.keys(this.state().draft) as Field[];
  private isShowing = false;

  constructor(
    coin: Coin,
    private readonly savings: () => readonly SavingRecord[],
  ) {
    // Angular does not validate disabled controls, so `required` does not block a locked field,
    // such as the payment date of a pending movement.
    const validators: Partial<Record<Field, ValidatorFn[]>> = {
      concept: [required, notBlank],
      value: [required, amountValidator(coin, 'positive')],
      dayPay: [...countValidators, max(28)],
      endTimes: countValidators,
      ...{ transactionType: [required], savingId: [required], seasonId: [required], times: [required] },
      ...{ endType: [required], endDate: [required], paymentStatus: [required], paymentMethod: [required] },
      ...{ date: [required], paymentDate: [required] },
    };
    const controls = this.fields.map((field) => [field, new FormControl(this.state().draft[field], validators[field])]);
    this.group = new FormGroup(Object.fromEntries(controls) as Controls);
    this.group.valueChanges.subscribe(() => this.isShowing || this.react());
  }

  start(state: EditState, needsSection: boolean): void {
    if (needsSection) this.group.controls.sectionId.addValidators(required);
    this.show(state);
    // An added validator takes effect at the next validation. The event this emits reaches
    // `react`, which finds no difference.
    this.group.controls.sectionId.updateValueAndValidity();
  }

  getRawValue(): Draft {
    return this.state().draft;
  }

  /** Takes over who may pay for a new holder. */
  takeTutors(tutors: readonly Id[]): void {
    this.show(withTutors(this.state(), tutors));
  }

  /** Takes over stored values, which are no choices of the user's that others would have to follow. */
  patchValue(values: Partial<Draft>): void {
    this.show({ ...this.state(), draft: { ...this.state().draft, ...values } });
  }

  control(): AbstractControl {
    return this.group;
  }

  private react(): void {
    let state = this.state();
    // The changed fields are picked once, before any rule runs; each step then builds on the state
    // the last one left.
    for (const field of this.fields.filter((name) => this.group.controls[name].value !== state.draft[name])) {
      const draft = { ...state.draft, [field]: this.group.controls[field].value };
      state = afterChange({ ...state, draft }, field, this.savings());
    }
    this.show(state);
  }

  private show(state: EditState): void {
    this.state.set(state);
    const locked = lockedFields(state);
    // Without this mark the first `setValue` would run `react` halfway, and controls not yet
    // updated would pass their old values off as the user's changes.
    this.isShowing = true;
    for (const field of this.fields) {
      const control: FormControl = this.group.controls[field];
      if (control.value !== state.draft[field]) control.setValue(state.draft[field]);
      // Equal flags mean a mismatch: locked but enabled, or open but disabled.
      if (locked.has(field) === control.enabled) control[control.enabled ? 'disable' : 'enable']();
    }
    this.isShowing = false;
  }
}
