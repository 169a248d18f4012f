import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';
import type { ShownColumn } from '../columns';

type Side = 'left' | 'right';

/** A pinned header cell and its distance from its side of the scroll container. */
interface Pin {
  cell: HTMLElement;
  offset: number;
}

/** Pinned columns may cover this share of the visible width, so that there is room left to scroll. */
const pinnedShare = 0.6;

/**
 * Places pinned columns side by side, keeps the sideways position while the rows change, and tells the frame around the
 * scroll container where to draw the shadows that show that more columns lie aside.
 */
@Directive({ selector: 'table[appPinnedColumns]' })
export class PinnedColumnsDirective<Row extends object> {
  private readonly table = inject<ElementRef<HTMLTableElement>>(ElementRef).nativeElement;
  private pins: Record<Side, Pin[]> = { left: [], right: [] };

  readonly appPinnedColumns = input.required<readonly ShownColumn<Row>[]>();

  constructor() {
    afterRenderEffect((onCleanup) => {
      this.appPinnedColumns();
      const { parentElement: scroller, tHead } = this.table;
      const sizes = new ResizeObserver(() => this.place());
      const onScroll = () => (this.holdWidth(), this.shade());
      for (const element of [scroller!, this.table, tHead!, ...(tHead!.rows[0]?.cells ?? [])]) sizes.observe(element);
      scroller!.addEventListener('scroll', onScroll, { passive: true });
      onCleanup(() => {
        sizes.disconnect();
        scroller!.removeEventListener('scroll', onScroll);
      });
    });
  }

  private place(): void {
    const { style, parentElement: scroller, tHead } = this.table;
    const cells = Array.from(tHead!.rows[0]?.cells ?? []);
    const columns = cells.filter((cell) => !cell.matches('.select-cell, .chevron'));
    const put = (side: Side, outermost: string, indexes: number[]) => {
      const pins = cells.filter((cell) => cell.matches(outermost)).map((cell) => ({ cell, offset: 0 }));
      let taken = pins[0]?.cell.offsetWidth ?? 0;
      for (const i of indexes.filter((i) => columns[i].style[side])) {
        const end = taken + columns[i].offsetWidth;
        const fits = end <= scroller!.clientWidth * pinnedShare;
        style.setProperty(`--${side}-${i}`, fits ? `${taken}px` : 'auto');
        if (!fits) continue;
        pins.push({ cell: columns[i], offset: taken });
        taken = end;
      }
      this.pins[side] = pins;
      return taken;
    };
    const left = put('left', '.select-cell', [...columns.keys()]);
    const right = put('right', '.chevron', [...columns.keys()].reverse());
    // Keeps whatever gets the keyboard focus clear of the headers and the pinned columns.
    scroller!.style.scrollPadding = `${tHead!.offsetHeight}px ${right}px 0 ${left}px`;
    this.shade();
  }

  /** Fewer or shorter rows would make the table narrower, and the column that was just filtered would slip away. */
  private holdWidth(): void {
    const { style, parentElement: scroller, offsetWidth } = this.table;
    const width = scroller!.scrollLeft > 0 ? `${offsetWidth}px` : '';
    if (style.getPropertyValue('--held-width') !== width) style.setProperty('--held-width', width);
  }

  private shade(): void {
    const scroller = this.table.parentElement!;
    const { scrollLeft, scrollWidth, clientWidth, offsetWidth } = scroller;
    const start = scroller.getBoundingClientRect().left;
    const left = coveredWidth(this.pins.left, (box) => box.left - start);
    const right = coveredWidth(this.pins.right, (box) => start + clientWidth - box.right);
    // The shadows are a sibling of the rows, so that scrolling never restyles the cells.
    const { classList, style } = scroller.nextElementSibling as HTMLElement;
    style.insetInline = `${left}px ${right + offsetWidth - clientWidth}px`;
    classList.toggle('more-left', scrollLeft > 0);
    classList.toggle('more-right', scrollLeft + clientWidth < scrollWidth - 1);
  }
}

/** The width covered by the pinned columns that have reached their places. */
function coveredWidth(pins: Pin[], distanceOf: (box: DOMRect) => number): number {
  const ends = pins.map(({ cell, offset }) => {
    const box = cell.getBoundingClientRect();
    return distanceOf(box) <= offset + 1 ? offset + box.width : 0;
  });
  return Math.max(0, ...ends);
}
