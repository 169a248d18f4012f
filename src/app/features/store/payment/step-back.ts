import { DestroyRef, DOCUMENT, inject, signal } from '@angular/core';
import type { Signal } from '@angular/core';

/**
 * Tells whether a step back has led to the page, as from the card gateway. Whoever is sent on again at once cannot leave
 * it. Some browsers show the page as it was left, so `renew` has to ask whether it is still due.
 */
export function watchStepBack(renew: () => void): Signal<boolean> {
  const window = inject(DOCUMENT).defaultView!;
  const [visit] = window.performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const cameBack = signal(visit?.type === 'back_forward');
  const onShown = ({ persisted }: PageTransitionEvent) => {
    if (!persisted) return;
    cameBack.set(true);
    renew();
  };
  window.addEventListener('pageshow', onShown);
  inject(DestroyRef).onDestroy(() => window.removeEventListener('pageshow', onShown));
  return cameBack.asReadonly();
}
