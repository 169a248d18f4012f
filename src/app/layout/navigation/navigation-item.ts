import type { ClubRecord, RoleCode } from '@core/records';

/** One entry of a side menu. */
export interface NavigationItem {
  /** Not necessarily unique. */
  id: string;
  /** A translation key or plain text. */
  title: string;
  /** A translation key in place of the title. */
  translate?: string;
  type: 'group' | 'collapse' | 'item' | 'subheader';
  /** Name of a Font Awesome icon. */
  icon?: string;
  /** The path without the language prefix. */
  url?: string;
  /** "link" marks an external URL. */
  object?: string;
  /** The click handler of an entry that is not a link. */
  function?: () => void;
  /** The entry is active only on its exact URL, not on child pages. */
  exactMatch?: boolean;
  /** The pages below this address count as the entry's too, unless another entry is closer to them. */
  area?: string;
  badge?: { title: string | number; bg: string; fg: string; translate?: string };
  children?: NavigationItem[];
  /** Club modules or club settings, of which at least one must be enabled. */
  module?: string | string[];
  roles?: RoleCode[];
  clubType?: ClubRecord['type'][];
  show?: boolean;
  description?: string;
}

/** The data that the side menus render. They update automatically if `model` reads a signal. */
export interface NavigationModel {
  readonly model: NavigationItem[];
  /** Rebuilds the list when its data may have changed. */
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

/** Returns a copy with `item` added under the entry at the path of ids. A plain item there becomes a section. */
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
