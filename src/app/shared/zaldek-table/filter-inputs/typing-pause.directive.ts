import { DestroyRef, Directive, effect, ElementRef, inject, input, linkedSignal, output } from '@angular/core';
import { TypedFilters } from './typed-filters';

/**
 * The pause after the field has lost the focus. A press on a heading or a button takes the focus before it becomes a click,
 * and the rows of the new filter could move what is pressed.
 */
const pauseAfterLeaving = 300;

/** Emits the typed text after a pause, unless it equals the current filter. */
@Directive({
  selector: 'input[appTypingPause]',
  host: { '(input)': 'wait(delay())', '(blur)': 'leave()', '(keydown.enter)': 'apply()' },
})
export class TypingPauseDirective {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly text = input.required<string>();
  readonly delay = input(300);
  readonly paused = output<string>();

  private readonly reported = linkedSignal(() => this.text());
  private timer?: ReturnType<typeof setTimeout>;
  private readonly filters = inject(TypedFilters, { optional: true });
  private readonly applyText = () => this.apply();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stop());
    effect(() => {
      // A number field reads "12." as "12", so writing an equal value would still delete what is being typed.
      const text = this.text();
      if (this.field.value !== text) this.field.value = text;
    });
  }

  protected wait(pause: number): void {
    this.stop();
    this.timer = setTimeout(this.applyText, pause);
    this.filters?.add(this.applyText);
  }

  protected leave(): void {
    if (this.timer) this.wait(pauseAfterLeaving);
  }

  /** Emits a text that is still waiting, and returns whether there was one. */
  protected apply(): boolean {
    if (!this.timer) return false;
    this.stop();
    const text = this.field.value;
    if (text === this.reported()) return false;
    this.reported.set(text);
    this.paused.emit(text);
    return true;
  }

  private stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.filters?.remove(this.applyText);
  }
}
