import { ChangeDetectorRef, effect, inject } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { merge } from 'rxjs';

/**
 * Draws the calling component again whenever a field changes that it was only handed, and when its form is submitted:
 * that shows what is wrong with untouched fields, too, without any signal changing.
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
