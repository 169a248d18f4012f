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
  host: { role: 'complementary', '(window:resize)': 'measure()' },
})
export class StickyAsideComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly position = input.required<'left' | 'right'>();

  constructor() {
    inject(AppService).subscribe('asideReload', ({ position }) => {
      if (position === this.position()) this.measure();
    });
  }

  protected measure(): void {
    const room = window.innerHeight - this.element.offsetHeight;
    if (room < stickyTop) this.element.style.setProperty('--sticky-top', `${room}px`);
    else this.element.style.removeProperty('--sticky-top');
  }
}
