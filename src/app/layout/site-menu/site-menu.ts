import { insideClubSite } from '@core/addresses';
import type { ClubRecord, ContentMenuItem, TopMenuEntry } from '@core/records';
import type { NavigationItem } from '../navigation/navigation-item';

/** The application's own pages, keyed by the description that the menu editor stores for them. */
export const appPages: Record<string, string> = {
  home: '/',
  teams: '/team/select',
  games: '/games',
  competitions: '/competitions/standings',
  registrations: '/registrations/public/list',
  contact: '/club/contact',
  sponsors: '/club/sponsors',
  photo: '/media/photos/all',
  album: '/media/photos/album',
  video: '/media/videos',
};

/** The modules without which the guards refuse these pages. */
const modulesOfPages: Record<string, string> = {
  games: 'competition',
  competitions: 'competition',
  registrations: 'inscriptions',
};

/** The entry of the registrations ignores the editor's setting: it shows exactly while some are open. */
export const showsByItself = ({ description }: Pick<ContentMenuItem, 'description'>): boolean =>
  description === 'registrations';

export type MenuClub = Pick<ClubRecord, 'type' | 'clubUrl'> & {
  clubConfig?: Pick<ClubRecord['clubConfig'], 'gamesMenuActivation'>;
};

type ModuleCheck = (name: string) => boolean;

/** Returns the menu in two levels. Children of hidden or second-level items are dropped. */
export function topMenu(
  items: readonly ContentMenuItem[],
  club: MenuClub,
  registrations: number,
  hasModule: ModuleCheck = () => true,
): TopMenuEntry[] {
  const hasGames = !!club.clubConfig?.gamesMenuActivation;
  const shown = items.filter((item) => hasGames || !item.url.includes('games'));
  const entriesBelow = (parent: number): TopMenuEntry[] =>
    shown
      .filter((item) => Number(item.menu_item_parent) === parent)
      .map((item) => toEntry(item, club, registrations, hasModule));
  return entriesBelow(0).map((entry) => ({ ...entry, children: entriesBelow(entry.id) }));
}

/** Every entry of both levels. */
export function flatMenu(menu: readonly TopMenuEntry[]): TopMenuEntry[] {
  return menu.flatMap((entry) => [entry, ...entry.children]);
}

/** Whether a value from the device's storage is a menu: another release may have stored another shape. */
export function isMenu(value: unknown): value is TopMenuEntry[] {
  const isEntry = (entry?: Partial<TopMenuEntry> | null) =>
    typeof entry?.item?.url === 'string' && typeof entry.item.title === 'string' && isMenu(entry.children);
  return Array.isArray(value) && value.every(isEntry);
}

function toEntry(
  item: ContentMenuItem,
  { clubUrl }: MenuClub,
  registrations: number,
  hasModule: ModuleCheck,
): TopMenuEntry {
  const { ID, title, description, object, object_id, type, url } = item;
  const entry = { id: Number(ID), title, description, object, object_id, type, url, item, children: [] };
  const show = item.post_status === 'publish';
  if (object === 'page') return { ...entry, show, url: `/content/page/${object_id}` };
  if (type !== 'custom') return { ...entry, show };
  if (description) {
    const module = modulesOfPages[description];
    const isOpen = !module || hasModule(module);
    return {
      ...entry,
      object: 'zaldek',
      url: description === 'publicationcategory' ? `/category${url}` : (appPages[description] ?? url),
      show: isOpen && (showsByItself(item) ? registrations > 0 : show),
    };
  }
  const inside = insideClubSite(url, clubUrl);
  return { ...entry, show, url: inside, internal: inside !== url || /^(#|\/(?!\/))/.test(url) };
}

/** The phone menu omits the pages that have a shortcut in the bottom bar. */
export function mobileMenu(menu: readonly TopMenuEntry[], clubType?: ClubRecord['type']): NavigationItem[] {
  const isOrganization = clubType === 'ORG' || clubType === 'FED';
  const shortcuts = ['home', isOrganization ? 'competition' : 'teams', 'games'];
  const toItems = (entries: readonly TopMenuEntry[]): NavigationItem[] =>
    entries
      .filter(({ children, description }) => children.length || !shortcuts.includes(description))
      .map(({ title, url, description, show, object, internal, children }) => {
        const item = { id: title, title, url, description, show };
        if (children.length) return { ...item, type: 'collapse', object, children: toItems(children) };
        return { ...item, type: 'item', object: object === 'custom' && !internal ? 'link' : object };
      });
  return toItems(menu);
}
