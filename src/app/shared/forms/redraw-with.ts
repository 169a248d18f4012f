import { ChangeDetectorRef, effect, inject } from '@angular/core';
import { StatusChangeEvent, ValueChangeEvent } from '@angular/forms';
import type { AbstractControl, ControlEvent } from '@angular/forms';
import { filter, merge } from 'rxjs';

/** A key stroke in one field must not redraw all the others of a long form. */
const isOfWholeForm = (event: ControlEvent) =>
  !(event instanceof ValueChangeEvent || event instanceof StatusChangeEvent);

/**
 * Redraws the calling component when a control that it was given changes or its form is submitted. Submitting reveals
 * the errors of untouched fields without changing any signal.
 */
export function redrawWith(control: () => AbstractControl | null | undefined): void {
  const view = inject(ChangeDetectorRef);
  effect((onCleanup) => {
    const field = control();
    if (!field) return;
    const changes = merge(field.events, field.root.events.pipe(filter(isOfWholeForm))).subscribe(() =>
      view.markForCheck(),
    );
    onCleanup(() => changes.unsubscribe());
  });
}
