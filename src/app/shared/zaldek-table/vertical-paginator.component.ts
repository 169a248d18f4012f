import { afterRenderEffect, Component, input, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { TableDataSource } from './table-data-source';
import { watchScroller } from './watch-scroller';

/** How near the end of the list has to be, in pixels, for its next page to load. */
const near = 100;

/** Adds the next page below the rows: at the press of a button, or when the end of the list comes into view. */
@Component({
  selector: 'vertical-paginator',
  imports: [MatButton, TranslatePipe],
  template: `
    @if (source().hasNextPage() && !source().loading() && !source().failed()) {
      @if (button()) {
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
  /** The element that scrolls the rows. */
  readonly scroller = input.required<HTMLElement>();

  private left = 0;

  constructor() {
    watchScroller(this.scroller, (isScrolled) => (isScrolled ? this.onScroll() : this.fill()));
    afterRenderEffect(() => {
      this.source().renderedData();
      this.source().loading();
      untracked(() => this.fill());
    });
  }

  /** Rows that do not fill the list leave nothing to scroll. After a failure the person decides. */
  private fill(): void {
    if (!this.source().failed()) this.showNextPage();
  }

  private onScroll(): void {
    const { scrollLeft } = this.scroller();
    if (scrollLeft === this.left) this.showNextPage();
    this.left = scrollLeft;
  }

  private showNextPage(): void {
    const { scrollHeight, scrollTop, clientHeight } = this.scroller();
    const isInView = clientHeight > 0 && scrollHeight - scrollTop - clientHeight < near;
    if (isInView && !this.button()) this.source().showNextPage();
  }
}
