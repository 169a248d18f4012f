/*
 * Lists the medical services, lets people move them into another order, and opens the dialogs that
 * add, edit or delete one. The resource `healthcares` is the shared state: the template draws it,
 * and `reorder` writes to it before the new order is sent. Adding, editing and deleting do not
 * touch it here. It is tied to the same `injury` key as the form in the dialog.
 */
import { Component, inject, Injector } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import { followingResource } from '@core/requests/following-resource';
import type { HealthcareRecord } from '@core/records';
import { openDialog } from '@shared/dialogs/open-dialog';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { TableButtonsComponent } from '@shared/zaldek-table/header/table-buttons.component';
import type { TableButton } from '@shared/zaldek-table/table-settings';
import { watchNarrow } from '@shared/zaldek-table/watch-narrow';
import { InjuriesHealthcareCreateDialogComponent } from './healthcare-dialog.component';

/** The medical services that injuries and treatments refer to, in the club's own order. */
@Component({
  selector: 'app-injuries-config',
  imports: [LoadStateComponent, OrderTreeComponent, RowMenuComponent, TableButtonsComponent, TranslatePipe],
  template: `
    <header>
      <h2>{{ 'module.injuries.list-healthcares' | translate }}</h2>
      <app-table-buttons [settings]="{ buttonsDesktop }" [narrow]="isNarrow()" (pressed)="edit()" />
    </header>
    @if (!healthcares.hasValue()) {
      <app-load-state [of]="healthcares" />
    } @else if (healthcares.value().length) {
      <app-order-tree
        [rows]="healthcares.value()"
        [nameOf]="nameOf"
        (reordered)="reorder($event)"
        (opened)="edit($event)"
      >
        <ng-template #end let-entry><app-row-menu [of]="nameOf(entry)" [actions]="actionsOf(entry)" /></ng-template>
      </app-order-tree>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin-block: var(--space-3);
    }

    h2 {
      font-size: var(--text-l);
    }
  `,
})
export default class InjuriesConfigComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  protected readonly isNarrow = watchNarrow();
  /**
   * The template answers a press with `edit()` and ignores which button it was, so a second button
   * here would also open the dialog for a new service.
   */
  protected readonly buttonsDesktop: TableButton[] = [
    { type: 'primary', icon: 'fas fa-plus', text: 'module.injuries.add-healthcare', broadcastKey: 'add' },
  ];
  protected readonly healthcares = followingResource(['injury'], { stream: () => this.api.getHealthcares() });
  /**
   * An arrow function, because the template passes it to the tree as a value and it would lose
   * `this` as a method. The title goes through the translation, so one that is a translation key
   * appears as its text.
   */
  protected readonly nameOf = ({ title }: HealthcareRecord): string => this.translate.instant(title);
  private readonly saveOrder = orderSaver(() => this.healthcares);

  /**
   * Called for each row, so that both actions hold the entry of their own row.
   */
  protected actionsOf(entry: HealthcareRecord) {
    return [
      { text: 'global.common.edit', icon: 'fas fa-pen', run: () => this.edit(entry) },
      { text: 'global.common.remove', icon: 'fas fa-trash', danger: true, run: () => this.remove(entry) },
    ];
  }

  protected reorder(order: Reordering<HealthcareRecord>): void {
    // Shows the new order at once, without waiting for the request.
    this.healthcares.set(order.rows);
    // Sends the ids of the complete list, whose sequence is the order: rows with the ids 3, 1 and
    // 2 become [3, 1, 2]. The rows are a parameter, so `sendMove` can pass others than those on
    // screen.
    const send = (rows: HealthcareRecord[]) => this.api.orderHealthcares(rows.map(({ id }) => id));
    // `sendMove` also gets a new request for the list, besides the move itself. Nothing waits for
    // the promise, which `void` makes explicit.
    void this.saveOrder(() => sendMove(order, this.api.getHealthcares(), send));
  }

  /**
   * Only the id is handed over, and the dialog reads the texts itself, so it does not depend on
   * how old this list is. Without an entry there is no data, which the dialog takes as a new
   * service.
   */
  protected async edit(entry?: HealthcareRecord): Promise<void> {
    const data = entry && { id: entry.id };
    await openDialog(this.injector, InjuriesHealthcareCreateDialogComponent, data, { size: 'modal-sm' });
  }

  /**
   * Asks first, with the name as it is shown in the list and a translated warning. The word for
   * removing is passed along as `validationValue`, in the language in use.
   */
  private async remove(entry: HealthcareRecord): Promise<void> {
    const validationValue = this.translate.instant('global.common.remove');
    // A dialog that ends without agreement gives a falsy result, and the method returns before any
    // request is made.
    if (
      !(await openConfirmDialog(this.injector, {
        type: 'delete-healthcare',
        subject: this.nameOf(entry),
        warning: this.translate.instant('module.injuries.healthcare_users'),
        validationValue,
      }))
    )
      return;
    // The row is not taken out of `healthcares` here, so a deletion that fails leaves nothing to
    // restore.
    await attempt(this.injector, this.api.deleteHealthcare(entry.id));
  }
}
