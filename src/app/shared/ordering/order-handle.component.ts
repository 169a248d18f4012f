/*
 * Lets one item be moved by arrow keys or from a menu, and leaves the reordering itself to whoever
 * listens. Key presses and menu clicks both end in `move`, which emits the key and then waits for
 * the next render. Only then does it look for the item's handle, give it the focus and announce
 * the new position. The caller's `allows` function decides for both ways which keys count.
 */
import { CdkDragHandle } from '@angular/cdk/drag-drop';
import type { ElementRef } from '@angular/core';
import { afterNextRender, Component, EnvironmentInjector, inject, input, output, viewChild } from '@angular/core';
import { MatMenu, MatMenuContent, MatMenuItem } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { tell } from '@shared/feedback/tell';
import { MenuTriggerDirective } from '@shared/menu-trigger.directive';
import { LabelPipe } from '@shared/text/label.pipe';

/** Moves an item by mouse or touch, by the arrow keys, or through the menu that a press opens. */
@Component({
  selector: 'app-order-handle',
  imports: [
    CdkDragHandle,
    LabelPipe,
    MatMenu,
    MatMenuContent,
    MatMenuItem,
    MenuTriggerDirective,
    MatTooltip,
    TranslatePipe,
  ],
  template: `
    <button
      #handle
      cdkDragHandle
      class="handle"
      type="button"
      aria-keyshortcuts="ArrowUp ArrowDown"
      matTooltipTouchGestures="off"
      [matMenuTriggerFor]="menu"
      [matTooltip]="'global.common.drag_to_order' | translate"
      [attr.aria-label]="'global.common.drag_to_order' | translate | label: name()"
      (keydown)="press($event)"
    >
      <i class="fas fa-grip-vertical" aria-hidden="true"></i>
    </button>
    <mat-menu #menu>
      <ng-template matMenuContent>
        @for (step of steps; track step.key) {
          <button mat-menu-item type="button" [disabled]="!allows()(step.key)" (click)="move(step.key)">
            <i [class]="step.icon" aria-hidden="true"></i>
            {{ step.text | translate }}
          </button>
        }
      </ng-template>
    </mat-menu>
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      align-self: stretch;
    }

    .handle {
      width: var(--target);
      min-height: var(--target);
      color: var(--ink-soft);
      cursor: grab;
      outline-offset: -3px;
      touch-action: none;
    }

    i + * {
      margin-left: var(--space-2);
    }
  `,
})
export class OrderHandleComponent {
  /**
   * With the component's own injector, the callback in `move` would be dropped when a change of
   * group destroys this component. The environment injector outlives it.
   */
  private readonly injector = inject(EnvironmentInjector);
  private readonly handle = viewChild.required<ElementRef<HTMLElement>>('handle');

  readonly name = input.required<string>();
  /** Whether the arrow key could move the item. */
  readonly allows = input.required<(key: string) => boolean>();
  /** Emits the arrow key that moves the item. */
  readonly stepped = output<string>();

  /**
   * The keys are spelled as in `KeyboardEvent.key`, so a click emits the same value as the
   * keyboard does.
   */
  protected readonly steps = [
    { key: 'ArrowUp', text: 'global.common.move_up', icon: 'fas fa-arrow-up' },
    { key: 'ArrowDown', text: 'global.common.move_down', icon: 'fas fa-arrow-down' },
  ];

  protected press(event: KeyboardEvent): void {
    // Other keys, and arrows that lead nowhere, keep their default effect, such as scrolling the
    // page. ArrowLeft and ArrowRight pass too if `allows` accepts them, although the menu doesn't
    // offer them.
    if (!event.key.startsWith('Arrow') || !this.allows()(event.key)) return;
    event.preventDefault();
    this.move(event.key);
  }

  /**
   * Doesn't ask `allows` itself: `press` has done so, and the menu disables the steps that are not
   * allowed.
   */
  protected move(key: string): void {
    const former = this.handle().nativeElement;
    // Both are looked up before the item moves, because `closest` finds no ancestors outside a
    // handle that has been taken out of the document.
    const tree = former.closest('app-order-tree');
    const id = former.closest<HTMLElement>('[data-id]')?.dataset['id'];
    this.stepped.emit(key);
    afterNextRender(
      () => {
        // An item that went to another group has a new handle.
        const handle = former.isConnected ? former : tree?.querySelector<HTMLElement>(`[data-id="${id}"] .handle`);
        if (handle) this.settle(handle);
      },
      { injector: this.injector },
    );
  }

  /** An item that has moved in the DOM has lost the focus. One that others have passed keeps it, out of sight perhaps. */
  private settle(handle: HTMLElement): void {
    // The focus must not scroll by itself, so that the next line moves the page only as far as
    // needed.
    handle.focus({ preventScroll: true });
    handle.scrollIntoView({ block: 'nearest' });
    const item = handle.closest('.cdk-drag')!;
    // Only siblings count, so a child's position is the one within its group: the second of three
    // gives position 2, count 3.
    const items = [...item.parentElement!.children].filter((one) => one.matches('.cdk-drag'));
    const place = { name: this.name(), position: items.indexOf(item) + 1, count: items.length };
    void tell(this.injector, 'global.state.moved_to', place);
  }
}
