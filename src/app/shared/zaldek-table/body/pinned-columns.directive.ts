import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';
import { returningAttribute } from '@core/scroll-position';
import type { ShownColumn } from '../columns';

type Side = 'left' | 'right';

/** A pinned header cell and its distance from its side of the scroll container. */
interface Pin {
  cell: HTMLElement;
  offset: number;
}

/** Pinned columns may cover this share of the visible width, so that there is room left to scroll. */
const pinnedShare = 0.6;

/** Each padding may give up this many pixels for a column that would be cut at the edge. */
const mostSqueezed = 4;

/**
 * Places pinned columns side by side, keeps the sideways position while the rows change, and tells the frame around the
 * scroll container where to draw the shadows that show that more columns lie aside.
 */
@Directive({ selector: 'table[appPinnedColumns]' })
export class PinnedColumnsDirective<Row extends object> {
  private readonly table = inject<ElementRef<HTMLTableElement>>(ElementRef).nativeElement;
  private pins: Record<Side, Pin[]> = { left: [], right: [] };
  /** The widths as `showWholeColumns` has left them. */
  private fitted = '';
  private scrollbar = 0;

  readonly appPinnedColumns = input.required<readonly ShownColumn<Row>[]>();

  constructor() {
    afterRenderEffect((onCleanup) => {
      this.appPinnedColumns();
      const { parentElement: scroller, tHead } = this.table;
      const sizes = new ResizeObserver(() => this.place());
      const onScroll = () => (this.holdWidth(), this.shade());
      for (const element of [scroller!, this.table, tHead!, ...(tHead!.rows[0]?.cells ?? [])]) sizes.observe(element);
      const onKey = ({ target }: Event) => this.reveal(target as HTMLElement);
      scroller!.addEventListener('scroll', onScroll, { passive: true });
      scroller!.addEventListener('keyup', onKey);
      onCleanup(() => {
        sizes.disconnect();
        scroller!.removeEventListener('scroll', onScroll);
        scroller!.removeEventListener('keyup', onKey);
      });
    });
  }

  private place(): void {
    const { style, parentElement: scroller, tHead } = this.table;
    const cells = Array.from(tHead!.rows[0]?.cells ?? []);
    this.showWholeColumns(cells);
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

  /** Chromium thinks that a control below a pinned column is in sight, and Safari scrolls no table sideways. */
  private reveal(focused: HTMLElement): void {
    const { parentElement, tHead } = this.table;
    const scroller = parentElement!;
    const column = tHead!.rows[0]?.cells[focused.closest<HTMLTableCellElement>('td, th')?.cellIndex ?? -1];
    if (!column || [...this.pins.left, ...this.pins.right].some(({ cell }) => cell === column)) return;
    const [room, place] = [scroller, focused].map((element) => element.getBoundingClientRect());
    const { scrollPaddingLeft, scrollPaddingRight } = scroller.style;
    const before = room.left + parseFloat(scrollPaddingLeft) - place.left;
    const after = place.right - room.right + parseFloat(scrollPaddingRight);
    if (before > 0) scroller.scrollLeft -= before;
    else if (after > 0) scroller.scrollLeft += after;
  }

  /**
   * A column that would be cut at the edge gets the little that it lacks from all paddings, or else leaves its room to
   * the columns before it. Rows further down or aside must not move while they are read.
   */
  private showWholeColumns(cells: HTMLElement[]): void {
    const scroller = this.table.parentElement!;
    const { scrollLeft, scrollTop, ownerDocument } = scroller;
    const widths = () => [scroller.offsetWidth, ...cells.map((cell) => cell.offsetWidth)].join();
    // A list that returns to its position needs the widths that it had there.
    const isReturning = ownerDocument.documentElement.hasAttribute(returningAttribute);
    if (((scrollLeft > 0 || scrollTop > 0) && !isReturning) || this.fitted === widths()) return;
    // The pinned columns lie in their own places only there.
    scroller.scrollLeft = 0;
    this.fitColumns(cells, scroller);
    scroller.scrollLeft = scrollLeft;
    this.fitted = widths();
  }

  private fitColumns(cells: HTMLElement[], scroller: HTMLElement): void {
    const { style } = this.table;
    style.removeProperty('--squeeze');
    for (const cell of cells) cell.style.minWidth = '';

    // Other widths make other heights, which may take the scrollbar away again. Its room stays reserved, or this would never end.
    this.scrollbar = Math.max(this.scrollbar, scroller.offsetWidth - scroller.clientWidth);
    const isPinned = (cell: HTMLElement) => cell.matches('.chevron, .pinned-end');
    const pinnedWidth = cells.filter(isPinned).reduce((sum, { offsetWidth }) => sum + offsetWidth, 0);
    // Positions and widths are rounded, so that their sum may be a pixel too much.
    const edge = scroller.offsetWidth - this.scrollbar - pinnedWidth + 1;
    const others = cells.filter((cell) => !isPinned(cell));
    const cut = others.findIndex(({ offsetLeft, offsetWidth }) => offsetLeft + offsetWidth > edge);
    if (cut < 0 || others[cut].offsetLeft >= edge) return;
    const last = others[cut];
    const padded = others.slice(0, cut + 1).filter((cell) => !cell.matches('.select-cell, .role-menu, .role-icon'));
    const lacking = () => last.offsetLeft + last.offsetWidth - edge;
    // Columns that keep a width of their own give nothing, so the others are asked again.
    for (let squeeze = 0; lacking() > 0;) {
      squeeze += lacking() / padded.length / 2;
      if (squeeze > mostSqueezed) break;
      style.setProperty('--squeeze', `${squeeze}px`);
    }
    if (lacking() <= 0) return;
    style.removeProperty('--squeeze');
    const texts = others.slice(0, cut).filter((cell) => cell.matches('.wraps'));
    const widths = texts.map((text) => text.offsetWidth + (edge - last.offsetLeft) / texts.length);
    for (const [i, text] of texts.entries()) text.style.minWidth = `${widths[i]}px`;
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
