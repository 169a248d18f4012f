import { DestroyRef, Directive, effect, ElementRef, inject, input, linkedSignal, output } from '@angular/core';

/** Emits the typed text after a pause, unless it equals the current filter. */
@Directive({
  selector: 'input[appTypingPause]',
  host: { '(input)': 'wait()' },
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
    effect(() => {
      // A number field reads "12." as "12", so writing an equal value would still delete what is being typed.
      const text = this.text();
      if (this.field.value !== text) this.field.value = text;
    });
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
