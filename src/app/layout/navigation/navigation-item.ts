import type { ClubRecord, RoleCode } from '@core/records';

/** One entry of a side menu. */
export interface NavigationItem {
  /** Not necessarily unique. */
  id: string;
  /** A translation key or a text. */
  title: string;
  /** A translation key in place of the title. */
  translate?: string;
  type: 'group' | 'collapse' | 'item' | 'subheader';
  /** Name of a Font Awesome icon. */
  icon?: string;
  /** Written without the language. */
  url?: string;
  /** "link": the address leads out of the application. */
  object?: string;
  /** What a click does, for an entry that is no link. */
  function?: () => void;
  /** Pages below the address do not count as this entry's. */
  exactMatch?: boolean;
  /** The pages below this address count as the entry's too, unless another entry is closer to them. */
  area?: string;
  badge?: { title: string | number; bg: string; fg: string; translate?: string };
  children?: NavigationItem[];
  /** Club modules, or switches of the club's configuration, of which one must be on. */
  module?: string | string[];
  roles?: RoleCode[];
  clubType?: ClubRecord['type'][];
  show?: boolean;
  description?: string;
}

/** What the side menus draw. They follow a `model` that reads a signal. */
export interface NavigationModel {
  readonly model: NavigationItem[];
  /** Builds the list anew, when what it tells may have changed. */
  setModel?(): void;
}

/** Every link and action below these entries, in their order. */
export function itemsBelow(entries: readonly NavigationItem[]): NavigationItem[] {
  return entries.flatMap((entry) => (entry.type === 'item' ? [entry] : itemsBelow(entry.children ?? [])));
}

/** Whether `other` is a descendant of `entry`. */
export function isChildrenOf(entry: NavigationItem, other: NavigationItem): boolean {
  return !!entry.children?.some((child) => child === other || isChildrenOf(child, other));
}

/** A copy with `item` below the entry that the path of ids leads to. An item becomes a section by it. */
export function withItem(
  entries: readonly NavigationItem[],
  [id, ...rest]: readonly string[],
  item: NavigationItem,
): NavigationItem[] {
  const position = entries.findIndex((entry) => entry.id === id);
  return entries.map((entry, i) => {
    if (i !== position) return entry;
    const { children = [] } = entry;
    if (rest.length) return { ...entry, children: withItem(children, rest, item) };
    if (entry.type === 'item') return { ...entry, type: 'collapse', children: [item] };
    return entry.type === 'subheader' ? entry : { ...entry, children: [...children, item] };
  });
}
