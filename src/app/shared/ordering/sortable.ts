import { CDK_DRAG_CONFIG, CdkDrag, CdkDragHandle, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { afterNextRender, Component, Directive, inject, Injector, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormArray } from '@angular/forms';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';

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

  move({ from, to }: Move): void {
    if (to !== from && to >= 0 && to < this.dropList.getSortedItems().length) this.moved.emit({ from, to });
  }
}

@Component({
  selector: 'app-drag-handle',
  imports: [CdkDragHandle, MatTooltip, TranslatePipe],
  template: `
    <button
      #handle
      cdkDragHandle
      type="button"
      aria-keyshortcuts="ArrowUp ArrowDown"
      matTooltipTouchGestures="off"
      [matTooltip]="'global.common.drag_to_order' | translate"
      [attr.aria-label]="('global.common.drag_to_order' | translate) + ': ' + name()"
      (keydown.arrowUp)="step($event, -1, handle)"
      (keydown.arrowDown)="step($event, 1, handle)"
    >
      <i class="fas fa-grip-vertical" aria-hidden="true"></i>
    </button>
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
    }

    button {
      width: var(--target);
      min-height: var(--target);
      padding: 0;
      border: 0;
      background: none;
      color: var(--ink-soft);
      cursor: grab;
      outline-offset: -3px;
      touch-action: none;
    }
  `,
})
export class DragHandleComponent {
  private readonly list = inject(SortableDirective);
  private readonly injector = inject(Injector);

  readonly index = input.required<number>();
  readonly name = input.required<string>();

  protected step(event: Event, by: number, handle: HTMLElement): void {
    event.preventDefault();
    this.list.move({ from: this.index(), to: this.index() + by });
    // An item that has moved in the DOM has lost the focus.
    afterNextRender(() => handle.focus(), { injector: this.injector });
  }
}

/** Everything a sortable list needs: `imports: [Sortable]`. */
export const Sortable = [CdkDrag, DragHandleComponent, SortableDirective] as const;
