/*
 * Shows a number field and passes its text on through onStop when the typing directive reports a
 * pause. A missing value leaves the field empty, while 0 is shown as "0".
 */
import { Component, input, output } from '@angular/core';
import { TypingPauseDirective } from './typing-pause.directive';

/** A filter for numbers. It emits the number as a string, or "" when empty. */
@Component({
  selector: 'input-delay-number',
  imports: [TypingPauseDirective],
  template: `
    <input
      type="number"
      step="any"
      appTypingPause
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [text]="'' + (value() ?? '')"
      [delay]="delay()"
      (paused)="onStop.emit($event)"
    />
  `,
  styleUrl: './filter-input.scss',
})
export class InputDelayNumberComponent {
  readonly placeholder = input('');
  readonly delay = input(300);
  /**
   * The template turns a number into text, so 5 and "5" count as the same filter.
   */
  readonly value = input<string | number | null>();
  readonly onStop = output<string>();
}
