import type { Type } from '@angular/core';
import type { NavigationExtras } from '@angular/router';
import { live } from '@core/live';
import type { Id } from '@core/records';
import type { HeldTeam } from '@core/services/team.service';

const iconClasses = {
  user: 'fa-user',
  team: 'fa-user-friends',
  registration: 'fa-file-alt',
  request: 'fa-file-user',
  validation: 'fa-file-check',
  new_inscription: 'fa-file-plus',
};

/** What the icon says to those who see it, where the same person may have tabs of several kinds. */
const spokenKinds: Partial<Record<keyof typeof iconClasses, string>> = {
  request: 'global.title.inscription',
  validation: 'module.registrations.validate_inscription',
};

/** A tab of the strip above a list: the list itself, or a record opened from it. */
export interface TableTab<Info = unknown> {
  /** A catalogue key or a plain text. Once the tab's record is held, its name counts. */
  title: string;
  /** The holder that keeps the tab's record; null for the list. */
  type: 'user' | 'team' | 'registration' | 'request' | null;
  iconType?: keyof typeof iconClasses;
  /** True only for the list. */
  fixed?: boolean | null;
  /** Relative to the route that hosts the strip. */
  url: string;
  /** The page that the tab reopens. Defaults to `url`. */
  lastUrl?: string;
  /** Handed to the tab's screen as `info`. */
  data?: Info;
  /** The tab's screen. A record tab without one shows its routed page alone. */
  renderComponent?: Type<unknown>;
  params?: Pick<NavigationExtras, 'queryParams' | 'fragment'>;
  /** The tab's team, if it has just been read, so that the tab opens without reading it again. */
  readTeam?: HeldTeam;
}

/** An open tab. It is a live record that the strip shares with the tab's screen and renumbers in place. */
export interface TableTabLink<Info = unknown> extends Pick<TableTab, 'title' | 'type' | 'url' | 'renderComponent'> {
  /** Position in the strip; `closedPosition` once the tab is closed. */
  index: number;
  /** Equal to `index`: the slot of the tab's record in the holders, and the query parameter `pos`. */
  id: number;
  class: string;
  /** The catalogue key of what the icon means, or "". */
  kind: string;
  fixed: boolean;
  lastUrl: string;
  info: Info;
  params: NonNullable<TableTab['params']>;
}

/** What the strip tells the guards about the navigation to a tab. */
export interface TabNavigation {
  /** Others may have changed the record since the tab was last shown, so it is read again. */
  isReturn: boolean;
  /** Closes the tab, whose record exists no more. */
  dropTab: () => void;
}

/** No holder has this slot, so a late response for a closed tab cannot reach another tab's record. */
export const closedPosition = -1;

declare module '@core/services/app.service' {
  interface AppEvents {
    /** Opens a tab in the strip that is on screen. From another page use `openRecordTab`. */
    addNewTab: TableTab;
    /** Closes the tab at a position without asking. A screen closes its own with `injectRecordTab().close()`. */
    deleteTab: number | string;
    /** Closes the tab of a record that somebody else has deleted, and says so. */
    recordGone: TableTabLink;
    /** Closes the tabs of a record that exists no more. `id` is how its URL names it. */
    recordDeleted: Pick<TableTab, 'type'> & { id: Id };
    /** The record tab that is active after a close. */
    updatePos: { link: TableTabLink };
    /** Asks the list to reload. */
    reloadTable: unknown;
  }
}

/** The fixed first tab of a strip. `url` leads back to the list, such as "../list". */
export function listTab(title: string, url: string, renderComponent: Type<unknown>): TableTab {
  return { title, type: null, fixed: true, url, renderComponent };
}

export function linkOf(tab: TableTab, position: number): TableTabLink {
  const link = live<TableTabLink>({
    title: tab.title,
    type: tab.type,
    url: tab.url,
    lastUrl: tab.lastUrl ?? tab.url,
    renderComponent: tab.renderComponent,
    index: position,
    id: position,
    class: iconClasses[tab.iconType ?? 'user'] ?? '',
    kind: spokenKinds[tab.iconType ?? 'user'] ?? '',
    fixed: tab.fixed ?? false,
    info: tab.data,
    params: tab.params ?? {},
  });
  if (position > 0) moveLink(link, position);
  return link;
}

export function moveLink(link: TableTabLink, pos: number): void {
  const params = { ...link.params, queryParams: { ...link.params.queryParams, pos } };
  Object.assign(link, { index: pos, id: pos, params });
}

/** Returns how the tab's URL names its record: "./12/info" as well as "./user/ana.ruiz/general". */
export function recordIn({ type, url }: TableTabLink): string {
  const segments = url.split('/').slice(1);
  return segments[segments[0] === type ? 1 : 0];
}
