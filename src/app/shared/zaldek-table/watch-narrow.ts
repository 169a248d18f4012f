import { afterNextRender, DestroyRef, DOCUMENT, ElementRef, inject, signal } from '@angular/core';
import type { Signal } from '@angular/core';

/** The width, in pixels, that a table has in a window of 600. */
const leastWideTable = 568;

/**
 * Whether the calling component is too narrow, by default for columns. Its own width counts, so dialogs and widgets
 * adapt too.
 */
export function watchNarrow(leastWidth = leastWideTable): Signal<boolean> {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const destroyRef = inject(DestroyRef);
  const isNarrow = signal((inject(DOCUMENT).defaultView?.innerWidth ?? Infinity) < leastWidth);
  afterNextRender(() => {
    const sizes = new ResizeObserver(() => host.offsetWidth && isNarrow.set(host.offsetWidth < leastWidth));
    sizes.observe(host);
    destroyRef.onDestroy(() => sizes.disconnect());
  });
  return isNarrow;
}
