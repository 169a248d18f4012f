import { DOCUMENT, inject, Injectable } from '@angular/core';

/** Leads people who work by keyboard or listen on to a part of the page that has replaced another, as in a wizard. */
@Injectable({ providedIn: 'root' })
export class NextStep {
  private readonly document = inject(DOCUMENT);

  /** Whoever has scrolled on since the last key or press must not be carried back. */
  hasScrolled = false;
  private steps = 0;

  watchScrolling(): void {
    for (const act of ['keydown', 'pointerdown']) {
      this.document.addEventListener(act, () => (this.hasScrolled = false), true);
    }
    for (const movement of ['wheel', 'touchmove']) {
      this.document.addEventListener(movement, () => (this.hasScrolled = true), { passive: true });
    }
  }

  /**
   * Call it with the heading or message that the new part starts with. The element around it takes the focus under that
   * name: some screen readers look for the nearest text by themselves when the focused element disappears, and say nothing
   * when the focus then comes to the same place. `detail` tells it from a former part with the same heading.
   */
  startOn(start: HTMLElement, detail?: HTMLElement | null): void {
    // A stepper draws its later steps as well, and the page would scroll to their place.
    if (!start.checkVisibility({ visibilityProperty: true })) return;
    let part = start.parentElement!;
    // Without a box of its own an element cannot take the focus.
    while (getComputedStyle(part).display === 'contents') part = part.parentElement!;
    const names = detail ? [start, detail] : [start];
    for (const name of names) name.id ||= `start-${++this.steps}`;
    // A live region would be read twice.
    part.role = 'group';
    part.setAttribute('aria-labelledby', names.map(({ id }) => id).join(' '));
    part.tabIndex = -1;
    part.style.outline = 'none';
    part.focus({ preventScroll: true });
    if (!this.hasScrolled) start.scrollIntoView({ block: 'nearest' });
  }
}
