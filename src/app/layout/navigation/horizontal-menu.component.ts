/*
 * Draws one section of the horizontal menu, with its entry as a focusable header and its children
 * below it. No signal holds whether it is open: the styles show the children while the host is
 * hovered or something inside it has the focus, which is why the header needs its tabindex. A
 * nested section is drawn by this same component, and subheaders are left out.
 */
import { Component, input } from '@angular/core';
import { NavEntryComponent } from './nav-entry.component';
import type { NavigationItem } from './navigation-item';
import { NavVerticalItemComponent } from './vertical-menu.component';

/** A section of a horizontal menu, open while it is hovered or has the focus. */
@Component({
  selector: 'fuse-nav-horizontal-collapse',
  imports: [NavEntryComponent, NavVerticalItemComponent],
  template: `
    <div class="header" tabindex="0">
      <fuse-nav-entry [item]="item()" />
      <i class="fas fa-chevron-right" aria-hidden="true"></i>
    </div>
    <div class="children">
      @for (entry of item().children; track entry.id + $index) {
        @if (entry.type === 'item') {
          <fuse-nav-horizontal-item [item]="entry" />
        } @else if (entry.type !== 'subheader') {
          <fuse-nav-horizontal-collapse [item]="entry" />
        }
      }
    </div>
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }

    .header {
      display: flex;
      min-height: 44px;
      align-items: center;
      gap: var(--space-2);
      padding: var(--space-2) var(--space-3);
    }

    .children {
      position: absolute;
      z-index: 1;
      display: none;
      min-width: 220px;
      border-radius: var(--radius-s);
      background: var(--surface);
      box-shadow: var(--shadow);
    }

    :host(:hover) > .children,
    :host(:focus-within) > .children {
      display: block;
    }
  `,
})
export class NavHorizontalCollapseComponent {
  /**
   * Its parent passes entries of type group or collapse. Without children the loop draws nothing
   * and the header stands alone.
   */
  readonly item = input.required<NavigationItem>();
}
