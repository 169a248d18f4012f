import { afterNextRender, DestroyRef, Directive, ElementRef, inject, input, signal } from '@angular/core';

/** With less room than this, in pixels, scrolling the page is more comfortable than scrolling the rows. */
const leastRoom = 360;

/**
 * Keeps a screen to one vertical scroll. A table that has a wide page to itself ends inside the window and scrolls its
 * rows below fixed headers. Anywhere else (phone, dialog, one of several tables) it grows and the page scrolls.
 */
@Directive({
  selector: '[appFitWindow]',
  exportAs: 'appFitWindow',
  host: {
    '[class.full-height]': 'appFitWindow()?.includes("full-height")',
    '[class.full-height-padding-zaldek-table]': 'appFitWindow() === "full-height-padding-zaldek-table"',
    '(window:resize)': 'fit()',
  },
})
export class FitWindowDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The `class` of the table's settings. The "full-height" ones fill the room even with few rows. */
  readonly appFitWindow = input<string>();
  /** Whether the rows scroll inside the table, so that whatever is above it stays in sight. */
  readonly scrollsRows = signal(false);

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      this.fit();
      // Anything that appears above or below the table resizes one of its ancestors.
      const sizes = new ResizeObserver(() => requestAnimationFrame(() => this.fit()));
      for (const element of withAncestors(this.element)) sizes.observe(element);
      destroyRef.onDestroy(() => sizes.disconnect());
    });
  }

  protected fit(): void {
    const { element } = this;
    // A hidden list keeps its height, and so its scroll position.
    if (!element.checkVisibility()) return;
    // While a dialog is open, the page is not scrolled but moved up.
    const top = element.getBoundingClientRect().top - document.documentElement.getBoundingClientRect().top;
    const room = this.hasPageToItself() ? Math.floor(innerHeight - top - spaceBelow(element)) : 0;
    this.scrollsRows.set(room >= leastRoom);
    element.style.setProperty('--room', this.scrollsRows() ? `${room}px` : null);
  }

  private hasPageToItself(): boolean {
    const tables = Array.from(document.querySelectorAll<HTMLElement>('.scroll-table')).filter(
      (table) => table.checkVisibility() && !table.closest('.narrow-table, .cdk-overlay-pane, .example-detail-row'),
    );
    return tables.length === 1 && tables[0] === this.element;
  }
}

function withAncestors(element: Element): Element[] {
  return element.parentElement ? [element, ...withAncestors(element.parentElement)] : [element];
}

/** The height of the content and padding that follow an element, without the slack left by a `min-height`. */
function spaceBelow(element: Element): number {
  const parent = element.parentElement;
  if (!parent) return 0;
  const { bottom } = element.getBoundingClientRect();
  let end = bottom + pixels(getComputedStyle(element).marginBottom);
  for (let next = element.nextElementSibling; next; next = next.nextElementSibling) {
    const { position, marginBottom } = getComputedStyle(next);
    const box = next.getBoundingClientRect();
    const follows = box.height && box.top >= bottom - 1 && position !== 'fixed' && position !== 'absolute';
    if (follows) end = Math.max(end, box.bottom + pixels(marginBottom));
  }
  const { paddingBottom, borderBottomWidth } = getComputedStyle(parent);
  return end - bottom + pixels(paddingBottom) + pixels(borderBottomWidth) + spaceBelow(parent);
}

const pixels = (length: string) => parseFloat(length) || 0;
