/*
 * Turns the errors of one date control into a single message. The control is looked up by name in
 * the given group, and `error()` picks the first error that applies, as a catalogue key, with the
 * limit when the day is too late or too early. The template translates the key and puts the limit
 * after it, or else hands today's date to the text as an example.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { DateService } from '@core/services/date.service';
import { redrawWith } from '@shared/forms/redraw-with';
import { LabelPipe } from '@shared/text/label.pipe';

/** Shows the validation error of a date field. */
@Component({
  selector: 'app-date-errors',
  imports: [LabelPipe, TranslatePipe],
  template: `
    @if (error(); as error) {
      @if (error.limit) {
        {{ error.key | translate | label }} {{ error.limit }}
      } @else {
        {{ error.key | translate: { format: today() } }}
      }
    }
  `,
})
export class DateErrorsComponent {
  private readonly dateService = inject(DateService);

  /**
   * Of the group, `controls` alone is read, so a plain object such as `{ controls: { day: control
   * } }` does as well.
   */
  readonly fGroup = input<Pick<FormGroup, 'controls'> | null>();
  readonly controlName = input('');

  private readonly control = computed(() => this.fGroup()?.controls[this.controlName()] ?? null);
  /** Today's date, shown as an example of the format. */
  protected readonly today = computed(() => this.short(new Date()));

  constructor() {
    redrawWith(this.control);
  }

  /** Unparsable text also leaves the control empty, so the parse error takes priority over "required". */
  protected error(): { key: string; limit?: string } | null {
    // Read anew at every drawing: a control's errors are no signal, so a `computed` would not
    // notice when they change.
    const errors = this.control()?.errors;
    if (!errors) return null;
    const { matDatepickerParse, matDatepickerMax, matDatepickerMin, required } = errors;
    if (matDatepickerParse) return { key: 'global.validator.invalid-date' };
    if (matDatepickerMax) {
      return { key: 'global.validator.invalid_max_date', limit: this.short(matDatepickerMax.max) };
    }
    if (required) return { key: 'global.validator.required' };
    if (matDatepickerMin) {
      return { key: 'global.validator.invalid_min_date', limit: this.short(matDatepickerMin.min) };
    }
    return null;
  }

  private short(date: Date | string): string {
    return this.dateService.getLocalDate(date, 'string', 'L');
  }
}
