/*
 * Draws a form array as a stack of fold panels, in the same way for four levels of the price form.
 * Moving and removing change the array directly, while adding and copying are emitted, because the
 * new element has to be built by the parent. Which panels stand open is kept in the shared
 * `PriceForm`, not here. The parent also supplies the content of a panel as a template.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, output, TemplateRef } from '@angular/core';
import type { FormArray, FormGroup } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { redrawWith } from '@shared/forms/redraw-with';
import { IconButtonComponent } from '@shared/icon-button.component';
import { moveControl, Sortable } from '@shared/ordering/sortable';
import { FoldPanelComponent } from '../widgets/fold-panel.component';
import type { PriceForm } from './price-form';

/** `title` names the control that heads a panel; until it is filled, `untitled` and the panel's number do. */
const levels = {
  group: {
    title: 'title',
    fewest: 1,
    untitled: 'module.store.inscription_option',
    add: 'module.store.add_inscription_option',
  },
  option: { title: 'attribute0', fewest: 2, untitled: 'module.store.option', add: 'module.store.add_list_option' },
  price: { title: 'title', fewest: 1, untitled: 'module.store.payment_form', add: 'module.store.add_payment_option' },
  payment: { title: 'name', fewest: 1, untitled: 'module.store.payment_breakdown', add: 'module.store.add_breakdown' },
};

/** One level of the price form as a list of panels. Its template gets the element and the panel's `heading`. */
@Component({
  selector: 'app-price-panels',
  imports: [FoldPanelComponent, IconButtonComponent, MatButton, NgTemplateOutlet, Sortable, TranslatePipe],
  template: `
    @let kind = levels[level()];
    <div class="stack" appSortable (moved)="moveControl(list(), $event)">
      @for (item of items(); track item) {
        @let heading = item.controls[kind.title].value?.trim() || (kind.untitled | translate) + ' ' + ($index + 1);
        <app-fold-panel
          cdkDrag
          [heading]="heading"
          [open]="model().openPanels().includes(item)"
          (openChange)="model().setOpen(item, $event)"
        >
          <app-drag-handle [index]="$index" [name]="heading" />
          <app-icon-button
            icon="fas fa-copy"
            text="global.common.duplicate"
            [subject]="heading"
            (click)="duplicated.emit(item)"
          />
          @if ($count > kind.fewest) {
            <app-icon-button [subject]="heading" (click)="list().removeAt($index)" />
          }
          <ng-template #body>
            <ng-container [ngTemplateOutlet]="content()" [ngTemplateOutletContext]="{ $implicit: item, heading }" />
          </ng-template>
        </app-fold-panel>
      }
    </div>
    <button matButton="outlined" class="add" type="button" (click)="added.emit()">{{ kind.add | translate }}</button>
  `,
  styleUrl: '../widgets/stack.scss',
})
export class PricePanelsComponent<Item extends FormGroup> {
  readonly model = input.required<PriceForm>();
  /**
   * Picks the texts, the title control and the smallest count from `levels`. For 'option' that
   * count is 2, so panels can be removed while there are three (3 > 2), but no longer when two are
   * left.
   */
  readonly level = input.required<keyof typeof levels>();
  readonly list = input.required<FormArray<Item>>();
  /**
   * Carries no value: the parent has to put a new element into `list` before another panel
   * appears.
   */
  readonly added = output();
  readonly duplicated = output<Item>();

  /**
   * Takes a template that is a direct child, so that one belonging to a nested list of panels is
   * not mistaken for it. Without such a template, reading it throws.
   */
  protected readonly content = contentChild.required(TemplateRef, { descendants: false });
  /**
   * A template sees just the members of its class, so the module's constant and the imported
   * function are passed on as fields.
   */
  protected readonly levels = levels;
  protected readonly moveControl = moveControl;

  constructor() {
    redrawWith(this.list);
  }

  /**
   * These are the array's own controls, not copies. `track item` goes by their identity, so a
   * moved panel keeps its elements on the page.
   */
  protected items(): Item[] {
    return this.list().controls as Item[];
  }
}
