import { Component, computed, effect, inject, input } from '@angular/core';
import { pathOf } from '@core/back-history';
import type { Id } from '@core/records';
import { GlobalTabsService } from '../navbar-tabs/global-tabs.service';
import { NavbarTabsComponent } from '../navbar-tabs/navbar-tabs.component';
import type { TabBarItem } from '../navbar-tabs/tab-schemas';
import { currentAddress } from '../navigation/current-address';
import { RECORD_TAB } from './record-tab';

/** The tab bar of a record's pages. It belongs in the tab's screen, and makes the tab reopen the page last shown. */
@Component({
  selector: 'app-record-tab-bar',
  imports: [NavbarTabsComponent],
  template: '<app-navbar-tabs [tabs]="items()" [params]="params()" />',
})
export class RecordTabBarComponent {
  private readonly globalTabs = inject(GlobalTabsService);
  private readonly link = inject(RECORD_TAB);
  private readonly address = currentAddress();

  /** The record's URL relative to the strip's host route, such as "./user/ana.ruiz". */
  readonly base = input.required<string>();
  /** The name of a schema of `GlobalTabsService`, or a list of the screen's own. */
  readonly tabs = input.required<string | TabBarItem[]>();
  /** `id` is the registration whose requests the badge counts. */
  readonly params = input<{ id?: Id } | null>(null);

  protected readonly items = computed(() => {
    const tabs = this.tabs();
    return (typeof tabs === 'string' ? this.globalTabs.schemaNavTabs[tabs] : tabs).map((tab) => ({
      ...tab,
      link: `${this.base()}/${tab.link.split('/').at(-1)}`,
      params: { pos: this.link.id },
      skipChangeLocation: true,
    }));
  });

  constructor() {
    // Follows the address instead of the clicks, so that a page that was refused is not remembered.
    effect(() => {
      const path = decodeURIComponent(pathOf(this.address()));
      const shown = this.items().find(({ link }) => path.endsWith(link.slice(1)));
      if (shown) this.link.lastUrl = shown.link;
    });
  }
}
