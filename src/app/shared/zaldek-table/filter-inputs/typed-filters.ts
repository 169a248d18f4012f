import { Injectable } from '@angular/core';

/** The filter fields of one table whose text may not have been applied yet. */
@Injectable()
export class TypedFilters {
  /** Each entry applies its field's text, and returns whether that changed the filter. */
  readonly fields = new Set<() => boolean>();

  /** Applies what is still being typed, and returns whether that changed a filter. */
  apply(): boolean {
    return [...this.fields].filter((apply) => apply()).length > 0;
  }
}
