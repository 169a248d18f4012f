import { afterNextRender, DestroyRef, ElementRef, inject } from '@angular/core';

/** Calls `act` whenever the component or the directive's element scrolls into view. Call it in a constructor. */
export function whenInView(act: () => void, options?: IntersectionObserverInit): void {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const destroyRef = inject(DestroyRef);
  afterNextRender(() => {
    const observer = new IntersectionObserver((changes) => {
      // A slow browser tells several changes at once.
      if (changes.some(({ isIntersecting }) => isIntersecting)) act();
    }, options);
    observer.observe(element);
    destroyRef.onDestroy(() => observer.disconnect());
  });
}
