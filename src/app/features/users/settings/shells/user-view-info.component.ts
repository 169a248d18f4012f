/*
 * Puts the name of the person and a row of tabs above the nested pages. The tabs are built once in
 * the constructor, with the first one leading back to the list of supervised people. The name and
 * the page title follow the held person instead.
 */
import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { AppService } from '@core/services/app.service';
import { GlobalTabsService } from '@layout/navbar-tabs/global-tabs.service';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import type { TabBarItem } from '@layout/navbar-tabs/tab-schemas';
import { provideEmbeddedScreens, usePage } from '@layout/use-page';
import { followPerson, injectPerson, keepInSlot, shortNameOf } from '../../person/person';

/** The tabs around the pages of somebody in a tutor's care. */
@Component({
  selector: 'app-user-view-info',
  imports: [NavbarTabsComponent, RouterOutlet],
  providers: [provideEmbeddedScreens()],
  template: '<p>{{ name() }}</p><app-navbar-tabs [tabs]="tabs" /><router-outlet />',
  styles: `
    p {
      margin: 0 0 var(--space-3);
      font-size: var(--text-2xl);
      font-weight: 700;
    }
    @media (max-width: 959.98px) {
      p {
        display: none;
      }
    }
  `,
})
export default class UserViewInfoComponent {
  private readonly person = injectPerson();

  protected readonly name = computed(() => shortNameOf(this.person.held()));
  protected readonly tabs: TabBarItem[];

  constructor() {
    // The username comes from the parent route and is read once, so the list address stays the
    // same while this shell exists.
    const list = `/user/${inject(ActivatedRoute).snapshot.parent?.params['username']}/settings/supervised`;
    const [back, ...pages] = inject(GlobalTabsService).schemaNavTabs['navbarViewUser'];
    // The first tab of the schema has to be the back tab, as its link is replaced. Spreading it
    // into a new object leaves the shared schema unchanged for other users of it.
    this.tabs = [{ ...back, link: list }, ...pages];
    // Tabs that the last public profile had hidden do not apply here.
    inject(AppService).setNavScheme([]);
    keepInSlot(this.person);
    followPerson(this.person);
    usePage(() => ({ title: this.name(), backLink: false, customBackLink: list, bottomItem: 'more' }));
  }
}
