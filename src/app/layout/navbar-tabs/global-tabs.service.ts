import { Injectable } from '@angular/core';
import { live } from '@core/live';
import { tabSchemas } from './tab-schemas';
import type { TabBarItem, TabSchemaContext } from './tab-schemas';

/** The tabs of all section tab bars. */
@Injectable({ providedIn: 'root' })
export class GlobalTabsService {
  /** A screen may replace a list; two records open at once should rather hand the bar a list each. */
  readonly schemaNavTabs = live(tabSchemas());

  /** The tabs that this club and person have. Without a context only those that everybody has. */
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
