import { computed, Injectable, signal } from '@angular/core';

/** The filter fields of one table whose text has not been applied yet. */
@Injectable()
export class TypedFilters {
  /** Each entry applies its field's text, and returns whether that changed the filter. */
  private readonly waiting = signal<readonly (() => boolean)[]>([]);
  /** Meanwhile the list shows the rows of the former filter, which nobody looks for any more. */
  readonly areWaiting = computed(() => this.waiting().length > 0);

  add(apply: () => boolean): void {
    this.waiting.update((fields) => [...fields, apply]);
  }

  remove(apply: () => boolean): void {
    this.waiting.update((fields) => fields.filter((field) => field !== apply));
  }

  /** Applies what is still being typed, and returns whether that changed a filter. */
  apply(): boolean {
    return this.waiting().filter((apply) => apply()).length > 0;
  }
}
