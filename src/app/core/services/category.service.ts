/*
 * Keeps the category being viewed in live state and builds the page's metadata from it. The
 * getters turn a missing category into "-1" or an empty text, so callers need no null check. A
 * change of club drops the category, and setMeta reads the one held at that moment, so set the
 * category first.
 */
import { inject, Injectable } from '@angular/core';
import { live } from '../live';
import type { Id, PublicationCategoryRecord } from '../records';
import { onClubChange } from './club-scope.service';
import { ClubsService } from './clubs.service';
import { EventStream } from './event-stream';
import { ImagesService } from './images.service';
import { mediaSubjects, SeoNamesService } from './seo-names.service';

/** A category in the language shown, with its URL slug. */
export type HeldCategory = Pick<PublicationCategoryRecord, 'id' | 'name' | 'description'> & { slug: string };

/** The publication category being viewed. */
@Injectable({ providedIn: 'root' })
export class CategoryService extends EventStream<Record<string, unknown>> {
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly seoNamesService = inject(SeoNamesService);

  private readonly state = live({ category: null as HeldCategory | null });

  constructor() {
    super();
    onClubChange(() => this.setCategory(null));
  }

  setCategory(category: HeldCategory | null): void {
    this.state.category = category;
  }

  getCategory(): HeldCategory | null {
    return this.state.category;
  }

  getCategoryId(): Id {
    return this.state.category?.id ?? '-1';
  }

  getCategoryName(): string {
    return this.state.category?.name ?? '';
  }

  getCategorySlug(): string {
    return this.state.category?.slug ?? '';
  }

  /**
   * A kind listed in mediaSubjects gets its texts from textsAbout, with the club's public name as
   * the last argument when the category's name is empty. Without such an entry, "category" gives
   * the bare name, and another kind gives an empty title and description.
   */
  setMeta(url: string, kind = 'category'): void {
    const name = this.getCategoryName();
    const plain = kind === 'category' ? name : '';
    const texts = mediaSubjects[kind]
      ? this.seoNamesService.textsAbout(name, mediaSubjects[kind], name || this.clubsService.getClubPublicName())
      : { title: plain, description: () => plain };
    this.seoNamesService.setMeta({ ...texts, image: this.imagesService.seoImage(), url });
  }
}
