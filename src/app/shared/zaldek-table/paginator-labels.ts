/*
 * Fills Material's paginator labels from the translation catalogue and again whenever the stream
 * emits, as it does on a change of language.
 */
import { inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatPaginatorIntl } from '@angular/material/paginator';
import { TranslateService } from '@ngx-translate/core';

/** Provide this for `MatPaginatorIntl` wherever a paginator is shown: Material's own labels are English. */
@Injectable()
export class PaginatorLabels extends MatPaginatorIntl {
  /**
   * Pages count from 0: page 1 of size 20 with 45 rows reads "21 – 40 / 45". An empty list reads
   * "0 – 0 / 0", as both ends are capped at the count.
   */
  override getRangeLabel = (page: number, size: number, count: number) =>
    `${Math.min(page * size + 1, count)} – ${Math.min((page + 1) * size, count)} / ${count}`;

  constructor() {
    super();
    const [show, back, next] = ['global.common.show', 'global.button.back', 'global.button.next'];
    inject(TranslateService)
      .stream([show, back, next])
      .pipe(takeUntilDestroyed())
      .subscribe((texts: Record<string, string>) => {
        this.itemsPerPageLabel = texts[show];
        this.previousPageLabel = texts[back];
        this.nextPageLabel = texts[next];
        // Paginators already on screen redraw on this event, so it has to follow the three
        // assignments.
        this.changes.next();
      });
  }
}
