import { afterNextRender, DestroyRef, Directive, ElementRef, inject, input } from '@angular/core';

/** Lets the rows of a table fill the window below their own top, wherever that is. */
@Directive({
  selector: '[appFullHeight]',
  host: {
    '[class.full-height]': 'appFullHeight()?.includes("full-height")',
    '[class.full-height-padding-zaldek-table]': 'appFullHeight() === "full-height-padding-zaldek-table"',
  },
})
export class FullHeightDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly appFullHeight = input<string>();

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      // Whatever stands above moves the top when it grows.
      const sizes = new ResizeObserver(() => requestAnimationFrame(() => this.measure()));
      sizes.observe(document.body);
      sizes.observe(this.element.previousElementSibling ?? this.element);
      destroyRef.onDestroy(() => sizes.disconnect());
    });
  }

  private measure(): void {
    const top = this.element.getBoundingClientRect().top + window.scrollY;
    this.element.style.setProperty('--top', `${top}px`);
  }
}
