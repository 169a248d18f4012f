/*
 * Shows the menu of one language as a tree and turns presses on buttons and rows into calls on the
 * desk, which holds the chosen language and carries out the actions. What a row offers depends on
 * its kind, its children and its state. A disabled removal comes with a hint that gives the
 * reason.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { insideClubSite, isAbsolute, isSafeLink, withScheme } from '@core/addresses';
import { ClubsService } from '@core/services/clubs.service';
import { GlobalVars } from '@globals/globals.variable';
import { showsByItself } from '@layout/site-menu/site-menu';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import { TableButtonsComponent } from '@shared/zaldek-table/header/table-buttons.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { languageSelector } from '@shared/zaldek-table/language-controls';
import type { TableButton } from '@shared/zaldek-table/table-settings';
import { MenuDesk } from './menu-desk.service';
import { kindOf, linkOf } from './menu-item';
import type { ContentMenuRow } from './menu-item';

/**
 * Has a key for each kind that `kindOf` returns, so the lookup in `iconOf` needs no fallback.
 * Built-in items get no icon.
 */
const icons = { link: 'fas fa-link', page: 'far fa-file', category: 'fas fa-tag', builtIn: '' };

/** The editor of the site menu: a tree of two levels, one per language. */
@Component({
  selector: 'app-wordpress-admin-menu-list',
  imports: [
    AlertsComponent,
    LoadStateComponent,
    OrderTreeComponent,
    RowMenuComponent,
    TableButtonsComponent,
    TranslatePipe,
  ],
  templateUrl: './wordpress-admin-menu-list.component.html',
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }

    i {
      color: var(--ink-soft);
    }
  `,
  providers: [MenuDesk],
})
export default class WordpressAdminMenuListComponent {
  private readonly clubsService = inject(ClubsService);
  protected readonly globalVars = inject(GlobalVars);
  /**
   * Provided by this component, so each instance of the editor has a desk of its own. It must stay
   * above `buttons`, whose initializer already reads it.
   */
  protected readonly desk = inject(MenuDesk);

  protected readonly buttons: TableButton[] = [
    languageSelector(this.clubsService.getClubLanguages(), this.desk.actualLanguage),
    { type: 'primary', icon: 'fas fa-plus', text: 'global.button.add_link', broadcastKey: 'add' },
  ];
  protected readonly titleOf = ({ title }: ContentMenuRow) => title;
  /**
   * The kind is read from `row.menu`, because the row itself does not carry the item's `type`.
   */
  protected readonly iconOf = ({ menu }: ContentMenuRow) => icons[kindOf(menu)];

  constructor() {
    usePage({ title: 'global.title.menu' });
  }

  /**
   * The language selector sends an object with the chosen value. Anything else is taken as the
   * press on "add", so another button with a plain key would need its own branch.
   */
  protected press(button: ButtonEvent): void {
    if (typeof button === 'object') this.desk.actualLanguage.set(button.event.value);
    else this.desk.newMenu();
  }

  protected actionsOf(row: ContentMenuRow): RowAction[] {
    const href = this.hrefOf(row);
    // Serves twice: it locks the switch between show and hide, and it explains why a built-in item
    // of this sort cannot be removed.
    const ownRule = showsByItself(row) ? 'module.wordpress.shows_with_registrations' : undefined;
    const builtIn = kindOf(row.menu) === 'builtIn' ? (ownRule ?? 'module.wordpress.cant_remove') : undefined;
    // Children take precedence over the built-in reason. A built-in row that shows by itself and
    // has two children gives the submenu hint on removal, but its own rule on the switch.
    const hint = row.children.length ? 'module.wordpress.cant_remove_submenu' : builtIn;
    return [
      { text: 'global.common.show_link', icon: 'fas fa-arrow-up-right-from-square', href, disabled: !href },
      {
        text: row.show ? 'global.common.hide' : 'global.common.show',
        icon: row.show ? 'fas fa-eye-slash' : 'fas fa-eye',
        disabled: row.updatingStatus || !!ownRule,
        hint: ownRule,
        // Passes the state to reach, not the present one: a visible row asks for false.
        run: () => this.desk.statusMenu(row, !row.show),
      },
      { text: 'global.common.edit', icon: 'fas fa-pen', run: () => this.desk.editMenu(row) },
      {
        text: 'global.common.remove',
        icon: 'far fa-trash-can',
        danger: !hint,
        disabled: !!hint,
        hint,
        run: () => this.desk.deleteMenu(row),
      },
    ];
  }

  /**
   * Returns undefined for an absolute link that `isSafeLink` rejects, which disables "show link"
   * in `actionsOf`. A link that is not absolute after the conversion counts as a path of the
   * application and gets the language added.
   */
  private hrefOf(row: ContentMenuRow): string | undefined {
    const link = insideClubSite(withScheme(linkOf(row)), this.clubsService.getClubData()?.clubUrl);
    if (!isAbsolute(link)) return this.globalVars.setLanguageInUrl(link);
    return isSafeLink(link) ? link : undefined;
  }
}
