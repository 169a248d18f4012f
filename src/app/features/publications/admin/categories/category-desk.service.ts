/*
 * Reads the club's categories in one language and carries out what the page asks for: adding,
 * editing, hiding, removing and reordering. Its users share languageId, categories and tree; a new
 * language reads the categories again, and the tree derives from them. Before hiding or removing,
 * the site's menu is read, so that the question can warn about links that would break. Reordering
 * is the one action that changes the tree here before the server has answered.
 */
import { inject, Injectable, Injector, linkedSignal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { loaded } from '@core/loaded';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { orderOf } from '@shared/ordering/categories';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { findRow, shownRows } from '@shared/ordering/tree';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { categoryRow } from './category-tree';
import type { CategoryRow } from './category-tree';

const openCategoryDialog = dialogOpener<{ id: Id } | undefined, boolean>(
  async () => (await import('./category-dialog.component')).CategoryDialogComponent,
  { size: 'modal-sm' },
);

/** Holds the categories and all actions on them. The page provides it to its table and its order view. */
@Injectable()
export class CategoryDesk {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  /**
   * Passed as a function because categories is declared further down and is not yet set when this
   * initialiser runs.
   */
  private readonly saveOrder = orderSaver(() => this.categories);

  /** The language in which the categories are listed. They are always edited in the language in use. */
  readonly languageId = linkedSignal(() => this.clubsService.getLanguageInUse()?.id);

  /**
   * The language id is the only parameter, so changing languageId reads the list again. Wrapped in
   * an object, the params stay defined even when no language is in use.
   */
  readonly categories = followingResource(['news-category'], {
    params: () => ({ id: this.languageId() }),
    stream: ({ params: { id } }) => this.read(id),
  });
  readonly tree = shownRows(() => loaded(this.categories));

  /**
   * A dialog that closes without a truthy result leaves the listed language as it is.
   */
  async add(): Promise<void> {
    if (await openCategoryDialog(this.injector)) this.showEditedLanguage();
  }

  async edit(id: Id): Promise<void> {
    if (await openCategoryDialog(this.injector, { id })) this.showEditedLanguage();
  }

  /**
   * Asks only if hiding would break a link in the menu. Showing, or hiding a category that the
   * menu does not link to, goes ahead at once.
   */
  async setVisible(id: Id, show: boolean): Promise<void> {
    const row = findRow(this.tree(), id);
    // The chain stops early when showing, so the menu is not requested for nothing.
    const warning = !show && row && (await this.menuWarning([row]));
    const question = { type: 'hide-publication-category', subject: row?.name } as const;
    if (warning && !(await openConfirmDialog(this.injector, { ...question, warning }))) return;
    await attemptOnRows(
      this.injector,
      { rows: 'categories', action: show ? 'show' : 'hide' },
      1,
      this.apiPublicationsService.updateCategory(id, { active: show }),
    );
  }

  /**
   * Unlike hiding, removing asks every time; the menu warning only adds to the question.
   */
  async remove(id: Id): Promise<void> {
    const row = findRow(this.tree(), id);
    const user = row?.name;
    const warning = await this.removalWarning(row ? [row] : []);
    if (!(await openConfirmDialog(this.injector, { type: 'delete-categories', user, warning }))) return;
    // Created after the confirmation, so a refused question never gets as far as the delete call.
    const removing = this.apiPublicationsService.deleteCategory(id);
    // A 409 from the server gets its own message, the one about subcategories.
    await attemptOnRows(this.injector, { rows: 'categories', action: 'remove' }, 1, removing, {
      409: 'global.common.cant_remove_subcategory',
    });
  }

  /**
   * Any key but remove is treated as a change of visibility, and any but show as hiding. A new
   * kind of action needs its own branch here.
   */
  runOnSelected(chosen: SelectionAction<CategoryRow>): Promise<boolean> {
    return chosen.key === 'remove' ? this.removeMany(chosen) : this.setManyVisible(chosen, chosen.key === 'show');
  }

  /** Shows the new order at once, and reloads the stored order if saving fails. */
  reorder(order: Reordering<CategoryRow>): void {
    // Held now because the saving may run later, when the list may already be in another language;
    // the read must still match the tree that was reordered.
    const languageId = this.languageId();
    this.tree.set(order.rows);
    const send = (tree: CategoryRow[]) => this.apiPublicationsService.orderCategories({ categories: orderOf(tree) });
    // sendMove gets the move together with a new read of the stored categories, rather than only
    // the rows on screen.
    void this.saveOrder(() => sendMove(order, this.read(languageId), send));
  }

  /**
   * The request takes both the lower-case code, such as 'es' for 'ES', and the id. If no club
   * language has this id, the code is left undefined.
   */
  private read(languageId?: Id): Observable<CategoryRow[]> {
    const language = this.clubsService.getClubLanguages().find(({ id }) => id === languageId);
    return this.apiPublicationsService
      .clubCategories('all', true, language?.language.code.toLowerCase(), languageId)
      .pipe(map((categories) => categories.map(categoryRow)));
  }

  /**
   * One request carries all chosen ids. The menu is read only for hiding, since showing a category
   * breaks no link.
   */
  private async setManyVisible({ rows, leftOut }: SelectionAction<CategoryRow>, show: boolean): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    const type = show ? 'show-publication-categories' : 'hide-publication-categories';
    const save = () => this.apiPublicationsService.updateCategory(ids, { active: show });
    const warning = show ? '' : await this.menuWarning(rows);
    return runConfirmed(this.injector, { type, count: ids.length, warning }, save, {
      done: { rows: 'categories', action: show ? 'show' : 'hide' },
      leftOut,
    });
  }

  private async removeMany({ rows, leftOut }: SelectionAction<CategoryRow>): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    // A function, so that making the delete request is left to runConfirmed.
    const remove = () => this.apiPublicationsService.deleteCategory(ids);
    const warning = await this.removalWarning(rows);
    const question = { type: 'remove-publication-categories', count: ids.length, warning } as const;
    return runConfirmed(this.injector, question, remove, {
      done: { rows: 'categories', action: 'remove' },
      leftOut,
    });
  }

  /**
   * Puts the menu warning on a second line below the text on what removal means. An empty warning
   * is filtered out, so 3 rows without menu links give the plural text alone, with no trailing
   * line break.
   */
  private async removalWarning(rows: readonly CategoryRow[]): Promise<string> {
    const key = rows.length > 1 ? 'module.publications.categories_leave' : 'module.publications.category_leaves';
    return [this.translate.instant(key), await this.menuWarning(rows)].filter(Boolean).join('\n');
  }

  /** The site's menu keeps its links to categories that are hidden or removed, which then lead nowhere. */
  private async menuWarning(rows: readonly CategoryRow[]): Promise<string> {
    // Read anew for each warning, in the listed language, because slugs are compared with the rows
    // of that language.
    const reading = this.apiWordpressService.getAdminMenu({ menu: 'top-menu' }, this.languageId());
    // A club without a content site has no menu.
    const items = await firstValueFrom(reading).catch(() => []);
    // Keeps the last part of each published category link: '/news/juniors' gives 'juniors'. Other
    // items give an empty array, which flatMap drops.
    const linked = items.flatMap(({ post_status, description, url }) =>
      post_status === 'publish' && description === 'publicationcategory' ? url.split('/').at(-1) : [],
    );
    // One linked row is enough for a warning. The wording follows the number of rows chosen, not
    // the number of links: 3 rows with 1 link get the plural text.
    if (!rows.some(({ slug }) => linked.includes(slug))) return '';
    const key = rows.length > 1 ? 'module.publications.menu_links_break_many' : 'module.publications.menu_links_break';
    return String(this.translate.instant(key));
  }

  /**
   * Returns the list to the language in use, the one in which the dialog edits, so the saved
   * category appears as it was just written.
   */
  private showEditedLanguage(): void {
    this.languageId.set(this.clubsService.getLanguageInUse()?.id);
  }
}
