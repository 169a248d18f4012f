/*
 * Shows the club's redirections as a table and passes each action on to the desk, which holds the
 * list and opens the dialogs. Clicks arrive by three ways: the add button by its broadcast key, a
 * click on a row, and the menu of a row. The table reads its rows from the desk's signal, so a new
 * list there shows up without further calls.
 */
import { Component, inject } from '@angular/core';
import type { UrlRedirection } from '@core/records';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { RedirectionDesk } from './redirection-desk.service';

/**
 * A function rather than a constant, because the row menu has to call the desk of this very page.
 */
const tableSettings = (desk: RedirectionDesk): TableConfigPrototype<UrlRedirection> => ({
  title: 'redirections',
  noDataMessage: 'redirections',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
  class: 'full-height-padding-zaldek-table',
  showTotalResults: true,
  rowClickEvent: true,
  buttonsDesktop: [
    { type: 'filter' },
    {
      type: 'primary',
      icon: 'fas fa-plus',
      text: 'module.club_settings.add_redirection',
      broadcastKey: 'add_redirection',
    },
  ],
  columns: {
    oldUrl: { title: 'old_url', configTitle: 'old_url', sort: true, filter: true },
    newUrl: { title: 'new_url', configTitle: 'new_url', class: 'long-text', sort: true, filter: true },
    actions: menuColumn((row) => [
      { text: 'module.club.edit_redirection', icon: 'fas fa-pen', run: () => desk.editRedirection(row) },
      {
        text: 'module.club.remove_redirection',
        icon: 'far fa-trash-can',
        danger: true,
        // Needs no question here, as the desk asks for confirmation itself.
        run: () => desk.deleteRedirection(row),
      },
    ]),
  },
});

/** Keeps the addresses of the club's former site alive. */
@Component({
  selector: 'app-club-redirections-config',
  imports: [AlertsComponent, LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (desk.redirections()) {
      <app-alerts type="info" mensaje="module.club_settings.redirection_info" />
      <app-zaldek-table
        [settings]="settings"
        [source]="rows"
        (onButtonClicked)="$event === 'add_redirection' && desk.addRedirection()"
        (onRowClicked)="desk.editRedirection($event)"
      />
    } @else {
      <app-load-state [of]="desk.loading" />
    }
  `,
  styles: `
    app-alerts {
      display: block;
      margin-bottom: var(--space-4);
    }
  `,
  providers: [RedirectionDesk],
})
export default class ClubRedirectionsConfigComponent {
  /**
   * Provided by this component, so each opened page gets a desk of its own. It must stay the first
   * field, since the next one reads it while the class is being set up.
   */
  protected readonly desk = inject(RedirectionDesk);
  protected readonly settings = tableSettings(this.desk);
  /**
   * The list is null only until the first load. An empty array is truthy in the template, so a
   * club without redirections still gets the table and its add button.
   */
  protected readonly rows = sourceOf(() => this.desk.redirections() ?? []);

  constructor() {
    usePage({ title: 'global.title.redirections' });
  }
}
