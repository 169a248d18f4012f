import { Component, ElementRef, inject, input } from '@angular/core';
import { AppService } from '@core/services/app.service';

/** The offset in pixels at which a column sticks below the bars. */
const stickyTop = 125;

/**
 * A sticky side column. If it is taller than the window it sticks by its bottom edge, so that all of it can be read.
 */
@Component({
  selector: 'app-sticky-aside',
  template: '<ng-content />',
  styles: ':host { display: block }',
  host: {
    role: 'complementary',
    '(window:resize)': 'measure()',
    '(focusin)': 'show()',
    '(focusout)': 'leave($event)',
  },
})
export class StickyAsideComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly position = input.required<'left' | 'right'>();

  constructor() {
    inject(AppService).subscribe('asideReload', ({ position }) => {
      if (position === this.position()) this.measure();
    });
  }

  /** Moves the column to what gets the keyboard focus, because a column that sticks does not scroll with the page. */
  protected show(): void {
    const target = this.element.querySelector(':focus-visible');
    if (!target) return;
    const { top, bottom } = target.getBoundingClientRect();
    const hidden = top < stickyTop ? top - stickyTop : Math.max(bottom - window.innerHeight, 0);
    if (!hidden) return;
    const offset = parseFloat(getComputedStyle(this.element).top);
    this.element.style.setProperty('--sticky-top', `${offset - hidden}px`);
    // At the end of the page the column cannot move down any further.
    target.scrollIntoView({ block: 'nearest' });
  }

  protected leave({ relatedTarget }: FocusEvent): void {
    const next = relatedTarget as Node | null;
    if (next && !this.element.contains(next)) this.measure();
  }

  protected measure(): void {
    const room = window.innerHeight - this.element.offsetHeight;
    if (room < stickyTop) this.element.style.setProperty('--sticky-top', `${room}px`);
    else this.element.style.removeProperty('--sticky-top');
  }
}
