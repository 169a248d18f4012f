import { CdkDrag } from '@angular/cdk/drag-drop';
import type { Point } from '@angular/cdk/drag-drop';
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  contentChild,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
} from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { OrderHandleComponent } from './order-handle.component';
import { allRows, moved, placeAtEdge, placeBy, placeOver } from './tree';
import type { Nesting, Place, TreeRow } from './tree';

export interface Reordering<Row> {
  /** The whole list in its new order. The input is left unchanged. */
  rows: Row[];
  /** The row that was moved. */
  row: Row;
  /** Where it was put. `sendMove` puts it there in the stored list, which somebody else may have changed. */
  place: Place;
}

/**
 * A list of one or two levels that is put in order by mouse, touch or the arrow keys. Ids must be unique across both
 * levels. Optional templates draw something before a row's name, after it, and at the end of its line.
 *
 *     <app-order-tree nesting="free" [rows]="rows()" (reordered)="save($event)" (opened)="edit($event)">
 *       <ng-template #before let-row>…</ng-template>
 *       <ng-template #after let-row>…</ng-template>
 *       <ng-template #end let-row>…</ng-template>
 *     </app-order-tree>
 */
@Component({
  selector: 'app-order-tree',
  imports: [CdkDrag, NgTemplateOutlet, OrderHandleComponent],
  templateUrl: './order-tree.component.html',
  styleUrl: './order-tree.component.scss',
  host: { '[class.groups]': 'nesting() === "groups"' },
})
export class OrderTreeComponent<Row extends TreeRow & { name?: string }> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly rows = input.required<readonly Row[]>();
  readonly nesting = input<Nesting>('flat');
  readonly nameOf = input((row: Row) => row.name ?? '');
  readonly reordered = output<Reordering<Row>>();
  readonly opened = output<Row>();

  protected readonly before = contentChild<TemplateRef<unknown>>('before');
  protected readonly after = contentChild<TemplateRef<unknown>>('after');
  protected readonly end = contentChild<TemplateRef<unknown>>('end');
  /** Where the dragged row would land. */
  protected readonly place = signal<Place | null>(null);

  private pointer: Point = { x: -1, y: -1 };
  private scrolling?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearInterval(this.scrolling));
  }

  /** The page follows a pointer that rests near its edge, a line at a time. */
  protected pickUp(row: Row): void {
    this.scrolling = setInterval(() => {
      this.lineAtPointer()?.scrollIntoView({ block: 'nearest', behavior: 'instant' });
      // The library learns of a new scroll position only by this event, which the browser sends a frame later.
      this.element.ownerDocument.dispatchEvent(new Event('scroll'));
      this.drag(row, this.pointer);
    }, 100);
  }

  /** `pointer` is relative to the viewport. */
  protected drag(row: Row, pointer: Point): void {
    this.pointer = pointer;
    this.place.set(this.placeAtPointer(row));
  }

  protected drop(source: CdkDrag<Row>): void {
    const place = this.place();
    clearInterval(this.scrolling);
    source.reset();
    this.place.set(null);
    if (!place) return;
    this.move(source.data, place);
    // An item that changes its group is drawn anew, so its handle has lost the focus.
    const handle = () => this.element.querySelector<HTMLElement>(`[data-id="${source.data.id}"] .handle`);
    afterNextRender(() => handle()?.focus({ preventScroll: true }), { injector: this.injector });
  }

  protected allows(row: Row): (key: string) => boolean {
    return (key) => !!placeBy(key, this.rows(), this.nesting(), row.id);
  }

  protected moveByKey(key: string, row: Row): void {
    const place = placeBy(key, this.rows(), this.nesting(), row.id);
    if (place) this.move(row, place);
  }

  private placeAtPointer({ id: dragged }: Row): Place | null {
    const line = this.lineAtPointer();
    const over = allRows(this.rows()).find(({ id }) => String(id) === line?.dataset['id']);
    if (line && over) {
      const { top, height } = line.getBoundingClientRect();
      return placeOver(this.rows(), this.nesting(), dragged, over.id, (this.pointer.y - top) / height);
    }
    const edge = this.edgeAtPointer();
    return edge && placeAtEdge(this.rows(), this.nesting(), dragged, edge);
  }

  /** People who want the first or the last place easily move past it, so a line's height around the list counts. */
  private edgeAtPointer(): 'before' | 'after' | null {
    const { x, y } = this.pointer;
    const { left, right, top, bottom } = this.element.getBoundingClientRect();
    const reach = this.element.querySelector<HTMLElement>('.line')!.offsetHeight;
    if (x < left || x > right || y < top - reach || y > bottom + reach) return null;
    const border = this.element.clientTop;
    if (y < top + border) return 'before';
    return y >= bottom - border ? 'after' : null;
  }

  /** The indentation of a child counts as part of its line, since a row dragged straight down passes through it. */
  private lineAtPointer(): HTMLElement | undefined {
    const { x, y } = this.pointer;
    const { left, right } = this.element.getBoundingClientRect();
    if (x < left || x > right) return undefined;
    return [...this.element.querySelectorAll<HTMLElement>('.line:not(.cdk-drag-dragging *)')].find((line) => {
      const { top, bottom } = line.getBoundingClientRect();
      return y >= top && y < bottom;
    });
  }

  private move(row: Row, place: Place): void {
    this.reordered.emit({ rows: moved(this.rows(), row.id, place), row, place });
  }
}
