import {
  afterNextRender,
  afterRenderEffect,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  signal,
  untracked,
} from '@angular/core';
import type { Signal } from '@angular/core';
import { rowsInSight } from './rows-in-sight';

/** Shorter lists are drawn whole, so that the browser finds everything in them. */
const longList = 100;
/** How far beyond what is seen rows are drawn, and how far one scrolls until others are, in pixels. */
const reach = 400;

/**
 * Of a long list, the rows in sight and those near them. Rows may have any height: what a row took while it was drawn
 * is kept free for it afterwards. Belongs to the `<tbody>` that creates it.
 */
export class RowWindow<Row extends object> {
  private readonly body = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly heights = new WeakMap<Row, number>();
  private readonly usualHeight = signal(0);
  private readonly band = signal(
    { top: 0, bottom: 3 * reach },
    { equal: (a, b) => a.top === b.top && a.bottom === b.bottom },
  );

  readonly isLong = computed(() => this.rows().length > longList);
  readonly sight = computed(() => {
    const rows = this.rows();
    if (!this.isLong()) return { first: 0, last: rows.length, before: 0, after: 0 };
    const { top, bottom } = this.band();
    const usual = this.usualHeight() || 48;
    return rowsInSight(
      rows.map((row) => this.heights.get(row) ?? usual),
      top,
      bottom,
    );
  });
  readonly drawn = computed(() => this.rows().slice(this.sight().first, this.sight().last));

  constructor(
    private readonly rows: Signal<readonly Row[]>,
    private readonly scroller: Signal<HTMLElement>,
  ) {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const look = () => this.look();
      const sizes = new ResizeObserver(look);
      const scroller = this.scroller();
      scroller.addEventListener('scroll', look, { passive: true });
      sizes.observe(scroller);
      destroyRef.onDestroy(() => {
        scroller.removeEventListener('scroll', look);
        sizes.disconnect();
      });
    });
    // Until rows have been drawn, nobody knows how high they are.
    afterRenderEffect(() => {
      if (this.isLong() && !this.usualHeight()) untracked(() => this.measure());
    });
  }

  private look(): void {
    if (!this.isLong()) return;
    this.measure();
    const seen = this.scroller().getBoundingClientRect();
    const start = this.body.getBoundingClientRect().top;
    this.band.set({
      top: Math.floor((seen.top - start) / reach) * reach - reach,
      bottom: Math.ceil((seen.bottom - start) / reach) * reach + reach,
    });
  }

  /** Each row reaches to the next one, with the panel that may be open below it. */
  private measure(): void {
    const marks = this.body.querySelectorAll(':scope > .content-row, :scope > .rows-after');
    const tops = Array.from(marks, (mark) => mark.getBoundingClientRect().top);
    const drawn = this.drawn();
    if (tops.length !== drawn.length + 1) return;
    drawn.forEach((row, i) => this.heights.set(row, tops[i + 1] - tops[i]));
    if (!this.usualHeight()) this.usualHeight.set((tops[drawn.length] - tops[0]) / drawn.length);
  }
}
