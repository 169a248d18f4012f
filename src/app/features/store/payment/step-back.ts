import { DestroyRef, DOCUMENT, inject, signal } from '@angular/core';

/**
 * Tells whether a step back has led to the page, as from the card gateway. Whoever is sent on again at once cannot leave
 * it, so the page waits until they `goOn`. They also do so if the gateway has not opened. By then the payment may have been
 * made otherwise, and some browsers show the page as it was left. So `renew` has to ask each time whether it is still due.
 */
export function watchStepBack(renew: () => void) {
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
  const goOn = () => {
    cameBack.set(false);
    renew();
  };
  return { cameBack: cameBack.asReadonly(), goOn };
}
