import type { AbstractControl } from '@angular/forms';

/** Enables or disables controls without an event, so that it can run inside a form's `valueChanges`. */
export function setEnabled(isOn: boolean, ...controls: AbstractControl[]): void {
  for (const control of controls) {
    if (isOn === control.enabled) continue;
    if (isOn) control.enable({ emitEvent: false });
    else control.disable({ emitEvent: false });
  }
}
