/*
 * Reads and changes a club's sponsors, their categories and the display configuration, and
 * maintains two shared copies. The configuration is part of the club record in `ClubsService`,
 * where `keepConfig` stores it after a read or an update. The category tree is held by
 * `SponsorsService` and filled by `getSponsorTable`. The methods that change sponsors or
 * categories leave that tree alone, so a caller that needs the new state has to call
 * `getSponsorTable`, not `getSponsors`.
 */
import { inject, Injectable } from '@angular/core';
import { map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { FileText, Id, Json, Sponsor, SponsorCategory, SponsorsConfig } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { SponsorsService } from '@core/services/sponsors.service';
import { addressOf, ApiClient, at, each, sendNow, query } from './rest';

export interface SponsorFields {
  name: string;
  url: string;
  /** The logo's file. Without it, the stored logo stays. */
  img?: FileText;
  /** -1 when an existing sponsor is changed. */
  category: Id | -1;
}

export interface SponsorCategoryFields {
  name: string;
  visible: boolean;
  sectionId: Id | -1 | null;
}

/** A club's sponsors by category, and how its site shows them. */
@Injectable({ providedIn: 'root' })
export class ApiSponsorsService extends ApiClient {
  private readonly imagesService = inject(ImagesService);
  private readonly sponsorsService = inject(SponsorsService);

  /** Returns the loaded club's sponsor configuration; fetches it if it is missing or `force` is set. */
  getSponsorConfig(force = false): Observable<SponsorsConfig> {
    const held = this.clubsService.getClubData()?.sponsorsConfig;
    // A held configuration is emitted at once, without a request.
    if (held && !force) return of(held);
    return this.keepConfig(this.rest.get(at`/clubs/${this.club}/sponsor/config`));
  }

  updateSponsorConfig(config: {
    visible: boolean;
    showCategory: boolean;
    type: SponsorsConfig['displayType'];
  }): Observable<SponsorsConfig> {
    // What gets stored is the platform's answer, not `config`, whose field `type` is called
    // `displayType` in the stored configuration.
    return this.keepConfig(this.rest.set(at`/clubs/${this.club}/sponsor/config`, config));
  }

  /** Also stores the tree in `SponsorsService`, whether it is the public view or not. */
  getSponsorTable(sectionId: Id = '-1', publicView = false): Promise<SponsorCategory[]> {
    // The club is noted before the request, because the current one may change before the answer
    // arrives. The caller then still gets the tree, but it does not replace the one held for the
    // new club.
    const { club } = this;
    return sendNow(
      this.rest.get<SponsorCategory[]>(at`/clubs/${club}/sponsors/table${query({ sectionId, publicView })}`).pipe(
        // An empty category may lack its list.
        map((tree) => each(tree, (category) => ({ ...category, children: category.children ?? [] }))),
        tap((tree) => {
          if (club === this.club) this.sponsorsService.setSponsors(tree);
        }),
      ),
    );
  }

  getSponsors(): Promise<SponsorCategory[]> {
    const held = this.sponsorsService.getSponsors();
    // A held tree is returned whichever section or view it was loaded for. An empty list counts as
    // held too, since an empty array is truthy.
    return held ? Promise.resolve(held) : this.getSponsorTable('-1', true);
  }

  createSponsor(sponsor: SponsorFields): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/sponsor`, sponsor);
  }

  getSponsor(id: Id): Observable<Sponsor> {
    return this.rest.get(at`/clubs/${this.club}/sponsor/${id}`);
  }

  updateSponsor(sponsor: SponsorFields, id: Id): Observable<Json> {
    // `renew` runs only after the change has succeeded, and only if a logo was sent as a data URL.
    // It gets the same kind and id that `getSponsorImage` passes to `versionOf`.
    return this.rest
      .patch<Json>(at`/clubs/${this.club}/sponsor_id/${id}`, sponsor)
      .pipe(tap(() => sponsor.img?.startsWith('data:') && this.imagesService.renew('sponsor', id)));
  }

  deleteSponsor(ids: Id | Id[]): Observable<Json> {
    return this.batches.write(ids, (batch) => this.rest.delete(at`/clubs/${this.club}/sponsor/${batch}`));
  }

  setSponsorVisible(visible: boolean, ids: Id | Id[]): Observable<Json> {
    // The id travels in the query here, whereas `deleteSponsor` puts its ids in the path.
    return this.batches.write(ids, (id) =>
      this.rest.patch(at`/clubs/${this.club}/sponsor/visibility${query({ id })}`, { visible }),
    );
  }

  getSponsorImage(id: Id): string {
    // This sends no request. The version is read at each call, so a view has to ask for the
    // address again after a logo has changed.
    return addressOf(at`/clubs/${this.club}/sponsor/image/${id}`) + this.imagesService.versionOf('sponsor', id);
  }

  getSponsorCategory(id: Id): Observable<SponsorCategory> {
    return this.rest.get(at`/clubs/${this.club}/sponsor/category/${id}`);
  }

  /** The category applies to all sections unless `section` is also set. */
  createSponsorCategory(category: SponsorCategoryFields & { section?: unknown }): Observable<Json> {
    // Null stands for all sections. With `section` set, a `sectionId` of "4" stays "4", while -1
    // becomes null; the conversion to text covers both the number and the string form.
    const sectionId = category.section && String(category.sectionId) !== '-1' ? category.sectionId : null;
    // `sectionId` has to follow the spread, or the value from `category` would win.
    return this.rest.post(at`/clubs/${this.club}/sponsor/category`, { ...category, sectionId });
  }

  updateSponsorCategory(category: SponsorCategoryFields, id: Id): Observable<Json> {
    // `sectionId` is sent as given; -1 is turned into null only on creation.
    return this.rest.patch(at`/clubs/${this.club}/sponsor/category${query({ id })}`, category);
  }

  setSponsorCategoryVisible(visible: boolean, id: Id): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/sponsor/category/visible${query({ id })}`, { visible });
  }

  deleteSponsorCategory(id: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/sponsor/category/${id}`);
  }

  /** `order` starts at 1. */
  updateCategoryOrder(order: { id: Id; order: number }[], sectionId: Id): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/sponsor/table/category${query({ sectionId })}`, order);
  }

  /** Takes the sponsors of each category in their new order; `order` starts at 0. */
  updateSponsorList(tree: { id: Id; children: { order: number; id: Id }[] }[], sectionId: Id): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/sponsor/table${query({ sectionId })}`, tree);
  }

  private keepConfig(request: Observable<SponsorsConfig>): Observable<SponsorsConfig> {
    // Read at the time of the call, so that the answer can be matched with the club it was
    // requested for.
    const { club } = this;
    return request.pipe(
      tap((sponsorsConfig) => {
        // The record is read only when the answer arrives, so changes made to it in the meantime
        // are kept. If no club or another one is loaded by then, the configuration is passed on to
        // the caller without being stored.
        const record = this.clubsService.getClubData();
        if (record?.id === club) this.clubsService.setClubData({ ...record, sponsorsConfig });
      }),
    );
  }
}
