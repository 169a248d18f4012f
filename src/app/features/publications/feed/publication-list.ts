import { afterNextRender, ApplicationRef, computed, DestroyRef, inject, Injector, signal } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { ApiPublicationsService, PUBLICATIONS_PER_PAGE } from '@communications/api-publications.service';
import { live } from '@core/live';
import { followRecords } from '@core/requests/record-changes';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { PageVisits } from '@core/services/page-visits.service';
import { PublicationsService } from '@core/services/publications.service';
import type { Feed } from '@core/services/publications.service';
import type { PublicationRecord } from '../publication';

export type MediaKind = 'photos' | 'videos' | 'album';

export interface ListScope {
  /** Filters by tag or author. If unset, the list has all of the club's publications. */
  type?: 'teamLabel' | 'gameLabel' | 'userId' | 'categoryLabel';
  id?: Id;
  media?: MediaKind;
}

/**
 * The publications that a screen lists, loaded page by page. The holder keeps the same list, so changes made elsewhere
 * show here. Create it in an injection context.
 */
export class PublicationList {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly publicationsService = inject(PublicationsService);
  private readonly pageVisits = inject(PageVisits);
  private readonly app = inject(ApplicationRef);
  private readonly destroyRef = inject(DestroyRef);
  /** Survives in the browser's history, so that a step back finds the list as long as it was. */
  private readonly lengths = this.pageVisits.current.listLengths;
  private readonly isMember = inject(AuthService).isLoggedIn();
  private readonly injector = inject(Injector);
  /** The page starts with what the server has drawn, and the rest of the list follows. */
  private isFirstPart = false;
  private readonly feed = live<Feed>({ publications: [], type: '', id: '-1' });
  private readonly state = signal<'loading' | 'loaded' | 'failed'>('loading');
  private scope: ListScope = {};
  private request?: Subscription;
  private needsFirstPage = false;

  readonly publications = computed(() => this.feed.publications);
  readonly isLoading = computed(() => this.state() === 'loading');
  readonly hasFailed = computed(() => this.state() === 'failed');
  readonly isLoadingMore = signal(false);
  /** How many responses have come. */
  readonly responses = signal(0);
  /** True once a page comes back empty. */
  readonly isComplete = signal(false);

  constructor() {
    // A new date or other tags may have moved a publication, or taken it out of this list.
    followRecords(['publication'], () => this.reload());
    this.destroyRef.onDestroy(() => this.request?.unsubscribe());
  }

  open(scope: ListScope = {}): void {
    this.scope = scope;
    this.isFirstPart = this.pageVisits.isStarting;
    Object.assign(this.feed, { publications: [], type: scope.type ?? '', id: scope.id ?? '-1' });
    this.state.set('loading');
    this.isLoadingMore.set(false);
    this.reload();
    afterNextRender(() => void this.completeFirstPart(scope), { injector: this.injector });
  }

  private async completeFirstPart(scope: ListScope): Promise<void> {
    // Only what the server has drawn is there so soon. It was drawn for a visitor, and members may see more.
    const seesMore = this.isMember && !this.isLoading();
    if (!seesMore && !this.isFirstPart) return;
    await this.app.whenStable();
    if (this.destroyRef.destroyed || this.scope !== scope) return;
    const isShorter = this.isFirstPart && this.feed.publications.length < this.formerLength;
    this.isFirstPart = false;
    if (seesMore || isShorter) this.reload();
  }

  /** Reloads the list in its length. The current items stay visible until the response arrives. */
  reload(): void {
    this.hold();
    this.needsFirstPage = true;
    this.ask(this.firstPage(), () => {
      this.needsFirstPage = false;
      this.isComplete.set(false);
      if (this.isLoadingMore()) this.askForMore();
    });
  }

  /** While the list is being read again, its next page waits for that. */
  loadMore(): void {
    if (this.isLoadingMore() || this.isComplete() || !this.feed.publications.length) return;
    this.isLoadingMore.set(true);
    if (this.request?.closed !== false) this.askForMore();
  }

  private askForMore(): void {
    this.ask(this.nextPage(), (page) => {
      this.isComplete.set(!page.length);
      this.isLoadingMore.set(false);
    });
  }

  /** Asks again for the page that failed. */
  retry(): void {
    this.state.set(this.feed.publications.length ? 'loaded' : 'loading');
    if (this.needsFirstPage) this.reload();
    else this.loadMore();
  }

  private hold(): void {
    if (this.isOfCategory) this.publicationsService.setPublicationsCategory(this.feed);
    else this.publicationsService.setPublications(this.feed);
  }

  private get formerLength(): number {
    return this.lengths.get(this.lengthKey) ?? 0;
  }

  private get lengthKey(): string {
    return JSON.stringify(this.scope);
  }

  private get isOfCategory(): boolean {
    return this.scope.type === 'categoryLabel';
  }

  private get mediaFlags(): [video: boolean, album: boolean, images: boolean] {
    const { media } = this.scope;
    return [media === 'videos', media === 'album', media === 'photos'];
  }

  private firstPage(): Observable<PublicationRecord[]> {
    const api = this.apiPublicationsService;
    const limit = this.isFirstPart ? PUBLICATIONS_PER_PAGE : Math.max(this.formerLength, PUBLICATIONS_PER_PAGE);
    return this.isOfCategory
      ? api.getUpdatePublicationsCategory(this.feed.id, ...this.mediaFlags, limit)
      : api.getUpdatePublications(...this.mediaFlags, false, this.scope.type !== 'userId', limit);
  }

  private nextPage(): Observable<PublicationRecord[]> {
    const api = this.apiPublicationsService;
    return this.isOfCategory
      ? api.loadMorePublicationsCategory(this.feed.id, this.feed, ...this.mediaFlags)
      : api.loadMorePublications(this.feed, ...this.mediaFlags);
  }

  /** Cancels any pending request, so that only the latest response is used. */
  private ask(page: Observable<PublicationRecord[]>, onAnswer: (page: PublicationRecord[]) => void): void {
    this.request?.unsubscribe();
    this.request = page.subscribe({
      next: (publications) => {
        this.state.set('loaded');
        this.responses.update((count) => count + 1);
        const { length } = this.feed.publications;
        this.lengths.set(this.lengthKey, this.isFirstPart ? Math.max(length, this.formerLength) : length);
        onAnswer(publications);
      },
      error: () => {
        this.state.set('failed');
        this.isLoadingMore.set(false);
      },
    });
  }
}
