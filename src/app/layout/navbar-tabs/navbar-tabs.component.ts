import { Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ScrollStripComponent } from '@shared/scroll-strip.component';
import { HtmlDirective } from '@shared/text/html.directive';
import { currentAddress } from '../navigation/current-address';
import { PageTitle } from '../page-title.service';
import { GlobalTabsService } from './global-tabs.service';
import type { TabBarItem } from './tab-schemas';

declare module '@core/services/app.service' {
  interface AppEvents {
    /** The index of the selected tab among the visible ones. */
    changeTab: { index: number };
  }
}

/** The tabs of a section's pages. The current URL determines the active tab. */
@Component({
  selector: 'app-navbar-tabs',
  imports: [HtmlDirective, ScrollStripComponent, TranslatePipe],
  templateUrl: './navbar-tabs.component.html',
  styleUrl: './navbar-tabs.component.scss',
  host: { '[class.fixed]': 'fixedTabs()' },
})
export class NavbarTabsComponent {
  private readonly appService = inject(AppService);
  private readonly globalVars = inject(GlobalVars);
  private readonly globalTabs = inject(GlobalTabsService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly context = { authService: inject(AuthService), clubsService: inject(ClubsService) };
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly address = currentAddress();

  /** The name of a tab list in `GlobalTabsService`. */
  readonly navbar = input('');
  /** A custom tab list, used instead of `navbar`. */
  readonly tabs = input<TabBarItem[] | null>(null);
  /** `id`: the registration whose requests are counted. */
  readonly params = input<{ id?: Id } | null>(null);
  /** Changing this value reloads the badge counts. */
  readonly active = input<unknown>();
  /** If false, the page content follows without a gap. */
  readonly fixedTabs = input(true);
  readonly activeChange = output<number>();

  /** Ids of the tabs hidden on this page. Read once, as the next page sets its own while this one is still shown. */
  private readonly hiddenIds = this.appService.getNavScheme();
  private readonly schema = computed(() => {
    const own = this.tabs();
    return own
      ? this.globalTabs.getTabs(own, this.context)
      : this.globalTabs.getSchemaByType(this.navbar(), this.context);
  });
  private readonly visible = computed(() => this.schema().filter(({ id }) => !this.hiddenIds.includes(id)));

  private readonly badges = followingResource(['request', 'task'], {
    params: () => {
      this.active();
      const counted = this.visible().filter(({ bubbleFunc }) => bubbleFunc);
      return counted.length ? { counted, id: this.params()?.id } : undefined;
    },
    stream: ({ params: { counted, id } }) =>
      forkJoin(Object.fromEntries(counted.map((tab) => [tab.id, this.count(tab, id).pipe(catchError(() => of(0)))]))),
  });

  protected readonly itemsMenu = computed(() =>
    this.visible().map((tab) => ({
      ...tab,
      href: this.globalVars.setLanguageInUrl(this.addressOf(tab)),
      badge: this.badges.value()?.[tab.id],
    })),
  );

  /** The clicked tab, shown as active while its page loads. */
  private readonly chosen = signal<number | null>(null);
  protected readonly activeLinkIndex = computed(
    () => this.chosen() ?? this.visible().findIndex(({ link }) => lastSegment(link) === lastSegment(this.address())),
  );

  constructor() {
    inject(PageTitle).addPart(() => {
      const open: TabBarItem | undefined = this.visible()[this.activeLinkIndex()];
      return open && `global.navbar.navtabs.${open.id}`;
    });
    effect(() => {
      const hidden = this.schema().filter(({ id }) => this.hiddenIds.includes(id));
      const [first] = this.visible();
      const page = lastSegment(untracked(this.address));
      if (first && hidden.some(({ link }) => lastSegment(link) === page)) untracked(() => this.replacePage(first));
    });
  }

  protected async changeActive(event: MouseEvent, index: number): Promise<void> {
    if (event.button || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    const tab = this.visible()[index];
    this.chosen.set(index);
    this.appService.broadcast('changeTab', { index });
    this.activeChange.emit(index);
    await this.globalVars.navigate(this.addressOf(tab), {
      queryParams: tab.params,
      skipLocationChange: tab.skipChangeLocation,
      ...(tab.id === 'chevron-left' && { animationDirection: 'back' }),
    });
    // Another tab may have been selected meanwhile.
    if (this.chosen() === index) this.chosen.set(null);
  }

  /** Replaces a hidden tab's page, keeping it out of both the browser's history and the top bar's back button. */
  private replacePage(tab: TabBarItem): void {
    this.globalVars.navbarTop.saveUrl = false;
    void this.globalVars.navigate(this.addressOf(tab), { replaceUrl: true });
  }

  /** Resolves relative links against the route that hosts the bar, not against the active child route. */
  private addressOf({ link }: TabBarItem): string {
    if (!link.startsWith('.')) return link;
    return this.router.serializeUrl(this.router.createUrlTree([link], { relativeTo: this.route }));
  }

  private count({ bubbleFunc }: TabBarItem, id?: Id): Observable<number> {
    if (bubbleFunc === 'rolRequestsPendingBubble') {
      return this.apiInscriptionsService.getRequests().pipe(map((requests) => requests.length));
    }
    const registration = bubbleFunc === 'inscriptionsPendingBubbleOne' ? id : null;
    return this.apiInscriptionsService
      .getInscriptionRequestCount(registration)
      .pipe(map((count) => Number(count) || 0));
  }
}

/** "/es/team/12/roster?pos=1" → "roster" */
function lastSegment(address: string): string {
  return address.split(/[?#]/)[0].split('/').at(-1) ?? '';
}
