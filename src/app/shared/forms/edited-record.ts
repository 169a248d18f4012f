import { HttpErrorResponse } from '@angular/common/http';
import { computed, effect, inject, signal, untracked } from '@angular/core';
import type { Signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { catchError, map, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { errorStatus } from '@core/api-error';
import { RecordChanges } from '@core/record-changes';
import type { RecordKind } from '@core/written-records';
import type { Loadable } from '../feedback/load-state.component';
import { changedFields, withChanges } from './changes';

export interface EditedRecord<Stored, Body extends object> extends Loadable {
  /** True once the form holds the record's values. Until then the editor shows `<app-load-state [of]="edited" />`. */
  readonly isReady: Signal<boolean>;
  /** The record as it was when the editor opened. Null for a new one. */
  readonly stored: Signal<Stored | null>;
  /** Returns what the user has changed, which is all that a save sends. For a new record, it is the whole body. */
  changes(): Partial<Body>;
  /** For a record that the platform replaces whole: the changes, on top of the body of the record as it is now. */
  onTopOf(present: Body): Body;
  /** What `mayReplaceTexts` compares. */
  texts(present: Partial<Body>): Record<'before' | 'after' | 'present', Partial<Body>>;
}

/**
 * The record that an editor changes. The editor gets an id and loads the record itself, so that it opens at once and never
 * shows what a list has held for hours. Call it in a field initializer, after the form.
 *
 *     protected readonly edited = editedRecord('venue', {
 *       load: () => (this.id ? this.api.getVenue(this.id) : null),
 *       fill: (venue) => this.form.patchValue(venue),
 *       body: () => this.form.getRawValue(),
 *     });
 */
export function editedRecord<Stored extends object, Body extends object>(
  kind: RecordKind,
  { load, fill, body }: { load: () => Observable<Stored> | null; fill: (stored: Stored) => void; body: () => Body },
): EditedRecord<Stored, Body> {
  const recordChanges = inject(RecordChanges);
  const before = signal<Body | null>(null);

  const resource = rxResource({
    stream: () => {
      const loading = load();
      if (!loading) return of(null);
      return loading.pipe(
        map(existing),
        catchError((error: unknown) => {
          // Somebody has deleted it, so the lists that still show it are out of date.
          if (errorStatus(error) === 404) recordChanges.announce([kind]);
          return throwError(() => error);
        }),
      );
    },
  });
  effect(() => {
    if (!resource.hasValue()) return;
    const stored = resource.value();
    untracked(() => {
      if (before()) return;
      if (stored) fill(stored);
      before.set(structuredClone(body()));
    });
  });

  const stored = computed(() => (resource.hasValue() ? resource.value() : null));
  return {
    isReady: computed(() => !!before()),
    stored,
    isLoading: () => resource.isLoading(),
    error: () => resource.error(),
    reload: () => resource.reload(),
    changes: () => (stored() ? changedFields(before()!, body()) : body()),
    onTopOf: (present) => withChanges(present, before()!, body()),
    texts: (present) => ({ before: before()!, after: body(), present }),
  };
}

/** Some operations of the platform answer with an empty record where there is none. */
function existing<Stored extends object>(stored: Stored): Stored {
  if (!Object.keys(stored).length) throw new HttpErrorResponse({ status: 404 });
  return stored;
}
