import { isPlatformBrowser, Location } from '@angular/common';
import { DestroyRef, DOCUMENT, inject, Injectable, PLATFORM_ID } from '@angular/core';
import { GuardsCheckEnd, NavigationEnd, NavigationStart, Router } from '@angular/router';
import { entryNumber, pathOf } from '../back-history';
import type { Id } from '../records';
import { TabStorage } from './device-storage.service';
import { returnToPosition, scrollPositionOf, watchScrolledBoxes } from '../scroll-position';
import type { Place, ScrollPosition } from '../scroll-position';

declare global {
  interface Window {
    /** Set by `index.html` once the user has scrolled, pressed or typed anything. */
    hasActed?: boolean;
  }
}

/** A page in the browser's history, as it was left. */
interface Visit {
  /** Stands in the state of the history entry, because the router counts anew after a reload. */
  readonly id: string;
  path?: string;
  position?: ScrollPosition;
  /** The number of items that its lists had loaded. Each list chooses its key. */
  readonly listLengths: Map<string, number>;
  /** What its lists were filtered by that names nobody. It outlasts a reload. */
  readonly filters: Map<string, Filters>;
  /** What else its lists showed, such as a search, the order and the page. */
  readonly lists: Map<string, unknown>;
}

interface EntryState {
  /** The router's: the navigation that wrote the entry. */
  navigationId?: number;
  [entryNumber]?: number;
  /** The entry shows a record, although its address is that of the list. */
  isRecord?: boolean;
  visit?: string;
}

/** A visit as the tab's storage keeps it during a reload. */
type StoredVisit = [
  id: string,
  position: [string, Place][],
  listLengths: [string, number][],
  filters: [string, Filters][],
];

const storageKey = 'pageVisits';
/** A reload keeps so many pages, counted from the latest. */
const keptVisits = 50;

/** The ids that a list was filtered by. */
type Filters = Readonly<Record<string, Id>>;

const newVisit = (): Visit => ({
  id: Math.random().toString(36).slice(2),
  listLengths: new Map(),
  filters: new Map(),
  lists: new Map(),
});

/**
 * Every page opens at its top and with its lists as they are at first, unless somebody comes back to it: by a step in the
 * browser's history, by the page's own "back" (a navigation with `animationDirection: 'back'`), or because what they went for
 * is saved (`goOn`). Then it is as they left it. Tables do this by themselves. A feed keeps its length in
 * `current.listLengths`, and what else narrows a list calls `keepList`, or `keepFilters` for ids that outlast a reload.
 */
@Injectable({ providedIn: 'root' })
export class PageVisits {
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly storage = inject(TabStorage);
  private readonly window = isPlatformBrowser(inject(PLATFORM_ID)) ? inject(DOCUMENT).defaultView : null;
  private readonly scrolledBoxes = this.window ? watchScrolledBoxes(this.window) : new Set<Element>();

  private readonly visits = new Map<string, Visit>();
  /** The visit that a step back or forward leads to, while its page is opening. */
  private returned?: Visit;
  /** Tell what the lists on screen show. */
  private readonly lists = new Map<string, () => unknown>();
  private returning?: AbortController;
  private hasShownPage = false;
  private path = '';
  private entryNumber = 0;

  /** Of the last step in the history: 1 forward, -1 back. */
  direction: 1 | -1 = -1;

  /** The first page is opening. The server may have drawn it, with the first part of its lists. */
  get isStarting(): boolean {
    return !this.hasShownPage;
  }

  /** The page being opened or shown. Screens read it when they are created. */
  current = newVisit();

  watch(): void {
    if (!this.window) return;
    this.takeOverScrolling(this.window);
    this.restoreVisits();
    this.window.addEventListener('pagehide', () => this.storeVisits());
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.onStart(event);
      if (event instanceof GuardsCheckEnd && event.shouldActivate) this.onOpening(pathOf(event.urlAfterRedirects));
      if (event instanceof NavigationEnd) this.onEnd(pathOf(event.urlAfterRedirects));
    });
  }

  position(): ScrollPosition | null {
    return this.window && scrollPositionOf(this.window, this.scrolledBoxes);
  }

  /** The page may still have to load what it showed there. */
  returnTo(position: ScrollPosition | null): void {
    this.returning?.abort();
    this.returning = position && this.window ? returnToPosition(position, this.window) : undefined;
  }

  /** Returns the filters that a list had when this page was left or reloaded. */
  filtersOf(list: string): Filters | undefined {
    return this.current.filters.get(list);
  }

  /** Keeps filters that the address does not name. Each list chooses its name. */
  keepFilters(list: string, values: Filters): void {
    this.current.filters.set(list, values);
  }

  /**
   * Keeps what a list shows for whoever comes back to the page, and returns what it showed when they left it. `read` is called
   * when they leave. Several lists of one name are told apart by their order.
   */
  keepList<Shown>(name: string, read: () => Shown, destroyRef = inject(DestroyRef)): Shown | undefined {
    // Records that open in tabs share the address of their list, and each has lists of its own.
    name = `${pathOf(this.router.url)} ${name}`;
    while (this.lists.has(name)) name += '+';
    this.lists.set(name, read);
    destroyRef.onDestroy(() => this.lists.delete(name));
    const shown = this.current.lists.get(name);
    // A list that appears again on the same page starts anew.
    this.current.lists.delete(name);
    return shown as Shown | undefined;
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
    const { [entryNumber]: number = 0 } = this.entry;
    // After a reload the list opens under this entry.
    this.enter({ ...newVisit(), filters: new Map(this.current.filters) });
    const visit = this.current.id;
    const state: EntryState = { navigationId, [entryNumber]: number + 1, isRecord: true, visit };
    this.location.go(this.location.path(true), '', state);
  }

  private onStart({ restoredState, navigationTrigger }: NavigationStart): void {
    // Who steps back before the first page is ready opens a page that the server has not drawn.
    if (navigationTrigger === 'popstate') this.hasShownPage = true;
    this.keepPosition();
    for (const [name, read] of this.lists) this.current.lists.set(name, read());
    this.returned = this.visits.get((restoredState as EntryState | null | undefined)?.visit ?? '');
  }

  private onOpening(path: string): void {
    if (this.isHidden()) return;
    const { animationDirection } = (this.router.currentNavigation()?.extras.info ?? {}) as {
      animationDirection?: string;
    };
    if (animationDirection === 'back')
      this.returned = [...this.visits.values()].findLast((visit) => visit.path === path);
    this.enter(this.returned ?? newVisit());
    this.current.path = path;
  }

  private onEnd(path: string): void {
    if (!this.isHidden()) this.markEntry();
    const isSameView = this.isHidden() && path === this.path;
    this.path = path;
    const { [entryNumber]: number = 0 } = this.entry;
    this.direction = number > this.entryNumber ? 1 : -1;
    this.entryNumber = number;
    // The user may have scrolled the server-rendered page before the application started, so keep that position.
    if (this.hasShownPage && !isSameView) {
      this.returnTo(null);
      this.window?.scrollTo(0, 0);
      if (this.returned?.position) this.returnTo(this.returned.position);
    } else if (!this.hasShownPage) {
      this.returnTo(this.missedByBrowser(this.returned?.position));
      this.returnToPost(this.returned?.position);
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

  private enter(visit: Visit): void {
    this.current = visit;
    // The latest visits stand last.
    this.visits.delete(visit.id);
    this.visits.set(visit.id, visit);
  }

  private markEntry(): void {
    const { entry, location } = this;
    const visit = this.current.id;
    if (this.window && entry.visit !== visit) location.replaceState(location.path(true), '', { ...entry, visit });
  }

  /** A page that has not yet grown to its position keeps it. */
  private keepPosition(): void {
    if (!this.returning || this.returning.signal.aborted) this.current.position = this.position() ?? undefined;
  }

  /**
   * After a reload the browser itself returns to a position that the page has from the start. It does so neither for a
   * page whose content is still to come nor for the boxes in it.
   */
  private missedByBrowser(position: ScrollPosition = new Map()): ScrollPosition | null {
    const { scrollHeight, clientHeight } = this.window!.document.documentElement;
    const missed = [...position].filter(([box, { top }]) => box || top > scrollHeight - clientHeight);
    return missed.length ? new Map(missed) : null;
  }

  /**
   * The browser counts pixels from the top, where the posts may now have another height. It does so until the page has
   * loaded, unless the user has acted meanwhile.
   */
  private returnToPost(position?: ScrollPosition): void {
    if (!position?.get('')?.post) return;
    const { window, current } = this;
    const isUntouched = () => this.current === current && !window!.hasActed;
    onceLoaded(window!, () => window!.requestAnimationFrame(() => isUntouched() && this.returnTo(position)));
  }

  private storeVisits(): void {
    this.keepPosition();
    const visits = [...this.visits.values()].slice(-keptVisits);
    const stored = visits.map(({ id, position, listLengths, filters }): StoredVisit => [
      id,
      [...(position ?? [])],
      [...listLengths],
      [...filters],
    ]);
    this.storage.set(storageKey, stored);
  }

  private restoreVisits(): void {
    for (const [id, position, listLengths, filters] of this.storage.get<StoredVisit[]>(storageKey) ?? []) {
      const [kept, lengths] = [new Map(filters), new Map(listLengths)];
      this.visits.set(id, { ...newVisit(), id, position: new Map(position), listLengths: lengths, filters: kept });
    }
  }

  /** The browser would scroll before the page has changed. After a reload it is better at it. */
  private takeOverScrolling(window: Window): void {
    const { history } = window;
    const takeOver = () => (history.scrollRestoration = 'manual');
    onceLoaded(window, takeOver);
    window.addEventListener('pagehide', () => (history.scrollRestoration = 'auto'));
    window.addEventListener('pageshow', ({ persisted }) => persisted && takeOver());
  }
}

function onceLoaded(window: Window, act: () => void): void {
  if (window.document.readyState === 'complete') act();
  else window.addEventListener('load', act, { once: true });
}
