import { afterNextRender, DestroyRef, inject } from '@angular/core';
import type { Signal } from '@angular/core';

/** Calls back when an element has been scrolled, or has another size; for as long as the calling component lives. */
export function watchScroller(scroller: Signal<HTMLElement>, onChange: (isScrolled: boolean) => void): void {
  const destroyRef = inject(DestroyRef);
  afterNextRender(() => {
    const element = scroller();
    const onScroll = () => onChange(true);
    const sizes = new ResizeObserver(() => onChange(false));
    element.addEventListener('scroll', onScroll, { passive: true });
    sizes.observe(element);
    destroyRef.onDestroy(() => {
      element.removeEventListener('scroll', onScroll);
      sizes.disconnect();
    });
  });
}
