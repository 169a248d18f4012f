import { afterRenderEffect, Directive, ElementRef, inject, input } from '@angular/core';
import type { ShownColumn } from '../columns';

type Side = 'left' | 'right';

/**
 * Pinned columns stand side by side: each begins where those before it end, as long as they leave room to scroll. Who
 * moves through the table by keyboard never gets to a field or row that lies below them or below the headers.
 */
@Directive({ selector: 'table[appPinnedColumns]' })
export class PinnedColumnsDirective<Row extends object> {
  private readonly table = inject<ElementRef<HTMLTableElement>>(ElementRef).nativeElement;

  readonly appPinnedColumns = input.required<readonly ShownColumn<Row>[]>();

  constructor() {
    afterRenderEffect((onCleanup) => {
      this.appPinnedColumns();
      const sizes = new ResizeObserver(() => this.place());
      const { parentElement, tHead } = this.table;
      for (const element of [parentElement!, tHead!, ...tHead!.rows[0].cells]) sizes.observe(element);
      onCleanup(() => sizes.disconnect());
    });
  }

  private place(): void {
    const { style, offsetWidth, parentElement, tHead } = this.table;
    const { clientWidth } = parentElement!;
    const cells = Array.from(tHead!.rows[0].cells);
    const columns = cells.filter(({ className }) => !/select-cell|chevron/.test(className));
    const widthOf = (name: string) => cells.find(({ classList }) => classList.contains(name))?.offsetWidth ?? 0;
    const put = (side: Side, taken: number, indexes: number[]) => {
      for (const i of indexes) {
        if (!columns[i].style[side]) continue;
        const end = taken + columns[i].offsetWidth;
        const fits = end <= clientWidth * 0.6;
        style.setProperty(`--${side}-${i}`, fits ? `${taken}px` : 'auto');
        if (fits) taken = end;
      }
      return taken;
    };
    const indexes = [...columns.keys()];
    const left = put('left', widthOf('select-cell'), indexes);
    const right = put('right', widthOf('chevron'), indexes.reverse());
    parentElement!.style.scrollPadding = `${tHead!.offsetHeight}px ${right}px 0 ${left}px`;
    // Only where others pass below them do pinned columns need an edge.
    style.setProperty('--edge', offsetWidth > clientWidth ? '1px' : '0');
  }
}
