import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, finalize, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { followRecords } from '@core/requests/record-changes';
import type { BannerRecord, Id, Json } from '@core/records';
import { BannersService } from '@core/services/banners.service';
import { ImagesService } from '@core/services/images.service';
import { ApiClient, at, sendNow, query } from './rest';

/**
 * The club's banners. The widgets that show them share one load: each waits until `getStack` reports no pending
 * request, and then asks for the visible ones.
 */
@Injectable({ providedIn: 'root' })
export class ApiBannersService extends ApiClient {
  private readonly bannersService = inject(BannersService);
  private readonly imagesService = inject(ImagesService);
  private readonly isLoading = new BehaviorSubject(false);

  constructor() {
    super();
    followRecords(['banner'], () => {
      this.bannersService.setBanners(null);
      void sendNow(this.getClubBannersVisible());
    });
  }

  getClubBanners(): Observable<BannerRecord[]> {
    return this.hold(this.rest.get(at`/clubs/${this.club}/banners`));
  }

  /** Emits whether the visible banners are loading. */
  getStack(): Observable<boolean> {
    return this.isLoading.asObservable();
  }

  getClubBannersVisible(): Observable<BannerRecord[]> {
    const held = this.bannersService.hasBannersSaved();
    if (held) return of(held);
    this.isLoading.next(true);
    // The flag is also cleared on failure, so that waiting callers send their own request.
    return this.hold(this.rest.getPublic(at`/clubs/${this.club}/banners${query({ visible: true })}`)).pipe(
      finalize(() => this.isLoading.next(false)),
    );
  }

  /** Takes the ids of all banners of the position in their new order. */
  orderBanners(position: BannerRecord['position'], order: { banners: Id[] }): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/position/${position}/bannersorder`, order);
  }

  addClubBanner(banner: Partial<BannerRecord>): Observable<BannerRecord> {
    return this.rest.post(at`/clubs/${this.club}/banners`, banner);
  }

  getClubBanner(banner: Id): Observable<BannerRecord> {
    return this.rest.get(at`/clubs/${this.club}/banners/${banner}`);
  }

  editClubBanner(banner: Id | Id[], record: Partial<BannerRecord>): Observable<BannerRecord> {
    return this.batches.write(banner, (batch) => this.rest.put(at`/clubs/${this.club}/banners/${batch}`, record));
  }

  deleteClubBanner(banner: Id | Id[]): Observable<Json> {
    return this.batches.write(banner, (batch) => this.rest.delete(at`/clubs/${this.club}/banners/${batch}`));
  }

  /** `image` is a Base64 JPEG without the data URL prefix. */
  uploadClubBannerImage(banner: Id, image: string): Observable<Json> {
    return this.rest
      .post<Json>(at`/clubs/${this.club}/banners_images`, { bannerId: banner, data: image })
      .pipe(tap(() => this.imagesService.renew('banner', banner)));
  }

  private hold(request: Observable<BannerRecord[]>): Observable<BannerRecord[]> {
    const club = this.club;
    return request.pipe(
      tap((banners) => {
        if (club === this.club) this.bannersService.setBanners(Array.isArray(banners) ? banners : []);
      }),
    );
  }
}
