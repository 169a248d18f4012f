import { Component, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import type { AccountingCategory } from '@core/records';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import { parentOf } from '@shared/ordering/tree';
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
          (reordered)="reorderMenu($event.rows)"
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
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private lastOrder: Promise<unknown> = Promise.resolve();

  protected readonly tree = rxResource({ stream: () => this.api.getAllCategories() });

  protected menuOf(category: AccountingCategory): RowAction[] {
    const disabled = !!category.children?.length;
    const visibility = category.active
      ? { text: 'global.common.hide', icon: 'fas fa-eye-slash' }
      : { text: 'global.common.show', icon: 'fas fa-eye' };
    const removal = disabled ? 'global.common.cant_remove_subcategory' : 'global.common.remove';
    return [
      { ...visibility, disabled, run: () => this.setActive(category, !category.active) },
      { text: 'global.common.edit', icon: 'fas fa-pen', run: () => this.edit(category) },
      { text: removal, icon: 'fas fa-trash', danger: !disabled, disabled, run: () => this.deleteCategory(category) },
    ];
  }

  protected goToTransactions({ name }: AccountingCategory): void {
    void this.globalVars.navigate('/admin/accounting/transactions/all', { queryParams: { catName: name } });
  }

  protected async add(): Promise<void> {
    if (!(await openSettingsDialog(this.injector, { type: 'categories', categoryParents: this.topLevel() }))) return;
    this.done('module.accounting.information_saved');
  }

  /** Orders are sent one after another. The reload after the last one also undoes a move that failed. */
  protected async reorderMenu(tree: AccountingCategory[]): Promise<void> {
    this.tree.set(tree);
    const categories = tree.flatMap(({ id, children = [] }) => [
      { id },
      ...children.map((child) => ({ id: child.id, categoryParent: id })),
    ]);
    const saving = this.lastOrder.then(() => attempt(this.injector, this.api.editOrderCategories({ categories })));
    this.lastOrder = saving;
    await saving;
    if (this.lastOrder === saving) this.tree.reload();
  }

  private async edit(category: AccountingCategory): Promise<void> {
    const categoryParents = category.children?.length ? [] : this.topLevel().filter(({ id }) => id !== category.id);
    const categoryParent = parentOf(this.topLevel(), category.id)?.id ?? null;
    const info = { ...category, categoryParent, key: 'categories' as const };
    if (!(await openSettingsDialog(this.injector, { type: 'categories', info, categoryParents }))) return;
    this.done('module.accounting.information_changed');
  }

  private async setActive({ id }: AccountingCategory, active: boolean): Promise<void> {
    if (await attempt(this.injector, this.api.editCategory({ active }, id))) this.tree.reload();
  }

  private async deleteCategory({ id, name }: AccountingCategory): Promise<void> {
    const typeData = this.translate.instant('module.accounting.this_category');
    const question = { type: 'confirm-delete-accounting', typeData, subject: name } as const;
    if (!(await openConfirmDialog(this.injector, question))) return;
    const failure = 'module.accounting.category_delete_failed';
    const isRemoved = await attempt(this.injector, this.api.deleteCategory(id), failure);
    if (isRemoved) this.done('module.accounting.category_deleted');
  }

  private topLevel(): AccountingCategory[] {
    return this.tree.hasValue() ? this.tree.value() : [];
  }

  private done(message: string): void {
    showSuccess(this.injector, message);
    this.tree.reload();
  }
}
