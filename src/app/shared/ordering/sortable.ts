import { CDK_DRAG_CONFIG, CdkDrag, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { Component, Directive, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormArray } from '@angular/forms';
import { OrderHandleComponent } from './order-handle.component';

export interface Move {
  from: number;
  to: number;
}

export function withMove<T>(items: readonly T[], { from, to }: Move): T[] {
  const copy = [...items];
  moveItemInArray(copy, from, to);
  return copy;
}

export function moveControl(list: FormArray, { from, to }: Move): void {
  const control = list.at(from);
  list.removeAt(from, { emitEvent: false });
  list.insert(to, control);
}

/**
 * Orders items that have content of their own, such as the panels of a form, by mouse, touch or the arrow keys. Lists
 * may be nested; an item stays in its own. For a plain list of names use `app-order-tree`.
 *
 *     <ul appSortable (moved)="items.set(withMove(items(), $event))">
 *       @for (item of items(); track item.id) {
 *         <li cdkDrag><app-drag-handle [index]="$index" [name]="item.name" />…</li>
 */
@Directive({
  selector: '[appSortable]',
  hostDirectives: [CdkDropList],
  // The preview stays in the list, so that it keeps the list's styles.
  providers: [{ provide: CDK_DRAG_CONFIG, useValue: { lockAxis: 'y', previewContainer: 'parent' } }],
})
export class SortableDirective {
  private readonly dropList = inject(CdkDropList);

  readonly moved = output<Move>();

  constructor() {
    this.dropList.dropped
      .pipe(takeUntilDestroyed())
      .subscribe(({ previousIndex, currentIndex }) => this.move({ from: previousIndex, to: currentIndex }));
  }

  allows({ from, to }: Move): boolean {
    return to !== from && to >= 0 && to < this.dropList.getSortedItems().length;
  }

  move(move: Move): void {
    if (this.allows(move)) this.moved.emit(move);
  }
}

@Component({
  selector: 'app-drag-handle',
  imports: [OrderHandleComponent],
  template: `<app-order-handle [name]="name()" [allows]="allows" (stepped)="list.move(moveBy($event))" />`,
  styles: ':host { display: flex; flex: none; }',
})
export class DragHandleComponent {
  protected readonly list = inject(SortableDirective);

  readonly index = input.required<number>();
  readonly name = input.required<string>();

  protected readonly allows = (key: string) => /^Arrow(Up|Down)$/.test(key) && this.list.allows(this.moveBy(key));

  protected moveBy(key: string): Move {
    return { from: this.index(), to: this.index() + (key === 'ArrowUp' ? -1 : 1) };
  }
}

/** Everything a sortable list needs: `imports: [Sortable]`. */
export const Sortable = [CdkDrag, DragHandleComponent, SortableDirective] as const;
