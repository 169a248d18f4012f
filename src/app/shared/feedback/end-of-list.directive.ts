import { afterNextRender, DestroyRef, Directive, ElementRef, inject, output } from '@angular/core';

/** Emits when the end of a list is about to scroll into view. */
@Directive({ selector: '[appEndOfList]' })
export class EndOfListDirective {
  readonly appEndOfList = output();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const observer = new IntersectionObserver(
        // A slow browser tells several changes at once.
        (changes) => {
          if (changes.some(({ isIntersecting }) => isIntersecting)) this.appEndOfList.emit();
        },
        { rootMargin: '100px' },
      );
      observer.observe(element);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}
