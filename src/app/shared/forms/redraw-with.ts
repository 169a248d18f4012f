import { ChangeDetectorRef, effect, inject } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { merge } from 'rxjs';

/**
 * Redraws the calling component when a control that it was given changes or its form is submitted. Submitting reveals
 * the errors of untouched fields without changing any signal.
 */
export function redrawWith(control: () => AbstractControl | null | undefined): void {
  const view = inject(ChangeDetectorRef);
  effect((onCleanup) => {
    const field = control();
    if (!field) return;
    const changes = merge(field.events, field.root.events).subscribe(() => view.markForCheck());
    onCleanup(() => changes.unsubscribe());
  });
}
