import { afterNextRender, DestroyRef, inject } from '@angular/core';
import type { Signal } from '@angular/core';

/**
 * Calls back when an element is resized, or when it or anything around it (the page, a dialog) is scrolled. Ends with
 * the calling component.
 */
export function watchScroller(scroller: Signal<HTMLElement>, onChange: (isScrolled: boolean) => void): void {
  const destroyRef = inject(DestroyRef);
  afterNextRender(() => {
    const element = scroller();
    const onScroll = ({ target }: Event) => (target as Node).contains(element) && onChange(true);
    const sizes = new ResizeObserver(() => onChange(false));
    // Scroll events do not bubble, but they can be captured.
    document.addEventListener('scroll', onScroll, { capture: true, passive: true });
    sizes.observe(element);
    destroyRef.onDestroy(() => {
      document.removeEventListener('scroll', onScroll, { capture: true });
      sizes.disconnect();
    });
  });
}

/** Returns the upper and lower edge of the part of an element that is inside the window. */
export function visiblePart(element: HTMLElement): { top: number; bottom: number } {
  const { top, bottom } = element.getBoundingClientRect();
  return { top: Math.max(top, 0), bottom: Math.min(bottom, innerHeight) };
}
