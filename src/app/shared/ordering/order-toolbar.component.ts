import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { TableButton } from '../zaldek-table/table-settings';

/** The table button that leads to a list's order view. */
export const orderButton: TableButton = {
  type: 'custom',
  class: 'btn-only-text',
  text: 'global.common.orderit',
  icon: 'fas fa-sort',
  iconEnd: true,
  broadcastKey: 'order',
};

/** The toolbar of an order view: the way back to the table, then the projected `<app-table-buttons>`. */
@Component({
  selector: 'app-order-toolbar',
  imports: [MatButton, TranslatePipe],
  template: `
    <button matButton type="button" (click)="back.emit()">
      <i class="fas fa-arrow-left" aria-hidden="true"></i>
      {{ 'global.button.return' | translate }}
    </button>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2) var(--space-4);
      margin-bottom: var(--space-3);
    }

    :host ::ng-deep > .narrow {
      display: contents;
    }
  `,
})
export class OrderToolbarComponent {
  readonly back = output();
}
