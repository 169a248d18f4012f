import { Component, computed, input, output } from '@angular/core';
import { MatDatepicker, MatDatepickerInput, MatDatepickerToggle } from '@angular/material/datepicker';
import { TranslatePipe } from '@ngx-translate/core';
import type { Day } from '@core/records';
import { provideDays } from '@shared/forms/day-field/day-adapter';

/** A filter for a day, picked from a calendar. */
@Component({
  selector: 'input-date',
  imports: [MatDatepicker, MatDatepickerInput, MatDatepickerToggle, TranslatePipe],
  providers: [provideDays()],
  template: `
    @if (day()) {
      <button
        type="button"
        class="clear"
        [attr.aria-label]="'global.common.no_filter' | translate"
        (click)="onStop.emit(null)"
      >
        <i class="fas fa-xmark" aria-hidden="true"></i>
      </button>
    }
    <input
      readonly
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [value]="day()"
      [matDatepicker]="picker"
      (dateChange)="report($event.value)"
      (click)="picker.open()"
    />
    <mat-datepicker-toggle [for]="picker" />
    <mat-datepicker #picker />
  `,
  styleUrl: './filter-input.scss',
})
export class InputDateComponent {
  readonly placeholder = input('');
  /** If false, emits the day alone; otherwise its midnight in UTC. */
  readonly timezone = input<boolean | null | undefined>(false);
  readonly value = input<string | null>();
  readonly onStop = output<string | null>();

  protected readonly day = computed(() => this.value()?.slice(0, 10) || null);

  protected report(day: Day | null): void {
    this.onStop.emit(day && this.timezone() !== false ? `${day}T00:00:00.000+00:00` : day);
  }
}
