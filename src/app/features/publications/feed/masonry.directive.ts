/*
 * Positions the children of a grid element absolutely, so that cards of unequal height stack in
 * columns. One layout pass reads the grid's width, derives the columns, sets the children's width,
 * measures the resulting heights and writes the calculated places back as inline styles. The pass
 * runs again when the input changes, when the grid or a child changes size, and when children come
 * or go. The observers start after the first render and stop on destruction.
 */
import {
  afterNextRender,
  booleanAttribute,
  DestroyRef,
  Directive,
  effect,
  ElementRef,
  inject,
  input,
} from '@angular/core';

const gap = 24;
const narrowestColumn = 300;

export interface Place {
  left: number;
  top: number;
}

/** Assigns the items to the columns in turn and stacks each column without gaps. */
export function placeInColumns(heights: readonly number[], columns: number, columnWidth: number) {
  const filled = Array.from({ length: columns }, () => 0);
  const places = heights.map((height, index): Place => {
    // With heights 100, 50 and 70 in two columns, the third item returns to column 0 at top 124.
    // The columns then end at 218 and 74, and the height without the last gap is 194.
    const column = index % columns;
    const top = filled[column];
    filled[column] += height + gap;
    return { left: column * (columnWidth + gap), top };
  });
  return { places, height: Math.max(0, ...filled) - gap };
}

/** Lays out its children in as many columns as fit. Before the first layout, or when disabled, there is one column. */
@Directive({ selector: '[appMasonry]' })
export class MasonryDirective {
  private readonly grid = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly appMasonry = input(true, { transform: booleanAttribute });

  constructor() {
    const destroyRef = inject(DestroyRef);
    const switched = effect(() => {
      this.appMasonry();
      this.layOut();
    });
    afterNextRender(() => {
      // Deferred by a frame, because the layout changes the sizes that the observer is reporting.
      const sizes = new ResizeObserver(() => requestAnimationFrame(() => this.layOut()));
      const observeAll = () => this.children.forEach((child) => sizes.observe(child));
      const children = new MutationObserver(() => {
        observeAll();
        this.layOut();
      });
      children.observe(this.grid, { childList: true });
      sizes.observe(this.grid);
      observeAll();
      destroyRef.onDestroy(() => {
        switched.destroy();
        sizes.disconnect();
        children.disconnect();
      });
    });
  }

  private get children(): HTMLElement[] {
    return Array.from(this.grid.children) as HTMLElement[];
  }

  private layOut(): void {
    const { grid, children } = this;
    const width = this.appMasonry() ? grid.clientWidth : 0;
    // Each column but the last has a gap, so one gap is added before dividing: a width of 1000
    // gives 1024 / 324, hence 3 columns of about 317 pixels.
    const columns = Math.floor((width + gap) / (narrowestColumn + gap));
    // A disabled directive has width 0 and lands here. The negated comparison also catches NaN.
    // Clearing the inline styles hands the layout back to the stylesheet.
    if (!(columns > 1)) {
      for (const { style } of [grid, ...children]) style.cssText = '';
      return;
    }
    const columnWidth = (width - gap * (columns - 1)) / columns;
    // The width has to be set before the heights are read, because text wraps differently in a
    // narrower card.
    for (const { style } of children) Object.assign(style, { position: 'absolute', width: `${columnWidth}px` });
    const { places, height } = placeInColumns(
      children.map((child) => child.offsetHeight),
      columns,
      columnWidth,
    );
    children.forEach(({ style }, index) =>
      Object.assign(style, { left: `${places[index].left}px`, top: `${places[index].top}px` }),
    );
    Object.assign(grid.style, { position: 'relative', height: `${height}px` });
  }
}
