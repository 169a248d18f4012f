/*
 * Reads the club's banners, keeps those of the position in the route and carries out the changes
 * to them. The route parameter feeds the position, the position feeds the banners resource, and
 * the rows are derived from what that has loaded. Most actions first ask the user something in a
 * dialog and stop without a request if it is dismissed. Reordering differs: it changes the rows on
 * screen first and then saves.
 */
import { computed, inject, Injectable, Injector } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiBannersService } from '@communications/api-banners.service';
import { loaded } from '@core/loaded';
import { followingResource } from '@core/requests/following-resource';
import type { BannerRecord } from '@core/records';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { shownRows } from '@shared/ordering/tree';
import type { ItemImage } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import type { BannerDialogData } from './banner-dialog.component';

/**
 * The image is not a picture but a reference made of an item kind and the banner's id, which read
 * adds for the image cell of the table.
 */
export type BannerRow = BannerRecord & { image: ItemImage };

/**
 * The import stands inside the function, so the dialog's code is fetched only when the dialog is
 * wanted.
 */
const openBannerDialog = dialogOpener<BannerDialogData, BannerRecord>(
  async () => (await import('./banner-dialog.component')).BannerDialogComponent,
  { size: 'modal-sm' },
);
const openMoveDialog = dialogOpener<{ count: number }, BannerRecord['position']>(
  async () => (await import('./move-banner-dialog.component')).MoveBannerDialogComponent,
  { size: 'modal-sm' },
);

/** Holds the banners of the route's position and all actions on them. */
@Injectable()
export class BannerDesk {
  private readonly apiBannersService = inject(ApiBannersService);
  private readonly injector = inject(Injector);
  /**
   * Route parameters emit at once on subscription, which requireSync depends on. It gives the
   * signal a value from the start, without an undefined phase.
   */
  private readonly params = toSignal(inject(ActivatedRoute).params, { requireSync: true });
  /**
   * The resource is passed as a function because fields are initialised in order, and banners is
   * still undefined at this point.
   */
  private readonly saveOrder = orderSaver(() => this.banners);

  /**
   * The cast does not check anything. It relies on the route's isPosition guard, which admits only
   * left, right and top.
   */
  readonly position = computed(() => this.params()['position'] as BannerRecord['position']);
  readonly banners = followingResource(['banner'], {
    params: this.position,
    stream: ({ params }) => this.read(params),
  });
  readonly rows = shownRows(() => loaded(this.banners));

  /** A banner is created without its picture, which a second dialog asks for. */
  async addBanner(): Promise<void> {
    // One more than the highest order: orders 3 and 7 give 8. The leading 0 covers an empty list,
    // where Math.max would otherwise return -Infinity; the first banner gets 1.
    const nextPosition = Math.max(0, ...this.rows().map(({ order }) => order)) + 1;
    const position = this.position();
    const data = { position, nextPosition, editImage: false, editInfo: true };
    const banner = await openBannerDialog(this.injector, data);
    if (banner) void openBannerDialog(this.injector, { id: banner.id, position, editImage: true, editInfo: false });
  }

  editBanner({ id }: BannerRow): void {
    void openBannerDialog(this.injector, { id, position: this.position(), editImage: true, editInfo: true });
  }

  /**
   * Resolves to false when the dialog closes without a position, and otherwise to the result of
   * the attempt. The row menu uses it too, with a list of one.
   */
  async moveBanners(banners: readonly BannerRow[]): Promise<boolean> {
    const position = await openMoveDialog(this.injector, { count: banners.length });
    if (!position) return false;
    const ids = banners.map(({ id }) => id);
    // The platform moves none of them if somebody has deleted one.
    const errorKeys = ids.length > 1 ? { 404: 'global.state.list_changed' } : undefined;
    const move = this.apiBannersService.editClubBanner(ids, { position });
    return attemptOnRows(this.injector, { rows: 'banners', action: 'move' }, ids.length, move, errorKeys);
  }

  async remove({ id, name }: BannerRow): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-banner', subject: name }))) return;
    await attemptOnRows(
      this.injector,
      { rows: 'banners', action: 'remove' },
      1,
      this.apiBannersService.deleteClubBanner(id),
    );
  }

  /**
   * The keys show and hide both end up in changeVisibility, which treats whatever is not show as
   * hide. A new action therefore needs its own branch here.
   */
  runOnSelected(chosen: SelectionAction<BannerRow>): Promise<boolean> {
    if (chosen.key === 'move') return this.moveBanners(chosen.rows);
    return chosen.key === 'remove' ? this.removeBanners(chosen.rows) : this.changeVisibility(chosen);
  }

  async reorder(order: Reordering<BannerRow>): Promise<void> {
    // Read once, so that the new order is saved for this position even if the route changes
    // meanwhile. The order numbers set below never shrink: 5, 2 and 9 stay as they are, so
    // addBanner continues with 10, while 0, 0 and 0 become 1, 2 and 3.
    const position = this.position();
    // The platform numbers the banners anew, and the next banner must still come last.
    this.rows.set(order.rows.map((row, index) => ({ ...row, order: Math.max(row.order, index + 1) })));
    // Only the ids are sent; their sequence in the list expresses the order.
    const send = (rows: BannerRow[]) =>
      this.apiBannersService.orderBanners(position, { banners: rows.map(({ id }) => id) });
    await this.saveOrder(() => sendMove(order, this.read(position), send));
  }

  /**
   * The request returns the banners of all positions, so the filter is applied here. Both the
   * resource and reorder read through this method and thus get rows of the same shape.
   */
  private read(position: BannerRecord['position']): Observable<BannerRow[]> {
    return this.apiBannersService.getClubBanners().pipe(
      map((banners) => banners.filter((banner) => banner.position === position)),
      map((banners) => banners.map((banner) => ({ ...banner, image: { item: 'banner', id: banner.id } }))),
    );
  }

  private changeVisibility({ rows, key, leftOut }: SelectionAction<BannerRow>): Promise<boolean> {
    const visible = key === 'show';
    const ids = rows.map(({ id }) => id);
    const question = { type: visible ? 'show-banners' : 'hide-banners', count: ids.length } as const;
    return runConfirmed(this.injector, question, () => this.apiBannersService.editClubBanner(ids, { visible }), {
      done: { rows: 'banners', action: visible ? 'show' : 'hide' },
      leftOut,
    });
  }

  private removeBanners(rows: readonly BannerRow[]): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    const remove = () => this.apiBannersService.deleteClubBanner(ids);
    return runConfirmed(this.injector, { type: 'remove-banners', count: ids.length }, remove, {
      done: { rows: 'banners', action: 'remove' },
    });
  }
}
