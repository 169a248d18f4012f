import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import type { Type } from '@angular/core';
import { Subject } from 'rxjs';
import { followRecords } from '@core/requests/record-changes';
import { ClubsService } from '@core/services/clubs.service';
import { currentAddress } from './current-address';
import { itemsBelow, withItem } from './navigation-item';
import type { NavigationItem, NavigationModel } from './navigation-item';

/** The menu that applies until a screen sets its own. */
export class InitialNavigationModel implements NavigationModel {
  readonly model: NavigationItem[] = [
    {
      id: 'clubAdmin',
      title: 'global.roles.ADM',
      type: 'group',
      children: [{ id: 'inicio', title: 'global.navigation.home', type: 'item', url: '/' }],
    },
  ];
}

/** These pages read what waits for the office anew, so the badges beside them must not show an older count. */
const pagesOfWaiting = ['/admin/home', '/admin/registrations/requests', '/admin/messages'];

/** Holds the model that all side menus render. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly current = signal<NavigationModel>(new InitialNavigationModel());
  private readonly added = signal<{ path: string; item: NavigationItem }[]>([]);
  private readonly entries = computed(() =>
    this.added().reduce((entries, { path, item }) => withItem(entries, path.split('.'), item), this.current().model),
  );
  private readonly address = currentAddress();

  /** Emits the menu section that the user has just expanded or collapsed. */
  readonly onNavCollapseToggled = new Subject<NavigationItem>();

  /** The URL of the active entry: the closest match among the entries at or above the current page. */
  readonly activeUrl = computed(() => {
    const page = `/${this.address().split(/[?#]/)[0].split('/').slice(2).join('/')}`;
    const matches = itemsBelow(this.getNavigationModel()).flatMap(({ url = '', area, exactMatch }) => {
      if (url && (url === page || (!exactMatch && page.startsWith(`${url}/`)))) return { url, depth: url.length };
      return area && page.startsWith(`${area}/`) ? { url, depth: area.length } : [];
    });
    return matches.sort((a, b) => b.depth - a.depth).at(0)?.url ?? '';
  });

  constructor() {
    const countAgain = () => this.current().setModel?.();
    followRecords(['message', 'request'], countAgain);
    const clubsService = inject(ClubsService);
    let counted = clubsService.getClubData()?.id;
    effect(() => {
      const club = clubsService.getClubData()?.id;
      if (!club || club === counted) return;
      counted = club;
      untracked(countAgain);
    });
    effect(() => {
      if (pagesOfWaiting.includes(this.activeUrl())) untracked(countAgain);
    });
  }

  setNavigationModel(model: NavigationModel): void {
    this.current.set(model);
    this.added.set([]);
  }

  holds(kind: Type<NavigationModel>): boolean {
    return this.current() instanceof kind;
  }

  getNavigationModel(): NavigationItem[] {
    return this.entries();
  }

  /** "clubAdmin.messages" → the entry "messages" of the group "clubAdmin" */
  getNavigationItem(path: string): NavigationItem | undefined {
    return this.findNavigationItemById(path.split('.'));
  }

  findNavigationItemById(
    [id, ...rest]: readonly string[],
    entries: readonly NavigationItem[] = this.getNavigationModel(),
  ): NavigationItem | undefined {
    const entry = entries.find((candidate) => candidate.id === id);
    return entry && rest.length ? this.findNavigationItemById(rest, entry.children ?? []) : entry;
  }

  /** Adds the item at the end of a section or group, or under a plain item, which then becomes a section. */
  addNavigationItem(path: string, item: NavigationItem): void {
    this.added.update((added) => [...added, { path, item }]);
  }

  getFlatNavigation(entries: readonly NavigationItem[] = this.getNavigationModel()) {
    return itemsBelow(entries).map(({ title, type, icon, url }) => ({ title, type, icon: icon || false, url }));
  }
}
