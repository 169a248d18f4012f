/*
 * Keeps the state of the sponsors page and carries out what its tables and its order tree ask for.
 * `stored` follows the data of the server, and `tree` is the copy that is shown and can be written
 * to. Changes of visibility and order go into `tree` first and are then sent, while removals ask
 * for confirmation and do not touch `tree` themselves. A new order arrives as lines, is turned
 * back into categories, and is sent in the form that suits the kind of record moved.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import { loaded } from '@core/loaded';
import { followingResource } from '@core/requests/following-resource';
import type { Id, Sponsor, SponsorCategory } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { changed, keepUnchanged, shownRows } from '@shared/ordering/tree';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { injectSponsorTexts } from '../sponsor-texts';
import { categoryOf, lineOf } from './sponsor-line';
import type { SponsorLine } from './sponsor-line';

const allSections = '-1';

/** Holds the categories with their sponsors, and all actions on them. */
@Injectable()
export class SponsorDesk {
  private readonly apiSponsorsService = inject(ApiSponsorsService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly texts = injectSponsorTexts();
  /**
   * Given as a function because `stored` is assigned only after this field.
   */
  private readonly saveOrder = orderSaver(() => this.stored);

  readonly stored = followingResource(['sponsor'], {
    stream: () => this.apiSponsorsService.getSponsorTable(allSections),
  });
  /** Unchanged categories keep their records, so their tables keep their selection. */
  readonly tree = shownRows(() => loaded(this.stored));

  /** Shows the new state at once and takes it back if saving fails. */
  async setCategoryVisible(id: Id, visible: boolean): Promise<void> {
    const show = (visibility: boolean) =>
      this.tree.update((tree) => tree.map((category) => (category.id === id ? { ...category, visibility } : category)));
    show(visible);
    // Undoing sets the opposite value instead of putting back an earlier tree, so other changes
    // made during the request survive. This relies on callers asking for the opposite of the
    // present state.
    if (!(await attempt(this.injector, this.apiSponsorsService.setSponsorCategoryVisible(visible, id)))) show(!visible);
  }

  async removeCategory({ id, name, children }: SponsorCategory): Promise<void> {
    // A category that still has sponsors is left alone, without a question.
    if (children.length) return;
    if (!(await openConfirmDialog(this.injector, { type: 'delete-content-page', subject: name }))) return;
    if (!(await attempt(this.injector, this.apiSponsorsService.deleteSponsorCategory(id)))) return;
    showSuccess(this.injector, 'module.sponsors.category_deleted');
  }

  /** Shows the new state at once and takes it back if saving fails. */
  async setVisible(id: Id, visible: boolean): Promise<void> {
    this.show(id, visible);
    if (!(await attempt(this.injector, this.apiSponsorsService.setSponsorVisible(visible, id))))
      this.show(id, !visible);
  }

  async remove({ id, name }: Sponsor): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: this.texts.deletion, subject: name }))) return;
    if (await attempt(this.injector, this.apiSponsorsService.deleteSponsor(id)))
      showSuccess(this.injector, this.texts.deleted);
  }

  runOnSelected({ rows, key, leftOut }: SelectionAction<Sponsor>): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    // The cast holds because the table gives rules for just these three actions.
    const action = key as 'show' | 'hide' | 'remove';
    // A function, so nothing is requested before the confirmation. One request covers all the ids;
    // `show` sends true and `hide` sends false.
    const send = () =>
      action === 'remove'
        ? this.apiSponsorsService.deleteSponsor(ids)
        : this.apiSponsorsService.setSponsorVisible(action === 'show', ids);
    const question = { type: `${action}-${this.texts.rows}`, count: ids.length } as const;
    return runConfirmed(this.injector, question, send, { done: { rows: this.texts.rows, action }, leftOut });
  }

  async reorder(order: Reordering<SponsorLine>): Promise<void> {
    // Categories are rebuilt from the nested lines, so a sponsor moved to another category is
    // shown there before anything is saved.
    this.tree.set(order.rows.map(categoryOf));
    const send = (lines: SponsorLine[]) => {
      const tree = lines.map(categoryOf);
      // The moved row chooses the request. Moving a category sends only the order of the
      // categories; moving a sponsor sends the sponsors of the whole tree, as it may have left one
      // category for another.
      return order.row.category ? this.sendCategories(tree) : this.sendSponsors(tree);
    };
    await this.saveOrder(async () => {
      // The tree is requested anew when the saving runs, so `sendMove` gets the order on the
      // server beside the move, in lines like those of the order tree.
      const stored = this.apiSponsorsService.getSponsorTable(allSections).then((tree) => tree.map(lineOf));
      return sendMove(order, stored, send);
    });
  }

  /** Categories are numbered from 1. */
  private sendCategories(tree: SponsorCategory[]): Observable<unknown> {
    // Categories with the ids 8 and 3, in this order, get the numbers 1 and 2. The full records
    // are kept beside the short body because the clubs service takes them once the request has
    // answered; after a failure its list stays as it was.
    const ordered = tree.map((category, index) => ({ ...category, order: index + 1 }));
    const body = ordered.map(({ id, order }) => ({ id, order }));
    return this.apiSponsorsService
      .updateCategoryOrder(body, allSections)
      .pipe(tap(() => this.clubsService.updateSponsorsList(ordered)));
  }

  /** The sponsors of each category are numbered from 0. */
  private sendSponsors(tree: SponsorCategory[]): Observable<unknown> {
    // Sponsors 5 and 9 of a category are sent with the orders 0 and 1.
    const body = tree.map(({ id, children }) => ({
      children: children.map((child, order) => ({ order, id: child.id })),
      id,
    }));
    return this.apiSponsorsService.updateSponsorList(body, allSections);
  }

  private show(id: Id, visibility: boolean): void {
    const shown = ({ children, ...category }: SponsorCategory) => ({
      ...category,
      children: changed(children, [id], { visibility }),
    });
    // The mapping makes a new object of each category, even of one without this sponsor. The
    // former tree is passed along so that unchanged categories can keep their old records.
    this.tree.update((tree) => keepUnchanged(tree.map(shown), tree));
  }
}
