import type { PostedMenuItem } from '@communications/api-wordpress.service';
import { withScheme } from '@core/addresses';
import type { ContentMenuItem } from '@core/records';
import { appPages } from '@layout/site-menu/site-menu';

export const menuName = 'top-menu';
const categoryMark = 'publicationcategory';

export type MenuKind = 'page' | 'link' | 'category' | 'builtIn';

/** The editor's row of one item. The reorder request sends these rows whole. */
export interface ContentMenuRow extends Pick<ContentMenuItem, 'title' | 'description' | 'object' | 'object_id'> {
  id: number;
  /** The URL inside the application of a category link or a known built-in page, else "". */
  url: string;
  menuName: string;
  menu: ContentMenuItem;
  show: boolean;
  updatingStatus: boolean;
  children: this[];
}

/** What the dialogs ask for. `url` is the typed link, the category's slug or the page's link, by kind. */
export interface MenuFields {
  title: string;
  objectId: number | null;
  url: string;
  status: boolean;
}

export function kindOf({ type, description }: Pick<ContentMenuItem, 'type' | 'description'>): MenuKind {
  if (type === 'post_type') return 'page';
  if (!description) return 'link';
  return description === categoryMark ? 'category' : 'builtIn';
}

const lastSegment = (url: string) => url.slice(url.lastIndexOf('/') + 1);
const statusOf = (show: boolean) => (show ? 'publish' : 'draft');

export function createNewRowData(item: ContentMenuItem): ContentMenuRow {
  const kind = kindOf(item);
  const appPage = kind === 'builtIn' && Object.hasOwn(appPages, item.description) ? appPages[item.description] : '';
  const menu: ContentMenuItem = kind === 'builtIn' ? { ...item, object: 'zaldek', url: appPage || item.url } : item;
  const { title, description, object, object_id } = menu;
  return {
    title,
    description,
    url: kind === 'category' ? `/category/${lastSegment(item.url)}` : appPage,
    object,
    object_id,
    id: item.ID,
    menuName,
    menu,
    show: item.post_status === 'publish',
    updatingStatus: false,
    children: [],
  };
}

/** Builds the two levels. An item on a third level, or without its parent, gets no row. */
export function menuTree(items: readonly ContentMenuItem[]): ContentMenuRow[] {
  const rowsBelow = (parent: number) =>
    items.filter((item) => Number(item.menu_item_parent) === Number(parent)).map(createNewRowData);
  return rowsBelow(0).map((row) => ({ ...row, children: rowsBelow(row.id) }));
}

/** Returns where a row leads. */
export const linkOf = (row: ContentMenuRow): string =>
  kindOf(row.menu) === 'page' ? `/content/page/${row.object_id}` : row.url || row.menu.url;

export const fieldsOf = (item: ContentMenuItem): MenuFields => ({
  title: item.title.trimEnd(),
  objectId: Number(item.object_id),
  url: kindOf(item) === 'category' ? lastSegment(item.url) : item.url,
  status: item.post_status === 'publish',
});

/** A new item goes to the top level; the platform chooses its position. */
export function newItem(kind: Exclude<MenuKind, 'builtIn'>, fields: MenuFields): PostedMenuItem {
  return {
    ...target(kind, fields),
    'menu-item-db-id': '0',
    'menu-item-object': { page: 'page', link: 'custom', category: 'publicationcategories' }[kind],
    'menu-item-parent-id': '0',
    'menu-item-position': '0',
    'menu-item-description': kind === 'category' ? categoryMark : '',
    'menu-item-title': fields.title,
    ...(kind === 'category' && { 'menu-item-url': `/${fields.url.replace(' ', '')}` }),
  };
}

export function editedItem(item: ContentMenuItem, fields: MenuFields): PostedMenuItem {
  const kind = kindOf(item);
  return {
    ...withStatus(item, fields.status),
    ...target(kind, fields),
    'menu-item-object': { page: 'page', link: 'custom', category: 'custom', builtIn: 'zaldek' }[kind],
    // The content site expects an edited title to end in one blank.
    'menu-item-title': `${fields.title.trim()} `,
  };
}

/** Returns the item with every field as read, because the platform replaces the whole record. */
export const withStatus = (item: ContentMenuItem, show: boolean): PostedMenuItem => ({
  menu: menuName,
  'menu-item-db-id': item.ID,
  'menu-item-object-id': item.object_id,
  'menu-item-object': item.object,
  'menu-item-parent-id': item.menu_item_parent,
  'menu-item-type': item.type,
  'menu-item-position': item.menu_order,
  'menu-item-description': item.description ?? '',
  'menu-item-title': item.title,
  'menu-item-url': kindOf(item) === 'category' ? `/${lastSegment(item.url)}` : item.url,
  'menu-item-classes': '',
  'menu-item-status': statusOf(show),
});

function target(kind: MenuKind, { objectId, url, status }: MenuFields) {
  const slug = url.replace(' ', '');
  const urls = { page: url, builtIn: url, link: withScheme(url), category: slug.includes('/') ? slug : `/${slug}` };
  return {
    menu: menuName,
    'menu-item-object-id': kind === 'page' ? objectId! : '0',
    'menu-item-type': kind === 'page' ? 'post_type' : 'custom',
    'menu-item-url': urls[kind],
    'menu-item-classes': '',
    'menu-item-status': statusOf(status),
  } as const;
}
