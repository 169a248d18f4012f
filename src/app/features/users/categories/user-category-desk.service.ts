/*
 * Loads the user categories as a tree and carries out what the table asks for on it: adding,
 * editing, showing, hiding, deleting and reordering. Data comes from the API through `read`, goes
 * into the `categories` resource and from there into `tree`, which `reorder` may overwrite for the
 * moment. Actions on one row and on a selection use the same API methods, with a single id or a
 * list of ids. Both ways of deleting ask for confirmation first, with a warning from `lossesWith`.
 */
import { inject, Injectable, Injector, linkedSignal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiUserCategoryService } from '@communications/api-user-category.service';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { orderOf } from '@shared/ordering/categories';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { findRow } from '@shared/ordering/tree';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { openCategoryDialog } from './open-category-dialog';
import { categoryTree } from './user-category-row';
import type { UserCategoryRow } from './user-category-row';

/** Holds the tree of categories, from which the table's rows are derived, and all actions on it. */
@Injectable()
export class UserCategoryDesk {
  private readonly apiUserCategory = inject(ApiUserCategoryService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  /**
   * Takes a function because `categories` is declared further down and is still undefined while
   * this initialiser runs.
   */
  private readonly saveOrder = orderSaver(() => this.categories);

  readonly categories = followingResource(['person-category'], { stream: () => this.read() });
  /**
   * Writable, so that `reorder` can put a new order in place, yet set anew from `categories`
   * whenever that resource changes. Without a value there, it is an empty list.
   */
  readonly tree = linkedSignal(() => (this.categories.hasValue() ? this.categories.value() : []));

  async add(): Promise<void> {
    await openCategoryDialog(this.injector);
  }

  async edit(id: Id): Promise<void> {
    await openCategoryDialog(this.injector, { id });
  }

  async setVisible(id: Id, show: boolean): Promise<void> {
    await attemptOnRows(
      this.injector,
      { rows: 'user_tags', action: show ? 'show' : 'hide' },
      1,
      this.apiUserCategory.editUserCategory({ active: show }, id),
    );
  }

  async remove(id: Id): Promise<void> {
    // The name is read before the dialog opens, and is undefined if the tree lacks the id.
    const question = { type: 'delete-categories', user: findRow(this.tree(), id)?.name } as const;
    const read = () => this.lossesWith([id]);
    if (!(await confirmUntilKnown(this.injector, read, ({ warning }) => ({ ...question, warning })))) return;
    await attemptOnRows(
      this.injector,
      { rows: 'user_tags', action: 'remove' },
      1,
      this.apiUserCategory.deleteUserCategory(id),
    );
  }

  runOnSelected(chosen: SelectionAction<UserCategoryRow>): Promise<boolean> {
    // Every key but `remove` ends in `setManyVisible`, where every key but `show` hides the rows.
    return chosen.key === 'remove' ? this.removeMany(chosen) : this.setManyVisible(chosen, chosen.key === 'show');
  }

  /** Shows the new order at once, and reloads the stored order if saving fails. */
  reorder(order: Reordering<UserCategoryRow>): void {
    this.tree.set(order.rows);
    const send = (tree: UserCategoryRow[]) => this.apiUserCategory.orderUserCategories({ categories: orderOf(tree) });
    // The stored tree is requested when the saver runs this function, not taken from `tree`, which
    // already holds the new order.
    void this.saveOrder(() => sendMove(order, this.read(), send));
  }

  private read(): Observable<UserCategoryRow[]> {
    return this.apiUserCategory.getUserCategories(false, true, true).pipe(map(categoryTree));
  }

  private setManyVisible({ rows, leftOut }: SelectionAction<UserCategoryRow>, show: boolean): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    const save = () => this.apiUserCategory.editUserCategory({ active: show }, ids);
    const type = show ? 'show-tags' : 'hide-tags';
    return runConfirmed(this.injector, { type, count: ids.length }, save, {
      done: { rows: 'user_tags', action: show ? 'show' : 'hide' },
      leftOut,
    });
  }

  private removeMany({ rows, leftOut }: SelectionAction<UserCategoryRow>): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    const remove = () => this.apiUserCategory.deleteUserCategory(ids);
    const question = { type: 'remove-tags', count: ids.length } as const;
    const read = async () => ({ ...question, ...(await this.lossesWith(ids)) });
    return runConfirmed(this.injector, read, remove, { done: { rows: 'user_tags', action: 'remove' }, leftOut });
  }

  /** Says how many users lose these categories by now or, if that cannot be read, how many had them. */
  private async lossesWith(ids: readonly Id[]): Promise<{ warning: string }> {
    // A failed read falls back to the tree in memory, so the question can still be asked.
    const tree = await firstValueFrom(this.read()).catch(() => this.tree());
    // Two categories with 3 and 4 users give 7, and an id that the tree no longer has adds 0.
    const count = ids.reduce((sum, id) => sum + (findRow(tree, id)?.numUsers ?? 0), 0);
    return { warning: count ? this.translate.instant('global.state.users_affected', { count }) : '' };
  }
}
