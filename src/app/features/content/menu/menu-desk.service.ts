/*
 * Loads the menu of the chosen language, keeps the rows on show and sends changes to them. `items`
 * holds what was read, while `menuData` is a writable layer over it in which `statusMenu` and
 * `reorderMenu` show their result before the answer comes. Both of these send through the one
 * `saveOrder`, so that a change of status can wait for an order; deleting goes its own way after a
 * question.
 */
import { inject, Injectable, Injector, linkedSignal } from '@angular/core';
import { map, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { loaded } from '@core/loaded';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { changed, shownRows } from '@shared/ordering/tree';
import type { MenuDialogData } from './menu-dialog.component';
import { menuName, menuTree, withStatus } from './menu-item';
import type { ContentMenuRow } from './menu-item';

const openMenuDialog = dialogOpener<MenuDialogData>(
  async () => (await import('./menu-dialog.component')).MenuDialogComponent,
  { size: 'modal-sm' },
);

/** Holds the site menu of one language and all actions on it. */
@Injectable()
export class MenuDesk {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  /**
   * Passed as a function, because `items` is declared further down and is still undefined when
   * this line runs.
   */
  private readonly saveOrder = orderSaver(() => this.items);

  /**
   * Can be set to another language; a change in the signals it is computed from puts it back to
   * the club's.
   */
  readonly actualLanguage = linkedSignal(() => this.clubsService.getLanguageInUse()?.id);
  readonly items = followingResource(['page'], {
    params: () => ({ languageId: this.actualLanguage() }),
    stream: ({ params }) => this.read(params.languageId),
  });
  readonly menuData = shownRows(() => loaded(this.items));

  newMenu(): void {
    void openMenuDialog(this.injector, { languageId: this.actualLanguage() });
  }

  editMenu({ id }: ContentMenuRow): void {
    void openMenuDialog(this.injector, { menuId: String(id), languageId: this.actualLanguage() });
  }

  /** Shows the new state at once and takes it back if saving fails. */
  async statusMenu({ id }: ContentMenuRow, show: boolean): Promise<void> {
    // Read once: during the wait the user may switch languages, and the item must be read and
    // written in the one it was shown in.
    const languageId = this.actualLanguage();
    this.menuData.update((rows) => changed(rows, [id], { show, updatingStatus: true }));
    // The save carries the item's position, so it waits for any order that is still being sent.
    const isSaved = await this.saveOrder(() =>
      this.apiWordpressService
        .getAdminMenu({ id: String(id) }, languageId)
        .pipe(switchMap((item) => this.apiWordpressService.postMenu(withStatus(item, show), languageId))),
    );
    // The rows of this moment are changed, not a copy kept from before, so other changes made
    // meanwhile stay. After a failure `!show` is the former state, provided that the call was made
    // to switch it.
    this.menuData.update((rows) => changed(rows, [id], { show: isSaved ? show : !show, updatingStatus: false }));
  }

  async deleteMenu({ id, title }: ContentMenuRow): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-menu-item', subject: title }))) return;
    await attempt(this.injector, this.apiWordpressService.deleteMenu({ id: String(id) }));
  }

  async reorderMenu(order: Reordering<ContentMenuRow>): Promise<void> {
    const languageId = this.actualLanguage();
    this.menuData.set(order.rows);
    const send = (rows: ContentMenuRow[]) => this.apiWordpressService.reorderMenu(rows, languageId);
    // `sendMove` gets the user's move, a read of the stored tree and the way to send rows, the
    // last two bound to the language of the move.
    await this.saveOrder(() => sendMove(order, this.read(languageId), send));
  }

  /**
   * Serves `items` and `reorderMenu` alike, so both work with rows of the same shape.
   */
  private read(languageId?: Id): Observable<ContentMenuRow[]> {
    return this.apiWordpressService.getAdminMenu({ menu: menuName }, languageId).pipe(map(menuTree));
  }
}
