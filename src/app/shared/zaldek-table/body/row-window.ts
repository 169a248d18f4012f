import { isPlatformServer } from '@angular/common';
import { afterRenderEffect, computed, ElementRef, inject, PLATFORM_ID, signal, untracked } from '@angular/core';
import type { Signal } from '@angular/core';
import { identityOf } from '../table-data-source';
import { visiblePart, watchScroller } from '../watch-scroller';
import { rowsInSight } from './rows-in-sight';

/** Shorter lists are rendered in full, so that the browser's find-in-page covers every row. */
const longList = 100;
/** About as many as a window shows. They are drawn first, so that people see them sooner. */
const firstRows = 8;
/** Rows are drawn this many pixels beyond the visible part, and redrawn after a scroll of the same distance. */
const reach = 300;

/**
 * Picks the rows of a long list that are in or near view. Rows may have any height: the height measured while a row
 * was drawn is reserved for it afterwards. Must be created by the `<tbody>` component.
 */
export class RowWindow<Row extends object> {
  private readonly body = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly heights = new Map<unknown, number>();
  private readonly usualHeight = signal(0);
  private readonly band = signal(
    { top: 0, bottom: 3 * reach },
    { equal: (a, b) => a.top === b.top && a.bottom === b.bottom },
  );

  /** The rows now in the DOM, which may lag behind those to render, and the space reserved after them. */
  private present: { rows: readonly Row[]; after: number } = { rows: [], after: 0 };

  /** The server draws all rows, and the browser must then find them all. */
  private readonly hasBegun = signal(isPlatformServer(inject(PLATFORM_ID)) || this.body.hasChildNodes());

  readonly isLong = computed(() => !this.isPrinted() && this.rows().length > longList);
  readonly sight = computed(() => {
    const rows = this.rows();
    const usual = this.usualHeight() || 48;
    if (!this.isLong()) {
      const later = this.hasBegun() || this.isPrinted() ? 0 : Math.max(rows.length - firstRows, 0);
      return { first: 0, last: rows.length - later, before: 0, after: later * usual };
    }
    const { top, bottom } = this.band();
    return rowsInSight(
      rows.map((row) => this.heights.get(identityOf(row)) ?? usual),
      top,
      bottom,
    );
  });
  readonly drawn = computed(() => this.rows().slice(this.sight().first, this.sight().last));

  constructor(
    private readonly rows: Signal<readonly Row[]>,
    private readonly scroller: Signal<HTMLElement>,
    private readonly isPrinted: Signal<boolean>,
  ) {
    watchScroller(scroller, () => this.hasBegun() && this.look());
    afterRenderEffect(() => {
      this.present = { rows: this.drawn(), after: this.sight().after };
      if (this.hasBegun()) untracked(() => this.look());
      else if (this.present.rows.length) requestAnimationFrame(() => setTimeout(() => this.hasBegun.set(true)));
    });
  }

  private look(): void {
    const { top, bottom, height } = this.body.getBoundingClientRect();
    if (!height) return;
    const seen = visiblePart(this.scroller());
    this.measure(bottom - this.present.after);
    this.band.set({
      top: Math.floor((seen.top - top) / reach) * reach - reach,
      bottom: Math.ceil((seen.bottom - top) / reach) * reach + reach,
    });
  }

  /** Measures each row up to the top of the next, so that its height includes any open panel. */
  private measure(end: number): void {
    const { rows } = this.present;
    const lines = this.body.querySelectorAll(':scope > .content-row');
    const tops = [...Array.from(lines, (line) => line.getBoundingClientRect().top), end];
    rows.forEach((row, i) => this.heights.set(identityOf(row), tops[i + 1] - tops[i]));
    if (!this.usualHeight() && rows.length) this.usualHeight.set((end - tops[0]) / rows.length);
  }
}
