import { effect, untracked } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import type { AbstractControl, ValidatorFn } from '@angular/forms';
import { notBlank } from './not-blank';

/** Returns a control for a text that must hold more than blanks. A record's missing value starts it empty. */
export const requiredText = <T extends string = string>(value?: NoInfer<T> | null, ...validators: ValidatorFn[]) =>
  new FormControl((value ?? '') as T, {
    nonNullable: true,
    validators: [Validators.required, notBlank, ...validators],
  });

/** A stored text that breaks the rules, as older ones do, does not keep other changes from being saved. */
export const onceChanged =
  (...rules: ValidatorFn[]): ValidatorFn =>
  (control) =>
    control.dirty ? Validators.compose(rules)!(control) : null;

export function setEnabled(control: AbstractControl, isEnabled: boolean): void {
  if (control.enabled !== isEnabled) control[isEnabled ? 'enable' : 'disable']();
}

/**
 * Emits no event, so that it can run inside a form's `valueChanges`. A group that is enabled already keeps its disabled
 * controls.
 */
export function setEnabledSilently(isEnabled: boolean, ...controls: AbstractControl[]): void {
  for (const control of controls) {
    if (control.enabled !== isEnabled) control[isEnabled ? 'enable' : 'disable']({ emitEvent: false });
  }
}

/** Keeps a control enabled exactly while the condition holds. Call it in a constructor. */
export function enableWhile(control: AbstractControl, condition: () => boolean): void {
  effect(() => {
    const isEnabled = condition();
    untracked(() => setEnabled(control, isEnabled));
  });
}

/** Forms skip their disabled controls. This check of a form also refuses it while such a control is empty. */
export const requiredEvenIfLocked =
  (...names: string[]): ValidatorFn =>
  (form) =>
    names.every((name) => form.get(name)?.value) ? null : { required: true };
