import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';
import type { ShownColumn } from '../columns';

type Side = 'left' | 'right';

/** Pinned columns stand side by side: each begins where those before it end, as long as they leave room to scroll. */
@Directive({ selector: 'table[appPinnedColumns]' })
export class PinnedColumnsDirective<Row extends object> {
  private readonly table = inject<ElementRef<HTMLTableElement>>(ElementRef).nativeElement;

  readonly appPinnedColumns = input.required<readonly ShownColumn<Row>[]>();

  constructor() {
    afterRenderEffect((onCleanup) => {
      this.appPinnedColumns();
      const sizes = new ResizeObserver(() => this.place());
      for (const cell of this.headers()) sizes.observe(cell);
      onCleanup(() => sizes.disconnect());
    });
  }

  private headers(): HTMLTableCellElement[] {
    return Array.from(this.table.tHead?.rows[0]?.cells ?? []);
  }

  private place(): void {
    const cells = this.headers();
    const selection = cells[0]?.classList.contains('select-cell') ? cells[0].offsetWidth : 0;
    const columns = cells.filter(({ className }) => !/select-cell|chevron/.test(className));
    const widths = columns.map((cell) => cell.offsetWidth);
    const room = this.table.parentElement!.clientWidth * 0.6;
    const put = (side: Side, taken: number, indexes: number[]) => {
      for (const i of indexes) {
        if (!columns[i].style[side]) continue;
        const fits = taken + widths[i] <= room;
        this.table.style.setProperty(`--${side}-${i}`, fits ? `${taken}px` : 'auto');
        if (fits) taken += widths[i];
      }
    };
    const indexes = [...columns.keys()];
    put('left', selection, indexes);
    put('right', 0, indexes.reverse());
  }
}
