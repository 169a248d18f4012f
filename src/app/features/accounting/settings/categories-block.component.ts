/*
 * Shows the accounting categories as a tree that can be reordered, with a menu on each row to
 * hide, edit or delete it. The tree resource is the one state they share: a reordering writes the
 * new order into it at once and saves afterwards. Adding and editing go through the settings
 * dialog, while hiding and deleting send their request from here. Opening a category leads to the
 * transactions filtered by it.
 */
import { Component, inject, Injector } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { followingResource } from '@core/requests/following-resource';
import type { AccountingCategory, Id } from '@core/records';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { orderOf } from '@shared/ordering/categories';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import { SettingsBlockComponent } from './settings-block.component';
import { openSettingsDialog } from './settings-row-actions.service';

/** The category tree, which is put in order by dragging. */
@Component({
  selector: 'app-accounting-categories',
  imports: [
    AlertsComponent,
    LoadStateComponent,
    OrderTreeComponent,
    RowMenuComponent,
    SettingsBlockComponent,
    TranslatePipe,
  ],
  template: `
    <app-settings-block heading="module.accounting.categories" addText="module.accounting.add_category" (add)="add()">
      @if (!tree.hasValue()) {
        <app-load-state size="small" [of]="tree" />
      } @else if (tree.value().length) {
        <app-order-tree
          nesting="free"
          [rows]="tree.value()"
          (reordered)="reorder($event)"
          (opened)="goToTransactions($event)"
        >
          <ng-template #after let-row>
            @if (!row.active) {
              <i class="fas fa-eye-slash" role="img" [attr.aria-label]="'global.common.hidden' | translate"></i>
            }
          </ng-template>
          <ng-template #end let-row><app-row-menu [of]="row.name" [actions]="menuOf(row)" /></ng-template>
        </app-order-tree>
      } @else {
        <app-alerts type="info" mensaje="module.accounting.accounting_category_not_found" />
      }
    </app-settings-block>
  `,
})
export class CategoriesBlockComponent {
  private readonly translate = inject(TranslateService);
  private readonly api = inject(ApiAccountingService);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  /**
   * The tree is passed through a function because its field is declared further down and is still
   * undefined when this line runs.
   */
  private readonly saveOrder = orderSaver(() => this.tree);

  protected readonly tree = followingResource(['accounting'], { stream: () => this.api.getAllCategories() });

  /**
   * A category with children can be edited, but neither hidden nor deleted. With two children both
   * entries are disabled, the removal text says why, and the danger colour is dropped; with an
   * empty or missing list both can be used.
   */
  protected menuOf(category: AccountingCategory): RowAction[] {
    const disabled = !!category.children?.length;
    const visibility = category.active
      ? { text: 'global.common.hide', icon: 'fas fa-eye-slash' }
      : { text: 'global.common.show', icon: 'fas fa-eye' };
    const removal = disabled ? 'global.common.cant_remove_subcategory' : 'global.common.remove';
    return [
      {
        ...visibility,
        disabled,
        // Sends the opposite of the current state and no other field: an active category is sent
        // active as false.
        run: () => attempt(this.injector, this.api.editCategory({ active: !category.active }, category.id)),
      },
      { text: 'global.common.edit', icon: 'fas fa-pen', run: () => this.edit(category) },
      { text: removal, icon: 'fas fa-trash', danger: !disabled, disabled, run: () => this.deleteCategory(category) },
    ];
  }

  /**
   * The name travels along with the id, so the target page gets both from the query.
   */
  protected goToTransactions({ id, name }: AccountingCategory): void {
    const queryParams = { catName: name, catId: id };
    void this.globalVars.navigate('/admin/accounting/transactions/all', { queryParams });
  }

  /**
   * The missing id makes the dialog create a category. A dialog closed without a result shows no
   * message.
   */
  protected async add(): Promise<void> {
    if (await openSettingsDialog(this.injector, { type: 'categories' }))
      showSuccess(this.injector, 'module.accounting.information_saved');
  }

  /**
   * The new order is put on screen before the request, so the row does not jump back while it is
   * being saved.
   */
  protected reorder(order: Reordering<AccountingCategory>): void {
    this.tree.set(order.rows);
    // Takes the tree as an argument instead of using order.rows, because sendMove also gets the
    // categories as the server has them now and decides which tree is sent.
    const send = (tree: AccountingCategory[]) => this.api.editOrderCategories({ categories: orderOf(tree) });
    void this.saveOrder(() => sendMove(order, this.api.getAllCategories(), send));
  }

  private async edit({ id }: AccountingCategory): Promise<void> {
    if (await openSettingsDialog(this.injector, { type: 'categories', id }))
      showSuccess(this.injector, 'module.accounting.information_changed');
  }

  /**
   * Counts the category's movements, asks the user, and deletes only after a yes. Both the
   * question and the final message depend on the step before them, so the order matters.
   */
  private async deleteCategory({ id, name }: AccountingCategory): Promise<void> {
    const typeData = this.translate.instant('module.accounting.this_category');
    // With 3 movements the question carries a warning that names the 3; with 0 it has none.
    const questionOf = ({ count }: { count: number }) => {
      const warning = count ? this.translate.instant('module.accounting.category_movements', { count }) : undefined;
      return { type: 'confirm-delete-accounting', typeData, subject: name, warning } as const;
    };
    // The count is passed as a function, so it is read for this question and not taken from the
    // loaded tree.
    if (!(await confirmUntilKnown(this.injector, () => this.movementsIn(id), questionOf))) return;
    const failure = 'module.accounting.category_delete_failed';
    // The success message waits for a truthy result, so a failed deletion shows only the failure
    // text.
    if (await attempt(this.injector, this.api.deleteCategory(id), failure))
      showSuccess(this.injector, 'module.accounting.category_deleted');
  }

  /** A category whose movements cannot be counted may still be deleted. */
  private movementsIn(categoryId: Id): Promise<{ count: number }> {
    const queries = { categoryId: [categoryId] };
    // Only the count of the answer is used, so the smallest page is requested.
    const page = { size: 1, offset: 0 };
    const movements = this.apiClubsService.getFilteredData('Transactions', queries, page);
    // A failed count becomes 0, which leaves the question without its warning. The same happens
    // when the request completes without a value, since firstValueFrom then rejects.
    return firstValueFrom(movements).catch(() => ({ count: 0 }));
  }
}
