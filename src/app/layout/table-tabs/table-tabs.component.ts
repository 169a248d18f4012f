import { Location } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, GuardsCheckEnd, NavigationEnd, Router } from '@angular/router';
import type { Event as RouterEvent, UrlTree } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, take } from 'rxjs';
import { pathOf } from '@core/back-history';
import { RecordChanges } from '@core/requests/record-changes';
import { allKinds } from '@core/requests/written-records';
import type { ScrollPosition } from '@core/scroll-position';
import { AppService } from '@core/services/app.service';
import { PageVisits } from '@core/services/page-visits.service';
import { showFailure } from '@shared/feedback/attempt';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import type { Changes } from '@shared/forms/unsaved-changes';
import { LabelPipe } from '@shared/text/label.pipe';
import { activeRoutes, isFailedNavigation, slotOf } from '../guards/route-parameters';
import { TabSlots } from './tab-slots.service';
import { closedPosition, linkOf, moveLink, recordIn } from './table-tab';
import type { TableTab, TableTabLink, TabNavigation } from './table-tab';
import { TableTabsViewComponent } from './table-tabs-view.component';

/**
 * A list and the records opened from it, one tab each. The strip follows the router: a tab becomes active once its
 * navigation has succeeded, so a tab's screen never shows the page of another tab's record. All tabs share the address
 * of the list; a record adds an entry to the browser's history, so that a step back leads from it to the list.
 */
@Component({
  selector: 'app-table-tabs',
  imports: [LabelPipe, TableTabsViewComponent, TranslatePipe],
  templateUrl: './table-tabs.component.html',
  styleUrl: './table-tabs.component.scss',
})
export class TableTabsComponent {
  private readonly host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly location = inject(Location);
  private readonly appService = inject(AppService);
  protected readonly slots = inject(TabSlots);
  private readonly pageVisits = inject(PageVisits);
  private readonly recordChanges = inject(RecordChanges);
  private readonly unsavedChanges = inject(UnsavedChanges);

  /** The first tab; see `listTab`. A new record replaces the list and keeps the other tabs. */
  readonly tableTab = input.required<TableTab>();

  /** Exists before the input is set, because "addNewTab" may come before the first render. */
  private readonly list = linkOf({ title: '', type: null, url: '.', fixed: true }, 0);
  protected readonly links = signal([this.list]);
  protected readonly active = signal(this.list);
  /** The tab whose navigation is under way. */
  protected readonly opening = signal<TableTabLink | null>(null);

  private readonly view = viewChild.required(TableTabsViewComponent);
  private readonly viewElement = viewChild<unknown, ElementRef<Element>>(TableTabsViewComponent, { read: ElementRef });
  private readonly strip = viewChild<ElementRef<HTMLElement>>('strip');

  /** The navigation that has opened the strip. */
  private readonly openedBy = this.router.currentNavigation()?.id;
  /** The tab and the address after the last navigation. */
  private settled = this.list;
  private path = this.location.path();
  /** Where the page was scrolled to when the list was left, and how far down the list began. */
  private listPlace: { position: ScrollPosition | null; top: number } = { position: null, top: 0 };
  /** The record that was left by a step back. A step forward opens it again. */
  private leftRecord: TableTabLink | null = null;

  constructor() {
    this.appService.subscribe('addNewTab', (tab) => tab && this.add(tab));
    this.appService.subscribe('deleteTab', (position) => {
      if (this.finish(this.links()[Number(position)])) this.appService.broadcast('reloadTable', true);
    });
    this.appService.subscribe('recordGone', (link) => {
      // What somebody has typed there stays until they leave it.
      const isEdited = link === this.active() && this.unsavedChanges.pending(this.isInRecord).length;
      if (this.links().includes(link) && !isEdited) this.drop(link);
    });
    this.appService.subscribe('recordDeleted', ({ type, id }) => {
      const tabs = this.links().filter((link) => link.type === type && recordIn(link) === id);
      for (const tab of tabs) this.finish(tab);
    });
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => this.follow(event));
    inject(DestroyRef).onDestroy(() => this.releaseSlots());

    effect(() => {
      const tab = this.tableTab();
      untracked(() => this.setList(tab));
    });
    afterRenderEffect(() => {
      const strip = this.strip()?.nativeElement;
      const tab = strip?.children.item((this.opening() ?? this.active()).index) as HTMLElement | null | undefined;
      if (strip && tab) strip.scrollLeft = tab.offsetLeft - (strip.clientWidth - tab.offsetWidth) / 2;
    });
  }

  protected async choose(link: TableTabLink): Promise<void> {
    if (link !== this.active() && !(await this.mayLeaveRecord())) return;
    if (link.id !== closedPosition) this.open(link);
  }

  protected async closeOnClick(link: TableTabLink): Promise<void> {
    if (link === this.active() && !(await this.mayLeaveRecord())) return;
    // The focus would be lost with the button that is removed.
    if (this.close(link)) this.strip()?.nativeElement.focus();
  }

  private setList(tab: TableTab): void {
    Object.assign(this.list, linkOf({ ...tab, lastUrl: tab.url }, 0));
    this.view().showList(this.list);
    const address = this.treeOf(this.list);
    if (this.opening() || pathOf(this.router.url) === pathOf(this.router.serializeUrl(address))) return;
    this.open(this.list);
  }

  private add(tab: TableTab): void {
    // A double click asks for the same record twice.
    if (this.opening()?.url === tab.url) return;
    const link = linkOf(tab, this.links().length);
    // An earlier page may have left an outdated copy of the same record in this slot.
    this.slots.remove(link.id);
    if (tab.readTeam) this.slots.fill(link.id, tab.readTeam);
    this.links.update((links) => [...links, link]);
    this.open(link, { isReturn: false });
  }

  private open(link: TableTabLink, { address = this.treeOf(link), isReturn = true } = {}): void {
    const info: TabNavigation = { isReturn, dropTab: () => this.drop(link) };
    this.keepListPosition();
    this.opening.set(link);
    this.router
      .navigateByUrl(address, { skipLocationChange: true, onSameUrlNavigation: 'reload', info })
      // The router reports the error, and `follow` keeps the previous tab.
      .catch(() => undefined);
  }

  /** Runs before the strip of the first record appears, which pushes the list down: the browser scrolls after it. */
  private keepListPosition(): void {
    if (this.settled !== this.list || this.opening()) return;
    this.listPlace = { position: this.pageVisits.position(), top: this.listTop() };
  }

  /** The rows stand where they were, although the strip above them may have appeared or gone meanwhile. */
  private returnToList(): void {
    const { position, top } = this.listPlace;
    const page = position?.get('');
    if (!position || !page?.top) return this.pageVisits.returnTo(position);
    const moved = { ...page, top: Math.max(0, page.top + this.listTop() - top) };
    this.pageVisits.returnTo(new Map([...position, ['', moved]]));
  }

  private listTop(): number {
    const view = this.viewElement()?.nativeElement ?? this.host;
    return view.getBoundingClientRect().top - this.host.getBoundingClientRect().top;
  }

  /** Closes the tab of a record that is done with, unless the user is on the way to another page. */
  private finish(link: TableTabLink | undefined): boolean {
    const leaves = this.router.currentNavigation() && !this.opening();
    return !leaves && this.close(link);
  }

  /** Returns false if there is no such record tab. */
  private close(link: TableTabLink | undefined): boolean {
    if (!link?.type || link.id <= 0) return false;
    const position = link.id;
    const rest = this.links().filter((other) => other !== link);
    const wasActive = link === this.active();
    const opening = this.opening() === link ? null : this.opening();
    const next = opening ?? (wasActive ? rest[Math.min(position, rest.length - 1)] : this.active());

    // The screen goes first, so that it cannot read the record that moves into its slot.
    if (wasActive) this.activate(this.list);
    moveLink(link, closedPosition);
    this.slots.remove(position);
    for (const moved of rest.slice(position)) moveLink(moved, moved.id - 1);
    this.links.set(rest);
    this.slots.select((wasActive ? next : this.active()).id);

    const staysOnPage = next === this.active() && next !== this.list;
    this.open(next, staysOnPage ? { address: this.currentTreeAt(next.id), isReturn: false } : {});
    if (next !== this.list) this.appService.broadcast('updatePos', { link: next });
    return true;
  }

  /** Closes the tab of a record that somebody else has deleted, and says so once the next page is open. */
  private drop(link: TableTabLink): void {
    const ends = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    ends.pipe(take(1)).subscribe(() => showFailure(this.injector, 'global.state.gone'));
    this.appService.broadcast('deleteTab', link.id);
    this.recordChanges.announce(allKinds);
  }

  private follow(event: RouterEvent): void {
    if (event instanceof GuardsCheckEnd) {
      if (event.shouldActivate) this.prepare(event);
    } else if (event instanceof NavigationEnd) {
      const before = { tab: this.settled, path: this.path };
      this.settleOn(this.linkAt(event.urlAfterRedirects));
      const isStep = this.router.lastSuccessfulNavigation()?.trigger === 'popstate';
      if (isStep && event.id !== this.openedBy) this.followStep(before);
    } else if (isFailedNavigation(event)) {
      this.settleOn(this.active());
    }
  }

  private prepare({ id, urlAfterRedirects }: GuardsCheckEnd): void {
    const next = this.linkAt(urlAfterRedirects);
    this.keepListPosition();
    // Without this, the next record's page would first be created in this record's outlet.
    if (next !== this.active()) this.view().showRecord(null);
    if (next === this.list || this.settled !== this.list) return;
    this.leftRecord = null;
    if (!this.pageVisits.isRecordEntry()) this.pageVisits.addRecordEntry(id);
  }

  /** Runs after a step in the browser's history between two entries of this strip. */
  private followStep(before: { tab: TableTabLink; path: string }): void {
    if (before.tab !== this.list) {
      this.leftRecord = before.tab;
    } else if (this.pageVisits.isRecordEntry() && this.leftRecord && this.leftRecord.id !== closedPosition) {
      // The list was not shown in between.
      this.settled = this.leftRecord;
      this.open(this.leftRecord);
    } else if (before.path === this.path) {
      // The entry of a record that was closed or left by its tab shows the list too, so nothing has changed.
      this.returnToList();
      this.location.historyGo(this.pageVisits.direction);
    }
  }

  private settleOn(link: TableTabLink): void {
    this.opening.set(null);
    this.activate(link);
    // After a failure the router writes its own URL, which is the record's, to the address bar.
    if (this.isBelowHost(this.location.path()))
      this.location.replaceState(this.hostPath(), '', this.location.getState());
    this.path = this.location.path();
    if (link === this.list && this.settled !== this.list) {
      // A closed tab may take the strip away with the next render.
      afterNextRender(() => this.returnToList(), { injector: this.injector });
    }
    this.settled = link;
  }

  private activate(link: TableTabLink): void {
    this.active.set(link);
    this.slots.select(link.id);
    this.view().showRecord(link === this.list ? null : link);
  }

  /** Returns the tab that a URL belongs to. A link to the list, from the menu for instance, shows the first tab. */
  private linkAt(url: string): TableTabLink {
    if (!this.isBelowHost(url)) return this.list;
    return this.links()[Number(this.router.parseUrl(url).queryParams['pos'])] ?? this.active();
  }

  /** Runs when the next page is activated, so the slot that its guards have filled is kept. */
  private releaseSlots(): void {
    const kept = Math.max(...activeRoutes(this.router.routerState.snapshot).map(slotOf));
    for (const link of this.links().slice(1).reverse()) {
      if (link.id > kept) this.slots.remove(link.id);
      moveLink(link, closedPosition);
    }
    this.slots.select(kept);
  }

  /** The router does not always know that a record's screen goes: two tabs of one record share a route. */
  private async mayLeaveRecord(): Promise<boolean> {
    return this.active() === this.list || this.unsavedChanges.mayLose(this.isInRecord);
  }

  private readonly isInRecord = ({ host }: Changes) => this.host.contains(host);

  private treeOf(link: TableTabLink): UrlTree {
    return this.router.createUrlTree([link.lastUrl], { ...link.params, relativeTo: this.route });
  }

  private currentTreeAt(pos: number): UrlTree {
    const tree = this.router.parseUrl(this.router.url);
    tree.queryParams = { ...tree.queryParams, pos };
    return tree;
  }

  private hostPath(): string {
    return `/${this.route.snapshot.pathFromRoot.flatMap(({ url }) => url).join('/')}`;
  }

  private isBelowHost(url: string): boolean {
    return url.startsWith(`${this.hostPath()}/`);
  }
}
