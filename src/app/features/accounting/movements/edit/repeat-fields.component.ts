/*
 * Builds the form group for repeating a movement, shows it, and turns its values into recurrence
 * rule text. The group is created outside the component and passed in, so whoever holds it can
 * also read it for the rule. Which controls are enabled depends on the repeat switch and the kind
 * of end. The component itself changes only the weekdays, which follow the start date until the
 * user edits them.
 */
import { Component, effect, input } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import type { Day } from '@core/records';
import { repetitionRule, weekdayOf } from '@core/days/repetition';
import type { Repetition, Weekday } from '@core/days/repetition';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { countValidators } from './edit-form';
import { seriesEnds } from '../../shared/series-choices';

/** Returns the repeat choices of a new movement. Only the controls that are shown are enabled. */
export function repeatForm() {
  const group = new FormGroup({
    recurrent: new FormControl(false, { nonNullable: true }),
    times: new FormControl(1, { nonNullable: true, validators: countValidators }),
    freq: new FormControl<Repetition['freq']>('WEEKLY', { nonNullable: true }),
    days: new FormControl<Weekday[]>(['MO'], { nonNullable: true }),
    endType: new FormControl<'date' | 'times'>('times', { nonNullable: true }),
    endDate: new FormControl<Day | null>(null, Validators.required),
    endTimes: new FormControl(1, { nonNullable: true, validators: countValidators }),
  });
  // A disabled control takes no part in validation, so the required but empty end date cannot make
  // the group invalid while it is hidden.
  const enableShown = () => {
    const { recurrent, endType, times, endDate, endTimes } = group.controls;
    const show = (control: FormControl, isShown: boolean) => (isShown ? control.enable() : control.disable());
    show(times, recurrent.value);
    show(endDate, recurrent.value && endType.value === 'date');
    show(endTimes, recurrent.value && endType.value === 'times');
  };
  // `valueChanges` does not emit on subscription, so the initial state has to be set here.
  enableShown();
  // A control emits before its group's value is updated, which is why `enableShown` reads the
  // controls themselves.
  group.controls.recurrent.valueChanges.subscribe(enableShown);
  group.controls.endType.valueChanges.subscribe(enableShown);
  return group;
}

type RepeatForm = ReturnType<typeof repeatForm>;

/** Returns the rule of a repeated movement in the layout of `movementRule`, with its stamps at midnight UTC. */
export function ruleOf(choices: ReturnType<RepeatForm['getRawValue']>, start: Day): string | undefined {
  const { recurrent, freq, times, days, endType, endDate, endTimes } = choices;
  if (!recurrent) return undefined;
  // For example, 2025-03-09 becomes 20250309T000000Z.
  const stamp = (day: Day) => `${day.replaceAll('-', '')}T000000Z`;
  // The end date may be null in the raw values, so the form has to be valid before this is called.
  // With `endTimes` 3 the end reads COUNT=3.
  const end = endType === 'date' ? `UNTIL=${stamp(endDate!)}` : `COUNT=${endTimes}`;
  return `${repetitionRule({ freq, interval: times, days })};${end};DTSTART=${stamp(start)}\n`;
}

@Component({
  selector: 'app-repeat-fields',
  imports: [DayFieldComponent, FormFields, MatSlideToggle, SelectFieldComponent],
  templateUrl: './repeat-fields.component.html',
  styles: `
    mat-slide-toggle {
      margin-bottom: var(--space-5);
    }
  `,
  host: { class: 'form-grid' },
})
export class RepeatFieldsComponent {
  readonly group = input.required<RepeatForm>();
  readonly start = input<Day | null>(null);

  protected readonly frequencies = [
    { id: 'YEARLY', name: 'module.calendar.year' },
    { id: 'MONTHLY', name: 'module.calendar.month' },
    { id: 'WEEKLY', name: 'module.calendar.week' },
    { id: 'DAILY', name: 'module.calendar.day' },
  ];
  /**
   * The ids are the first two letters in capitals, so monday gives MO, the form's default.
   */
  protected readonly weekdays = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'].map(
    (day) => ({ id: day.slice(0, 2).toUpperCase(), name: `global.common.${day}` }),
  );
  protected readonly endTypes = seriesEnds;

  constructor() {
    redrawWith(this.group);
    // Another weekday would move the first movement away from its date.
    effect(() => {
      // `setValue` leaves the control pristine, so later changes of the start date still get
      // through until the user picks weekdays.
      const [start, { days }] = [this.start(), this.group().controls];
      if (start && days.pristine) days.setValue([weekdayOf(start)]);
    });
  }
}
