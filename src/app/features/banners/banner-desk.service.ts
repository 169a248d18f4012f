import { computed, inject, Injectable, Injector, linkedSignal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiBannersService } from '@communications/api-banners.service';
import type { BannerRecord } from '@core/records';
import { BannersService } from '@core/services/banners.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showFailure } from '@shared/feedback/attempt';
import { orderSaver } from '@shared/ordering/order-saver';
import { changed, without } from '@shared/ordering/tree';
import type { ItemImage } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
import type { BannerDialogData } from './banner-dialog.component';

export type BannerRow = BannerRecord & { image: ItemImage };

const openBannerDialog = dialogOpener<BannerDialogData, BannerRecord>(
  async () => (await import('./banner-dialog.component')).BannerDialogComponent,
  { size: 'modal-sm' },
);
const openMoveDialog = dialogOpener<{ banners: readonly BannerRecord[] }, boolean>(
  async () => (await import('./move-banner-dialog.component')).MoveBannerDialogComponent,
  { size: 'modal-sm' },
);

/** Holds the banners of the route's position and all actions on them. */
@Injectable()
export class BannerDesk {
  private readonly apiBannersService = inject(ApiBannersService);
  private readonly bannersService = inject(BannersService);
  private readonly injector = inject(Injector);
  private readonly params = toSignal(inject(ActivatedRoute).params, { requireSync: true });
  private readonly saveOrder = orderSaver(() => this.banners.reload());

  readonly position = computed(() => this.params()['position'] as BannerRecord['position']);
  readonly banners = rxResource({ params: this.position, stream: () => this.apiBannersService.getClubBanners() });
  readonly rows = linkedSignal<BannerRow[]>(() =>
    (this.banners.hasValue() ? this.banners.value() : [])
      .filter(({ position }) => position === this.position())
      .map((banner) => ({ ...banner, image: { item: 'banner', id: banner.id } })),
  );

  /** A banner is created without its picture, which a second dialog asks for. */
  async addBanner(): Promise<void> {
    const nextPosition = Math.max(0, ...this.rows().map(({ order }) => order)) + 1;
    const data = { position: this.position(), nextPosition, editImage: false, editInfo: true };
    const banner = await openBannerDialog(this.injector, data);
    if (!banner) return;
    this.reload();
    if (await openBannerDialog(this.injector, { banner, editImage: true, editInfo: false })) this.reload();
  }

  async editBanner({ id }: BannerRow): Promise<void> {
    const banner = await firstValueFrom(this.apiBannersService.getClubBanner(id)).catch(() =>
      showFailure(this.injector, 'global.state.load_failed'),
    );
    if (banner && (await openBannerDialog(this.injector, { banner, editImage: true, editInfo: true }))) this.reload();
  }

  async moveBanners(banners: readonly BannerRow[]): Promise<void> {
    if (await openMoveDialog(this.injector, { banners })) this.reload();
  }

  async remove({ id, name }: BannerRow): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-banner', subject: name }))) return;
    if (await attempt(this.injector, this.apiBannersService.deleteClubBanner(id))) this.reload();
  }

  async runOnSelected({ rows, key }: SelectionAction<BannerRow>): Promise<void> {
    if (!rows.length) return;
    if (key === 'move') await this.moveBanners(rows);
    else if (key === 'remove') await this.removeBanners(rows);
    else await this.changeVisibility(rows, key === 'show');
  }

  async reorder(rows: BannerRow[]): Promise<void> {
    const [position, banners] = [this.position(), rows.map(({ id }) => id)];
    // The platform numbers the banners anew, and the next banner must still come last.
    this.rows.set(rows.map((row, index) => ({ ...row, order: Math.max(row.order, index + 1) })));
    if (await this.saveOrder(() => this.apiBannersService.orderBanners(position, { banners }))) this.refreshSite();
  }

  private async changeVisibility(rows: readonly BannerRow[], visible: boolean): Promise<void> {
    const ids = rows.map(({ id }) => id);
    const question = { type: visible ? 'show-banners' : 'hide-banners', count: ids.length } as const;
    if (!(await runConfirmed(this.injector, question, () => this.apiBannersService.editClubBanner(ids, { visible }))))
      return;
    this.rows.update((all) => changed(all, ids, { visible }));
    this.refreshSite();
  }

  private async removeBanners(rows: readonly BannerRow[]): Promise<void> {
    const ids = rows.map(({ id }) => id);
    const remove = () => this.apiBannersService.deleteClubBanner(ids);
    if (!(await runConfirmed(this.injector, { type: 'remove-banners', count: ids.length }, remove))) return;
    this.rows.update((all) => without(all, ids));
    this.refreshSite();
  }

  /** Loading also replaces the list that the public widgets read. */
  private reload(): void {
    this.banners.reload();
  }

  private refreshSite(): void {
    this.bannersService.broadcast('refresh', '');
  }
}
