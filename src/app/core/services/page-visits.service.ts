import { isPlatformBrowser, Location } from '@angular/common';
import { DOCUMENT, inject, Injectable, PLATFORM_ID } from '@angular/core';
import { GuardsCheckEnd, NavigationEnd, NavigationStart, Router } from '@angular/router';
import { pathOf } from '../back-history';
import type { Id } from '../records';
import { returnToPosition, scrollPositionOf } from '../scroll-position';
import type { ScrollPosition } from '../scroll-position';

/** A page in the browser's history, as it was left. */
interface Visit {
  position?: ScrollPosition;
  /** The number of items that its lists had loaded. Each list chooses its key. */
  readonly listLengths: Map<string, number>;
}

interface EntryState {
  /** The router's: the navigation that wrote the entry. */
  navigationId?: number;
  /** The router's: the entry's position in the history. */
  ɵrouterPageId?: number;
  /** The entry shows a record, although its address is that of the list. */
  isRecord?: boolean;
  filters?: Readonly<Record<string, Filters>>;
}

/** The ids that a list was filtered by. */
type Filters = Readonly<Record<string, Id>>;

const newVisit = (): Visit => ({ listLengths: new Map() });

/**
 * Scrolls to the top after every navigation, except that a step back or forward returns to the position that the page
 * was left at. Lists that load more while they are read keep their length in `current`.
 */
@Injectable({ providedIn: 'root' })
export class PageVisits {
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly window = isPlatformBrowser(inject(PLATFORM_ID)) ? inject(DOCUMENT).defaultView : null;

  /** By the id of the navigation that wrote the history entry. */
  private readonly visits = new Map<number, Visit>();
  /** The visit that a step back or forward leads to, while its page is opening. */
  private returned?: Visit;
  private returning?: AbortController;
  private hasShownPage = false;
  private path = '';
  private entryNumber = 0;

  /** Of the last step in the history: 1 forward, -1 back. */
  direction: 1 | -1 = -1;

  /** The page being opened or shown. Screens read it when they are created. */
  current = newVisit();

  watch(): void {
    if (!this.window) return;
    this.takeOverScrolling(this.window);
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.onStart(event);
      if (event instanceof GuardsCheckEnd && event.shouldActivate) this.onOpening(event);
      if (event instanceof NavigationEnd) this.onEnd(pathOf(event.urlAfterRedirects));
    });
  }

  position(): ScrollPosition | null {
    return this.window && scrollPositionOf(this.window);
  }

  /** The page may still have to load what it showed there. */
  returnTo(position: ScrollPosition | null): void {
    this.returning?.abort();
    this.returning = position && this.window ? returnToPosition(position, this.window) : undefined;
  }

  /** Returns the filters that a list had when this page was left or reloaded. */
  filtersOf(list: string): Filters | undefined {
    return this.entry.filters?.[list];
  }

  /** Keeps filters that the address does not name. Each list chooses its name. */
  keepFilters(list: string, values: Filters): void {
    if (!this.window) return;
    const filters = { ...this.entry.filters, [list]: values };
    this.location.replaceState(this.location.path(true), '', { ...this.entry, filters });
  }

  /** Whether the history entry shown was added by `addRecordEntry`. */
  isRecordEntry(): boolean {
    return !!this.entry.isRecord;
  }

  /**
   * Adds a history entry with the address shown, so that a step back from a record leads to its list. Call it before
   * the navigation ends, because the router then reads its number for the entry.
   */
  addRecordEntry(navigationId: number): void {
    const { ɵrouterPageId = 0, filters } = this.entry;
    const state: EntryState = { navigationId, ɵrouterPageId: ɵrouterPageId + 1, isRecord: true, filters };
    this.location.go(this.location.path(true), '', state);
    this.enter(navigationId, newVisit());
  }

  private onStart({ restoredState }: NavigationStart): void {
    // A page that has not yet grown to its position keeps it.
    if (!this.returning || this.returning.signal.aborted) this.current.position = this.position() ?? undefined;
    this.returned = restoredState ? this.visits.get(restoredState.navigationId) : undefined;
  }

  private onOpening({ id }: GuardsCheckEnd): void {
    if (!this.isHidden()) this.enter(id, this.returned ?? newVisit());
  }

  private onEnd(path: string): void {
    const isSameView = this.isHidden() && path === this.path;
    this.path = path;
    const { ɵrouterPageId: entryNumber = 0 } = this.entry;
    this.direction = entryNumber > this.entryNumber ? 1 : -1;
    this.entryNumber = entryNumber;
    // The user may have scrolled the server-rendered page before the application started, so keep that position.
    if (this.hasShownPage && !isSameView) {
      this.returnTo(null);
      this.window?.scrollTo(0, 0);
      if (this.returned?.position) this.returnTo(this.returned.position);
    }
    this.hasShownPage = true;
  }

  /** Whether the navigation leaves the address and the history entry alone. */
  private isHidden(): boolean {
    return !!this.router.currentNavigation()?.extras.skipLocationChange;
  }

  private get entry(): EntryState {
    return this.location.getState() ?? {};
  }

  private enter(navigationId: number, visit: Visit): void {
    this.current = visit;
    this.visits.set(navigationId, visit);
  }

  /**
   * The browser would scroll before the page has changed. After a reload it is better at it, because the position here
   * is lost.
   */
  private takeOverScrolling(window: Window): void {
    const { document, history } = window;
    const takeOver = () => (history.scrollRestoration = 'manual');
    if (document.readyState === 'complete') takeOver();
    else window.addEventListener('load', takeOver, { once: true });
    window.addEventListener('pagehide', () => (history.scrollRestoration = 'auto'));
    window.addEventListener('pageshow', ({ persisted }) => persisted && takeOver());
  }
}
