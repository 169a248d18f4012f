import { DestroyRef, inject, Injectable, Injector, signal } from '@angular/core';
import type { Type } from '@angular/core';

/** The widget that the open area lends to the right column, so that the layout need not import it. */
@Injectable({ providedIn: 'root' })
export class AsideWidget {
  readonly shown = signal<{ component: Type<unknown>; injector: Injector } | null>(null);
}

/** Shows a component in the right column while the calling screen is open. It sees that screen's providers. */
export function showInAside(component: Type<unknown>): void {
  const { shown } = inject(AsideWidget);
  const widget = { component, injector: inject(Injector) };
  shown.set(widget);
  inject(DestroyRef).onDestroy(() => shown.update((current) => (current === widget ? null : current)));
}
