import { LiveAnnouncer } from '@angular/cdk/a11y';
import { Component, computed, effect, inject, input, linkedSignal, untracked } from '@angular/core';
import { FieldDefaultsDirective } from './form-field';

/** The count is told to whoever is typing when only this many characters are left, and when there are too many. */
const marks = [20, 10, 0, -1];
/** Another key silences a screen reader, so the count waits for a pause of so many milliseconds. */
const pause = 1000;

/**
 * Shows how many characters of a field are typed: `<mat-hint align="end" [typed]="12" [limit]="300" />`. It describes the
 * field, and screen readers speak a description whenever it changes, so theirs waits until the field has been left.
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'mat-hint[limit]',
  template: `
    <span aria-hidden="true">{{ count() }}</span>
    <span class="visually-hidden">{{ description() }}</span>
  `,
  host: { 'aria-live': 'off' },
})
export class CharacterCountComponent {
  private readonly field = inject(FieldDefaultsDirective);

  readonly typed = input.required<number>();
  readonly limit = input.required<number>();

  protected readonly count = computed(() => `${this.typed()} / ${this.limit()}`);
  protected readonly description = linkedSignal({
    source: () => this.field.hasFocus() || this.count(),
    computation: () => untracked(this.count),
  });
  private readonly passedMarks = computed(() => marks.filter((mark) => this.limit() - this.typed() <= mark).length);

  constructor() {
    const announcer = inject(LiveAnnouncer);
    let told = 0;
    effect((onCleanup) => {
      const [count, passed] = [this.count(), this.passedMarks()];
      if (!this.field.hasFocus() || passed <= told) {
        told = passed;
        return;
      }
      const timer = setTimeout(() => {
        told = passed;
        void announcer.announce(count);
      }, pause);
      onCleanup(() => clearTimeout(timer));
    });
  }
}
