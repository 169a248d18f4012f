import { HttpErrorResponse } from '@angular/common/http';
import { computed, effect, inject, signal, untracked } from '@angular/core';
import type { Signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { catchError, map, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { errorStatus } from '@core/requests/api-error';
import { RecordChanges } from '@core/requests/record-changes';
import type { RecordKind } from '@core/requests/written-records';
import type { Loadable } from '../feedback/load-state.component';
import { changedFields, withChanges } from './changes';
import { beforeSave } from '@core/requests/before-save';

export interface EditedRecord<Stored, Body extends object> extends Loadable {
  /**
   * True once the form holds the record's values. Until then a page shows `<app-load-state [of]="edited" />`, as
   * `<app-dialog-frame [record]="edited">` does for a dialog.
   */
  readonly isReady: Signal<boolean>;
  /** The record as it was when the editor opened. Null for a new one. */
  readonly stored: Signal<Stored | null>;
  isChanged(): boolean;
  /** Returns what the user has changed, which is all that a save sends. For a new record, it is the whole body. */
  changes(): Partial<Body>;
  /** Reads the record again, right before a save that replaces it whole. */
  present(): Promise<Stored>;
  /** For a record that the platform replaces whole: the changes, on top of the body of the record as it is now. */
  onTopOf(present: Body): Body;
  /** What `mayReplaceTexts` compares. */
  texts(present: Partial<Body>): Record<'before' | 'after' | 'present', Partial<Body>>;
  /**
   * For a page that stays open after its save: what was sent counts as stored, and the form shows the record as it is now,
   * unless the user has typed on meanwhile.
   */
  reopen(): void;
}

export interface EditedRecordOptions<Stored, Body> {
  load: () => Observable<Stored | undefined> | null;
  /** What else must have loaded before the form can be filled, such as the lists that it chooses from. */
  needs?: Loadable & { hasValue(): boolean };
  fill: (stored: Stored) => void;
  body: () => Body;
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
  { load, needs, fill, body }: EditedRecordOptions<Stored, Body>,
): EditedRecord<Stored, Body> {
  const recordChanges = inject(RecordChanges);
  const stored = signal<Stored | null>(null);
  const before = signal<Body | null>(null);
  let sent: Body | null = null;

  const read = () =>
    untracked(load)?.pipe(
      map(existing),
      catchError((error: unknown) => {
        // Somebody has deleted it, so the lists that still show it are out of date.
        if (errorStatus(error) === 404) recordChanges.announce([kind], 'unforeseen');
        return throwError(() => error);
      }),
    );
  const resource = rxResource({ stream: () => read() ?? of(null) });
  effect(() => {
    if (!resource.hasValue() || needs?.hasValue() === false) return;
    const record = resource.value();
    untracked(() => {
      const known = before();
      if (known && Object.keys(changedFields(known, body())).length) return;
      stored.set(record);
      if (record) fill(record);
      before.set(structuredClone(body()));
    });
  });
  /** What is typed while a save is running was not sent. */
  const bodyToSend = () => (sent = structuredClone(body()));

  const parts = needs ? [resource, needs] : [resource];
  return {
    isReady: computed(() => !!before()),
    stored: stored.asReadonly(),
    isLoading: () => parts.some((part) => part.isLoading()),
    error: () => parts.find((part) => part.error())?.error(),
    isGone: () => errorStatus(resource.error()) === 404,
    reload: () => parts.filter((part) => part.error()).forEach((part) => part.reload()),
    isChanged: () => !!before() && Object.keys(changedFields(before()!, body())).length > 0,
    changes: () => (stored() ? changedFields(before()!, bodyToSend()) : bodyToSend()),
    present: () => beforeSave(read()!),
    onTopOf: (present) => withChanges(present, before()!, bodyToSend()),
    texts: (present) => ({ before: before()!, after: body(), present }),
    reopen: () => {
      if (sent) before.set(sent);
      resource.reload();
    },
  };
}

/** Some operations of the platform answer with an empty record where there is none, and a list may lack it. */
function existing<Stored extends object>(stored: Stored | undefined): Stored {
  if (!stored || !Object.keys(stored).length) throw new HttpErrorResponse({ status: 404 });
  return stored;
}
