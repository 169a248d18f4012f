/*
 * Shows a text field and passes its text on unchanged through onStop once the typing directive
 * reports it. A null or undefined value shows as an empty field.
 */
import { Component, input, output } from '@angular/core';
import { TypingPauseDirective } from './typing-pause.directive';

/** A filter for free text. */
@Component({
  selector: 'input-delay',
  imports: [TypingPauseDirective],
  template: `
    <input
      type="text"
      autocomplete="off"
      appTypingPause
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [text]="value() ?? ''"
      [delay]="delay()"
      (paused)="onStop.emit($event)"
    />
  `,
  styleUrl: './filter-input.scss',
})
export class InputDelayComponent {
  readonly placeholder = input('');
  /**
   * Milliseconds without typing before the text is emitted.
   */
  readonly delay = input(300);
  readonly value = input<string | null>();
  readonly onStop = output<string>();
}
