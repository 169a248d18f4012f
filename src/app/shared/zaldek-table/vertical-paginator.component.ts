import { afterRenderEffect, Component, input, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { TableDataSource } from './table-data-source';
import { visiblePart, watchScroller } from './watch-scroller';

/** The next page loads when the end of the list is within this many pixels. */
const near = 100;

/**
 * Appends the next page when a button is pressed or the list is scrolled to its end. A list without a fixed height may
 * have nothing to scroll, so it always gets the button.
 */
@Component({
  selector: 'vertical-paginator',
  imports: [MatButton, TranslatePipe],
  template: `
    @if (source().hasNextPage() && !source().loading() && !source().failed()) {
      @if (button() || !fixedHeight()) {
        <button matButton="outlined" class="btn-primary-outline" type="button" (click)="source().showNextPage()">
          {{ 'global.button.show_more' | translate }}
        </button>
      } @else {
        <div id="bottom-marker"></div>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      text-align: center;
    }

    button {
      margin: var(--space-3);
    }
  `,
})
export class VerticalPaginatorComponent<Row extends object> {
  readonly source = input.required<TableDataSource<Row>>();
  readonly button = input<boolean | undefined>(false);
  readonly fixedHeight = input(false);
  /** The element that scrolls the rows. */
  readonly scroller = input.required<HTMLElement>();

  private left = 0;
  /** Rows that have arrived since are not part of the page yet, which looks too short without them. */
  private drawn?: readonly Row[];

  constructor() {
    watchScroller(this.scroller, (isScrolled) => (isScrolled ? this.onScroll() : this.fill()));
    afterRenderEffect(() => {
      this.drawn = this.source().renderedData();
      this.source().loading();
      untracked(() => this.fill());
    });
  }

  /** Loads pages until an area of fixed height can be scrolled. A failed page is not retried automatically. */
  private fill(): void {
    if (this.fixedHeight() && !this.source().failed()) this.showNextPage();
  }

  private onScroll(): void {
    const { scrollLeft, scrollTop } = this.scroller();
    // Scrolling the page past a short list, such as a dashboard's, must not make it grow.
    const isOwnScroll = this.fixedHeight() || scrollTop > 0;
    if (isOwnScroll && scrollLeft === this.left) this.showNextPage();
    this.left = scrollLeft;
  }

  private showNextPage(): void {
    if (this.drawn !== this.source().renderedData()) return;
    const scroller = this.scroller();
    const end = scroller.getBoundingClientRect().top - scroller.scrollTop + scroller.scrollHeight;
    const isInView = scroller.clientHeight > 0 && end - visiblePart(scroller).bottom < near;
    if (isInView && !this.button()) this.source().showNextPage();
  }
}
