import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { MatDatepicker, MatDatepickerInput, MatDatepickerToggle } from '@angular/material/datepicker';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, fromEvent, take, takeUntil } from 'rxjs';
import type { Day } from '@core/records';
import { provideDays } from '@shared/forms/day-field/day-adapter';
import { LabelPipe } from '@shared/text/label.pipe';

/** A filter for a day, picked from a calendar or typed. */
@Component({
  selector: 'input-date',
  imports: [LabelPipe, MatDatepicker, MatDatepickerInput, MatDatepickerToggle, TranslatePipe],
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
    <!-- A phone shows the calendar alone, without its keyboard. -->
    <input
      #field
      #entry="matDatepickerInput"
      inputmode="none"
      autocomplete="off"
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [attr.aria-invalid]="isMisread()"
      [value]="day()"
      [matDatepicker]="picker"
      (dateInput)="report($event.value)"
      (input)="field.value.trim() || report(null, true)"
      (change)="isMisread.set(!entry.value && !!field.value.trim())"
      (click)="picker.open()"
    />
    <mat-datepicker-toggle
      [for]="picker"
      [aria-label]="'global.common.choose_date' | translate | label: placeholder()"
    />
    <mat-datepicker #picker (opened)="letType(picker, field)" />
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

  /** Whether the field was left with a text that is no day. */
  protected readonly isMisread = linkedSignal({ source: this.day, computation: () => false });

  /** Whoever corrects a day passes through texts that are none, which leave the filter as it is until the field is empty. */
  protected report(day: Day | null, isEmpty = false): void {
    if (!day && !isEmpty) return;
    this.isMisread.set(false);
    this.onStop.emit(day && this.timezone() !== false ? `${day}T00:00:00.000+00:00` : day);
  }

  /** The open calendar has the focus, so the first digit that somebody types moves it back to the field. */
  protected letType(picker: MatDatepicker<Day>, field: HTMLInputElement): void {
    fromEvent<KeyboardEvent>(document, 'keydown', { capture: true })
      .pipe(
        filter(({ key }) => /^\d$/.test(key)),
        // The calendar takes a moment to close, in which the next digit must not replace the first one.
        take(1),
        takeUntil(picker.closedStream),
      )
      .subscribe(() => {
        picker.close();
        field.focus();
        field.select();
      });
  }
}
