import { afterNextRender, computed, EnvironmentInjector, inject, InjectionToken } from '@angular/core';
import type { Injector, Signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { slotOf } from '../guards/route-parameters';
import { closedPosition } from './table-tab';
import type { TableTab, TableTabLink } from './table-tab';

/** The tab that a screen is shown in. Provided to the tab's screen and to every page in its outlet. */
export const RECORD_TAB = new InjectionToken<TableTabLink>('RECORD_TAB');

export interface RecordTab<Info> {
  link: TableTabLink<Info>;
  /** The `data` that the tab was opened with. */
  info: Info;
  /** Closes this tab, wherever it is by now, and reloads the list. Safe to call after the screen is gone. */
  close(): void;
  /** Closes this tab because somebody else has deleted its record, and says so. */
  drop(): void;
}

/** Returns the tab of a screen that is only ever shown in one. */
export function injectRecordTab<Info = unknown>(): RecordTab<Info> {
  const link = inject(RECORD_TAB) as TableTabLink<Info>;
  const appService = inject(AppService);
  return {
    link,
    info: link.info,
    close: () =>
      link.id === closedPosition
        ? appService.broadcast('reloadTable', true)
        : appService.broadcast('deleteTab', link.id),
    drop: () => link.id !== closedPosition && appService.broadcast('recordGone', link),
  };
}

/**
 * Returns the holder slot of this page: the query parameter `pos`, else the route data `pos`, else 0. Read it at each
 * use, because it changes when an earlier tab closes.
 */
export function injectSlot(): Signal<number> {
  // The tab is renumbered together with the holders, while the query only follows with the next navigation.
  const link = inject(RECORD_TAB, { optional: true });
  if (link) return computed(() => link.id);
  const route = inject(ActivatedRoute);
  const router = inject(Router);
  return computed(() => {
    router.lastSuccessfulNavigation();
    return slotOf(route.snapshot);
  });
}

/** Goes to a list and opens a tab above it. Returns false if the list could not be opened. */
export async function openRecordTab(injector: Injector, listAddress: string, tab: TableTab): Promise<boolean> {
  // The caller's injector may be destroyed by the navigation.
  const appService = injector.get(AppService);
  const environment = injector.get(EnvironmentInjector);
  if (!(await injector.get(GlobalVars).navigate(listAddress))) return false;
  // A strip below an outlet that is new itself only exists after the next render.
  await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: environment }));
  appService.broadcast('addNewTab', tab);
  return true;
}
