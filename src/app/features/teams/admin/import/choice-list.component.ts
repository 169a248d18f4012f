/*
 * Draws a scrollable list of buttons from the rows its parent passes in, and reports a click with
 * the clicked row itself. The component keeps no state of its own: remembering the pick and
 * loading further rows are left to the parent, which hears of them through two outputs. Scrolling
 * close to the bottom emits the second one, so a parent that loads page by page can append rows to
 * the same list.
 */
import { Component, input, output } from '@angular/core';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

interface Choice {
  name: string;
  editableName?: string;
  shieldUrl?: string | null;
}

/** How far from its end, as a share of its height, the list asks for more rows. */
const nearEnd = 0.05;

/** A scrolling list of sections or teams, one of which is picked with a click. */
@Component({
  selector: 'app-choice-list',
  imports: [LazyLoadImageDirective],
  template: `
    <ul class="plain" #list (scroll)="onScroll(list)">
      @for (item of items(); track item) {
        <li>
          <button type="button" (click)="picked.emit(item)">
            @if (shields()) {
              <img appLazyLoadImage alt="" type="club" [src]="item.shieldUrl" />
            }
            <span>
              {{ item.name }}
              <small>{{ item.editableName }}</small>
            </span>
            <i class="fas fa-chevron-right" aria-hidden="true"></i>
          </button>
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      overflow-y: auto;
      max-height: min(50dvh, 480px);
    }

    button {
      display: flex;
      width: 100%;
      min-height: 52px;
      align-items: center;
      gap: var(--space-3);
      padding: var(--space-2) var(--space-3);
      border-bottom: 1px solid var(--line);
      outline-offset: -3px;
      text-align: left;

      &:hover {
        background: var(--ground);
      }
    }

    img {
      width: 36px;
      height: 36px;
      object-fit: contain;
    }

    span {
      flex: 1;
    }

    small {
      display: block;
    }
  `,
})
export class ChoiceListComponent<Item extends Choice> {
  readonly items = input.required<readonly Item[]>();
  readonly shields = input(false);
  readonly picked = output<Item>();
  readonly endReached = output();

  protected onScroll({ scrollTop, clientHeight, scrollHeight }: HTMLElement): void {
    // With a scrollHeight of 2000 and a clientHeight of 480, this holds from a scrollTop of 1420
    // on, since 95 % of 2000 is 1900. Every scroll event in that range emits again, so the
    // receiver has to ignore repeats.
    if (scrollTop + clientHeight >= scrollHeight * (1 - nearEnd)) this.endReached.emit();
  }
}
