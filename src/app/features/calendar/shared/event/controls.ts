import type { AbstractControl } from '@angular/forms';
import type { Weekday } from '@core/recurrence';

export const weekdayKeys: Record<Weekday, string> = {
  MO: 'global.common.monday',
  TU: 'global.common.tuesday',
  WE: 'global.common.wednesday',
  TH: 'global.common.thursday',
  FR: 'global.common.friday',
  SA: 'global.common.saturday',
  SU: 'global.common.sunday',
};

/** Emits nothing, so that it can be called while a change of the form is handled. */
export function setEnabled(control: AbstractControl, isEnabled: boolean): void {
  if (control.enabled === isEnabled) return;
  if (isEnabled) control.enable({ emitEvent: false });
  else control.disable({ emitEvent: false });
}
