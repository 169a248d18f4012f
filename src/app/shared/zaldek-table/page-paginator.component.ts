/*
 * Connects a Material paginator to the data source, which holds the page, the size and the total.
 * Turning a page or choosing a size calls the source, and the new values come back through the
 * bindings.
 */
import { Component, effect, inject, input } from '@angular/core';
import { MatPaginator, MatPaginatorIntl } from '@angular/material/paginator';
import { TranslateService } from '@ngx-translate/core';
import { PaginatorLabels } from './paginator-labels';
import { lastPage } from './paging';
import type { TableDataSource } from './table-data-source';

/** Turns the pages of a table that shows one at a time. */
@Component({
  selector: 'app-page-paginator',
  imports: [MatPaginator],
  providers: [{ provide: MatPaginatorIntl, useClass: PaginatorLabels }],
  template: `
    <mat-paginator
      showFirstLastButtons
      [length]="source().total()"
      [pageIndex]="source().page()"
      [pageSize]="source().size()"
      [pageSizeOptions]="sizeOptions()"
      [hidePageSize]="!sizeOptions().length"
      (page)="source().showPage($event.pageIndex, $event.pageSize)"
    />
  `,
})
export class PagePaginatorComponent<Row extends object> {
  readonly source = input.required<TableDataSource<Row>>();
  /**
   * An empty list hides the choice of page size.
   */
  readonly sizeOptions = input<number[]>([]);

  constructor() {
    // The component provides this object itself, so changing its labels leaves other paginators
    // alone.
    const labels = inject(MatPaginatorIntl);
    const translate = inject(TranslateService);
    effect(() => {
      const page = translate.instant('global.common.page');
      labels.firstPageLabel = `${page} 1`;
      // Pages count from zero, so a last page of 2 is labelled as 3.
      labels.lastPageLabel = `${page} ${lastPage(this.source().total(), this.source().size()) + 1}`;
      // The paginator redraws its labels only when told to.
      labels.changes.next();
    });
  }
}
