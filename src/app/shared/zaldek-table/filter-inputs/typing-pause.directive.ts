import { DestroyRef, Directive, ElementRef, inject, input, linkedSignal, output } from '@angular/core';

/** Reports what was typed once the person pauses, and only if it is another text than the one in force. */
@Directive({
  selector: 'input[appTypingPause]',
  host: { '[value]': 'text()', '(input)': 'wait()' },
})
export class TypingPauseDirective {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly text = input.required<string>();
  readonly delay = input(300);
  readonly paused = output<string>();

  private readonly reported = linkedSignal(() => this.text());
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  protected wait(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.report(this.field.value), this.delay());
  }

  private report(text: string): void {
    if (text === this.reported()) return;
    this.reported.set(text);
    this.paused.emit(text);
  }
}
