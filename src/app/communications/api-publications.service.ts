/*
 * Sends the requests for a club's publications, comments and categories, and keeps the loaded
 * feeds in a shared service. Public lists go through `find`, which also evens out their records;
 * the methods that reload or extend a feed then hand the page to `keep`, which changes the feed
 * object that screens hold. Methods that write only send their request and do not touch the held
 * feeds, so a caller that needs fresh data has to reload. Language defaults are read when a method
 * is called, not when its result is subscribed to.
 */
import { inject, Injectable } from '@angular/core';
import { EMPTY, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  CommentRecord,
  Id,
  Instant,
  Json,
  PublicationCategoryChanges,
  PublicationCategoryRecord,
  PublicationChanges,
  PublicationDraft,
  PublicationRecord,
} from '@core/records';
import { CategoryService } from '@core/services/category.service';
import { PublicationsService } from '@core/services/publications.service';
import type { Feed } from '@core/services/publications.service';
import { ApiClient, at, each, sendNow, query } from './rest';

export const PUBLICATIONS_PER_PAGE = 5;

/**
 * Taken from the parameter of `query`, so a change to what it accepts shows up here as a type
 * error.
 */
type Filter = Parameters<typeof query>[0];

/** The filter for a feed's next page: publications older than `from`. */
const after = (from: Instant): Filter => (from ? { from, desc: true } : {});

/**
 * The order has to match the `video`, `album` and `images` parameters, because the tuple is spread
 * into them by position.
 */
type Media = [video?: boolean, album?: boolean, images?: boolean];

/** The filter for publications that have the given kinds of media. */
const withMedia = (video?: boolean, album?: boolean, images?: boolean): Filter => ({
  ...(video && { video: true }),
  ...(album && { album: true }),
  ...(images && { images: true }),
});

/** Which page of a feed to load: publications older than `from` that have the given kinds of media. */
type FeedPage = [from?: Instant, ...media: Media, limit?: number, languageId?: Id, languageCode?: string];

/** `active` shows or hides a comment, `informed` reports it or ends the report. */
export type CommentModeration = Partial<Pick<CommentRecord, 'active' | 'informed'>>;

/** A club's news: feeds, publications with their likes and comments, and categories. */
@Injectable({ providedIn: 'root' })
export class ApiPublicationsService extends ApiClient {
  private readonly publicationsService = inject(PublicationsService);
  /**
   * Receives the viewed category together with its slug, while `publicationsService` receives it
   * without. `setCategory` keeps the two in step.
   */
  private readonly categoryService = inject(CategoryService);

  /**
   * Read again on each use, so a change of language applies from the next call on. It is undefined
   * while no language is in use.
   */
  private get languageId(): Id | undefined {
    return this.clubsService.getLanguageInUse()?.id;
  }

  private get languageCode(): string | undefined {
    return this.clubsService.getLanguageInUse()?.language.code;
  }

  /** `type` and `id` filter the feed, for example "teamLabel" and a team id. */
  getPublications(
    type = '',
    id: Id = '-1',
    from: Instant = '',
    isSet?: boolean,
    video?: boolean,
    album?: boolean,
    images?: boolean,
    limit = PUBLICATIONS_PER_PAGE,
    languageRelation = false,
    languageId = this.languageId,
    languageCode = this.languageCode,
  ): Observable<PublicationRecord[]> {
    // `type` becomes the name of the filter: "teamLabel" with id '12' gives `teamLabel: '12'`. An
    // empty `type` adds nothing, so the default id '-1' is not sent. A `limit` of 0 becomes
    // undefined, which avoids asking for a page of zero publications.
    return this.find({
      languageId,
      languageCode,
      languageRelation,
      ...(type && { [type]: id }),
      ...after(from),
      isSet,
      limit: limit || undefined,
      ...withMedia(video, album, images),
    });
  }

  /**
   * The id '0', also the default, stands for no particular team and leaves the tag undefined. The
   * remaining arguments follow the order of `FeedPage`, so `('12', '', true)` asks for the newest
   * publications of team 12 that have a video.
   */
  getPublicationsByTeamTag(team: Id = '0', ...page: FeedPage): Observable<PublicationRecord[]> {
    return this.findTagged({ languageRelation: true }, { teamLabel: team === '0' ? undefined : team }, page);
  }

  getPublicationsByUser(user: Id = '0', ...page: FeedPage): Observable<PublicationRecord[]> {
    return this.findTagged({}, { userId: user === '0' ? undefined : user }, page);
  }

  getPublicationsByGameTag(game: Id = '0', ...page: FeedPage): Observable<PublicationRecord[]> {
    return this.findTagged({ languageRelation: true }, { gameLabel: game === '0' ? undefined : game }, page);
  }

  /**
   * Takes `languageCode` before `languageId`, the reverse of `getPublications`, and the media
   * before `from`. Check the positions when moving a call from one method to the other.
   */
  getPublicationsByCategory(
    category: Id,
    video?: boolean,
    album?: boolean,
    images?: boolean,
    from: Instant = '',
    limit = PUBLICATIONS_PER_PAGE,
    languageCode = this.languageCode,
    languageId = this.languageId,
  ): Observable<PublicationRecord[]> {
    return this.find({
      languageCode,
      languageId,
      ...after(from),
      limit: limit || undefined,
      categoryLabel: category,
      ...withMedia(video, album, images),
    });
  }

  /** Includes inactive publications. */
  getPublicationsByAdmin(
    clubId: Id,
    languageId = this.languageId,
    languageCode = this.languageCode,
  ): Observable<PublicationRecord[]> {
    // Does not use `find`: the club is the one passed in, which may differ from the current one,
    // and no limit is sent.
    const filter = query({ active: false, expand: 'user', languageCode, languageId });
    return this.rest
      .get<PublicationRecord[]>(at`/clubs/${clubId}/publications${filter}`)
      .pipe(map((found) => each(found, publicationOf)));
  }

  /** Reloads the stored feed. `resetType` switches it to the feed of the whole club. */
  getUpdatePublications(
    video?: boolean,
    album?: boolean,
    images?: boolean,
    resetType = false,
    languageRelation = true,
    limit = PUBLICATIONS_PER_PAGE,
  ): Observable<PublicationRecord[]> {
    // The feed is picked before the request and handed to `keep` with the answer. If another feed
    // has taken its place by then, the late page does not reach the new one.
    const feed = this.publicationsService.getPublications();
    // Changes the held feed at once, before any answer, so the reset stays even if the request
    // fails. The old id may remain, since it is ignored while `type` is empty.
    if (resetType) feed.type = '';
    const { type, id } = feed;
    return this.getPublications(type, id, '', undefined, video, album, images, limit, languageRelation).pipe(
      tap((page) => this.keep(feed, page)),
    );
  }

  /**
   * Appends the next page to the feed. Pinned publications come first whatever their date, so paging continues from
   * the last unpinned one.
   */
  loadMorePublications(feed: Feed, ...media: Media): Observable<PublicationRecord[]> {
    // An empty feed has no place to continue from. `EMPTY` completes without a value, so a caller
    // that uses `firstValueFrom` without a default gets a rejection here.
    if (!feed.publications.length) return EMPTY;
    // Undefined if all are pinned; the request then starts at the newest unpinned publication. For
    // a pinned one of 1 March followed by others of 9 and 8 March, paging continues from 8 March.
    const last = feed.publications.findLast(({ isSet }) => !isSet);
    // The `false` for `isSet` leaves out pinned publications, which the first page already brought
    // and which would otherwise appear twice.
    return this.getPublications(feed.type, feed.id, last?.date, false, ...media).pipe(
      tap((page) => this.keep(feed, page, feed.publications)),
    );
  }

  getUpdatePublicationsCategory(
    category: Id,
    video?: boolean,
    album?: boolean,
    images?: boolean,
    limit = PUBLICATIONS_PER_PAGE,
  ): Observable<PublicationRecord[]> {
    const feed = this.publicationsService.getPublicationsCategory();
    return this.getPublicationsByCategory(category, video, album, images, '', limit).pipe(
      tap((page) => this.keep(feed, page)),
    );
  }

  loadMorePublicationsCategory(
    category: Id,
    given?: Partial<Feed> | null,
    video?: boolean,
    album?: boolean,
    images?: boolean,
  ): Observable<PublicationRecord[]> {
    // `given` only supplies the date to continue from; the page is appended to the held category
    // feed. Unlike `loadMorePublications`, this takes the last publication even if it is pinned,
    // and an empty list emits `[]` instead of completing silently.
    const last = given?.publications?.at(-1);
    if (!last) return of([]);
    const feed = this.publicationsService.getPublicationsCategory();
    return this.getPublicationsByCategory(category, video, album, images, last.date).pipe(
      tap((page) => this.keep(feed, page, feed.publications)),
    );
  }

  getSinglePublication(
    id: Id,
    languageRelation = false,
    languageCode = this.languageCode,
    languageId: Id | null | undefined = this.languageId,
  ): Observable<PublicationRecord> {
    // Runs as soon as the method is called, so the id is set even if nobody subscribes or the
    // request fails.
    this.publicationsService.setPublicationId(id);
    const filter = query({ expand: 'user', languageCode, languageId, languageRelation });
    return this.rest
      .getWithoutTransferCache<PublicationRecord>(at`/clubs/${this.club}/publications/${id}${filter}`)
      .pipe(map(publicationOf));
  }

  /** Deletes `date` from the object passed in, because the platform sets the date of a new publication. */
  publishPublication(publication: PublicationDraft & { date?: Instant | null }): Observable<PublicationRecord> {
    delete publication.date;
    return this.rest.post(at`/new/clubs/${this.club}/publications`, publication);
  }

  /**
   * The language defaults replace only undefined. A caller that passes null keeps null in the
   * body.
   */
  editPublication(
    id: Id,
    publication: PublicationChanges,
    languageCode: string | null | undefined = this.languageCode,
    languageId: Id | null | undefined = this.languageId,
  ): Observable<PublicationRecord> {
    // The language comes last, so it overrides fields of the same name in `publication`.
    const body = { ...publication, languageId, languageCode };
    return this.rest.put(at`/clubs/${this.club}/publications/${id}`, body);
  }

  /** Imports the posts of the club's content site. */
  importPublications(
    options: Record<'emailNotification' | 'pushNotification' | 'postOnFacebook' | 'postOnTwitter', boolean>,
    clubId: Id,
  ): Observable<Json> {
    return this.rest.post(at`/clubs/${clubId}/publications/word`, options);
  }

  /** Returns whether the game still lacks a preview (`prevTime`) or a report (`postTime`). */
  getPublicationsGameAchievements(
    game: Id = '0',
    clubId: Id = this.club,
  ): Observable<{ prevTime: boolean; postTime: boolean }> {
    return this.rest.get(at`/clubs/${clubId}/publications/achievements/games/${game}`);
  }

  /** `label` is the `idLabel` of one of the publication's teams, games or categories. */
  deleteTag(label: Id, publication: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/publications/${publication}/labels/${label}`);
  }

  informOnPublication(clubId: Id, publication: Id, change: { informed: boolean }): Observable<Json> {
    return this.rest.patch(at`/clubs/${clubId}/publications/${publication}`, change);
  }

  /**
   * A single id and a list take the same path: `batches.write` calls back with the ids for a
   * request, and the same change goes out with them.
   */
  changeActiveStatus(clubId: Id, publication: Id | Id[], change: { active: boolean }): Observable<Json> {
    return this.batches.write(publication, (batch) =>
      this.rest.patch(at`/clubs/${clubId}/publications/${batch}`, change),
    );
  }

  deletePublication(id: Id | Id[]): Observable<Json> {
    return this.batches.write(id, (batch) => this.rest.delete(at`/clubs/${this.club}/publications/${batch}`));
  }

  /**
   * Sends the wanted state rather than a toggle, so the caller has to know whether the like is
   * being given or taken back.
   */
  changeLike(id: Id, liked: boolean): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/publications/${id}/likes`, { liked });
  }

  addComment(publication: Id, comment: { text: string }): Observable<CommentRecord> {
    return this.rest.post(at`/new/clubs/${this.club}/publications/${publication}/comments`, comment);
  }

  getComments(publication: Id): Observable<CommentRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/publications/${publication}/comments${query({ expand: 'user' })}`);
  }

  getCommentReport(): Observable<CommentRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/comments${query({ expand: 'user', informed: true })}`);
  }

  editComment(publication: Id, comment: Id, record: Partial<CommentRecord>): Observable<CommentRecord> {
    return this.rest.put(at`/clubs/${this.club}/publications/${publication}/comments/${comment}`, record);
  }

  deleteComment(publication: Id, comment: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/publications/${publication}/comments/${comment}`);
  }

  /** To update several comments, pass the publication ids and the comment ids in the same order. */
  activeReportComment(publication: Id | Id[], comment: Id | Id[], change: CommentModeration): Observable<Json> {
    const publications = [publication].flat();
    // Each comment is tied to its publication before the list is split, so both lists are cut at
    // the same place. A single id counts as a list of one. Publications ['7', '9'] with comments
    // ['1', '2'] give [['7', '1'], ['9', '2']].
    const pairs = [comment].flat().map((id, place) => [publications[place], id]);
    return this.batches.write(pairs, (batch) => {
      // Turns the pairs of a batch back into two parallel lists, here ['7', '9'] and ['1', '2'].
      // Within this callback `of` is the list of publication ids and hides the RxJS function of
      // that name.
      const [of, ids] = [0, 1].map((side) => batch.map((pair) => pair[side]));
      return this.rest.patch(at`/clubs/${this.club}/publications/${of}/comments/${ids}`, change);
    });
  }

  deactivateReportComment(publication: Id | Id[], comment: Id | Id[], change: { informed: boolean }): Observable<Json> {
    return this.activeReportComment(publication, comment, change);
  }

  clubCategories(
    active: 'all' | 'true' | 'false' = 'all',
    expand = false,
    languageCode = this.languageCode,
    languageId = this.languageId,
  ): Observable<PublicationCategoryRecord[]> {
    const filter = query({
      active,
      languageCode,
      languageId,
      expand: expand ? ['publicationCategory', 'publicationLabel'] : undefined,
    });
    // The texts are applied on two levels, to the listed categories and to those nested directly
    // in them.
    return this.rest.get<PublicationCategoryRecord[]>(at`/clubs/${this.club}/publications/categories${filter}`).pipe(
      map((categories) =>
        each(categories, (category) => ({
          ...withTexts(category),
          publicationCategory: each(category.publicationCategory, withTexts),
        })),
      ),
    );
  }

  searchCategory(
    { id, lastSlug }: Partial<Pick<PublicationCategoryRecord, 'id' | 'lastSlug'>>,
    active = true,
    languageCode = this.languageCode,
    languageId = this.languageId,
  ): Observable<PublicationCategoryRecord> {
    // Only one criterion is sent. If both are given, the id wins and the slug is ignored.
    const wanted = id ? { id } : { lastSlug };
    // The default `active` of true is left out of the request; only false is sent.
    return this.findCategory({ languageCode, languageId, active: active ? undefined : false, ...wanted });
  }

  searchCategorySlug(
    slug: string,
    languageCode = this.languageCode,
    languageId = this.languageId,
  ): Observable<PublicationCategoryRecord> {
    return this.findCategory({ lastSlug: slug, languageCode, languageId });
  }

  /**
   * Loads the category with this slug and stores it as the one being viewed, if it is still wanted by then. Returns null
   * if there is none.
   */
  async setCategory(slug: string, isWanted = () => true): Promise<PublicationCategoryRecord | null> {
    // Remembered before the wait, because `this.club` may name another club once the answer is
    // there.
    const club = this.club;
    const answer = await sendNow(this.searchCategorySlug(slug));
    if (club === this.club && isWanted()) {
      // An answer without an id counts as no category. Null is then stored in both services, which
      // clears the category viewed before.
      const category = answer.id ? answer : null;
      this.publicationsService.setCategory(category);
      // The slug that was asked for is stored with the category. The `&&` lets null through
      // instead of building an object that holds nothing but a slug.
      this.categoryService.setCategory(category && { ...category, slug });
    }
    // If the answer was no longer wanted, this returns what is held by now, which can be null or a
    // different category from the one requested.
    return this.publicationsService.getCategory();
  }

  createCategory(category: PublicationCategoryChanges): Observable<PublicationCategoryRecord> {
    return this.rest.post(at`/clubs/${this.club}/publications/categories`, category);
  }

  updateCategory(
    id: Id | Id[],
    category: PublicationCategoryChanges,
    languageCode = this.languageCode,
    languageId = this.languageId,
  ): Observable<Json> {
    // Built once and sent with each batch, so all the ids get the same fields. The language
    // overrides fields of the same name in `category`.
    const body = { ...category, languageCode, languageId };
    return this.batches.write(id, (batch) =>
      this.rest.put(at`/clubs/${this.club}/publications/categories/${batch}`, body),
    );
  }

  deleteCategory(id: Id | Id[]): Observable<Json> {
    return this.batches.write(id, (batch) =>
      this.rest.delete(at`/clubs/${this.club}/publications/categories/${batch}`),
    );
  }

  /** Takes all categories in the order shown. */
  orderCategories(order: { categories: { id: Id; categoryParent?: Id }[] }): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/categoriesorder`, order);
  }

  /**
   * Shared by the lists by team, user and game. The defaults in the tuple apply only to undefined,
   * so a `limit` of 0 stays 0 here and is turned into no limit further down.
   */
  private findTagged(
    relation: Filter,
    tag: Filter,
    [from = '', video, album, images, limit = PUBLICATIONS_PER_PAGE, ...language]: FeedPage,
  ): Observable<PublicationRecord[]> {
    // What remains of the tuple is the language. A caller can pass undefined for the id and still
    // choose a code.
    const [languageId = this.languageId, languageCode = this.languageCode] = language;
    return this.find({
      languageId,
      languageCode,
      ...relation,
      ...after(from),
      limit: limit || undefined,
      ...tag,
      ...withMedia(video, album, images),
    });
  }

  /** While the page starts, members also get the visitors' list that it was drawn with. `PublicationList` then reloads. */
  private find(filter: Filter): Observable<PublicationRecord[]> {
    // The filter is spread after `expand`, so a filter with its own `expand` would replace 'user'.
    return this.rest
      .getPublic<PublicationRecord[]>(at`/clubs/${this.club}/publications${query({ expand: 'user', ...filter })}`)
      .pipe(map((found) => each(found, publicationOf)));
  }

  private findCategory(filter: Filter): Observable<PublicationCategoryRecord> {
    return this.rest
      .get<PublicationCategoryRecord>(at`/clubs/${this.club}/publications/category${query(filter)}`)
      .pipe(map(withTexts));
  }

  /** Updates the feed in place, because screens keep a reference to it, then sets it again to notify them. */
  private keep(feed: Feed, page: PublicationRecord[], former: PublicationRecord[] = []): void {
    const holder = this.publicationsService;
    // An answer that is not a list leaves the former publications in place. On a reload `former`
    // is empty, so the feed becomes empty as well.
    feed.publications = Array.isArray(page) ? [...former, ...page] : former;
    // Compares the objects, not their contents. A feed that has been replaced while the request
    // ran still gets its page, but it is not set again, so it cannot push out the newer feed.
    if (holder.getPublications() === feed) holder.setPublications(feed);
    if (holder.getPublicationsCategory() === feed) holder.setPublicationsCategory(feed);
  }
}

/** Overwrites the category's texts with those of the requested language, but keeps its id. */
function withTexts<T extends { id: Id; publicationCategoryLanguage?: object | object[] }>(category: T): T {
  // Accepts a single object, a list, of which the first entry counts, or nothing. Undefined and an
  // empty list both give undefined, and the category is returned as it is.
  const texts = [category.publicationCategoryLanguage].flat()[0];
  // The id is written last to undo the one from the texts: category '5' "Noticias" with texts '77'
  // "News" becomes '5' "News".
  return texts ? { ...category, ...texts, id: category.id } : category;
}

/** What an older publication lacks is empty or off. One that the user may not read has no card. */
function publicationOf(stored: PublicationRecord): PublicationRecord {
  const { card, isPrivate } = stored;
  // Returned as it came, so without a card `isPrivate` can still be undefined. Code that reads
  // `card` has to allow for its absence.
  if (!card) return stored;
  const { images, games, teams, categories } = card;
  const lists = { images: images ?? [], games: games ?? [], teams: teams ?? [] };
  // Builds a new record and a new card, leaving the stored ones unchanged. Null and missing lists
  // both become empty arrays, so that callers can loop over them without a check.
  return {
    ...stored,
    isPrivate: !!isPrivate,
    card: { ...card, ...lists, categories: (categories ?? []).map(withTexts) },
  };
}
