import { Injectable } from '@angular/core';
import { live } from '@core/live';
import { tabSchemas } from './tab-schemas';
import type { TabBarItem, TabSchemaContext } from './tab-schemas';

/** The tabs of all section tab bars. */
@Injectable({ providedIn: 'root' })
export class GlobalTabsService {
  /** A screen may replace a list. If two records can be open at once, pass each bar its own list instead. */
  readonly schemaNavTabs = live(tabSchemas());

  /** Returns the tabs available to this club and user. Without a context, conditional tabs are left out. */
  getSchemaByType(name: string, context: TabSchemaContext | null = null): TabBarItem[] {
    return this.getTabs(this.schemaNavTabs[name] ?? [], context);
  }

  getTabs(tabs: readonly TabBarItem[], context: TabSchemaContext | null): TabBarItem[] {
    return tabs.filter(
      ({ module, condition }) =>
        (!module || context?.clubsService.hasActiveModule(module)) && (!condition || (context && condition(context))),
    );
  }
}
