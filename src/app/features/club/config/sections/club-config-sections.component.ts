/*
 * Shows the club's sport sections either as a table or as a list to be put in order, and leaves
 * all changes to the desk. Until the sections have a value, the loading state takes the place of
 * both. A signal chooses the view: the order button leaves the table, and the toolbar's back event
 * returns to it. Both views read the same sections from the desk, so they need no syncing.
 */
import { Component, inject, signal } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { SportSectionRecord } from '@core/records';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { orderButton, OrderToolbarComponent } from '@shared/ordering/order-toolbar.component';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { TableButtonsComponent } from '@shared/zaldek-table/header/table-buttons.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { visibilityRules } from '@shared/zaldek-table/selection-actions';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { TableButton, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { SectionDesk } from './section-desk.service';

/**
 * Used twice, in the table's header and in the toolbar of the ordering view.
 */
const addButton: TableButton = {
  type: 'primary',
  icon: 'fas fa-plus',
  text: 'module.club_settings.add_section',
  broadcastKey: 'add',
};

/**
 * Each rule gives null if the action is allowed, or else the key of the text that says why not.
 * The actions on several rows use all three, the menu of a single row only the one for removing.
 */
const rules = {
  ...visibilityRules(({ visibility }: SportSectionRecord) => visibility),
  // A section with deleteable false yields the text about its teams, and its row menu then has no
  // entry for removing.
  remove: ({ deleteable }: SportSectionRecord) => (deleteable ? null : 'module.club_settings.section_has_teams'),
};

/**
 * Takes the desk as a parameter because the entries of the row menu call it directly.
 */
const tableSettings = (desk: SectionDesk): TableConfigPrototype<SportSectionRecord> => ({
  title: 'sections',
  noDataMessage: 'no_sections_found',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
  class: 'full-height-padding-zaldek-table',
  showTotalResults: true,
  buttonsDesktop: [orderButton, addButton],
  multipleSelect: {
    sections: [
      {
        actions: [
          { type: 'custom', text: 'global.common.activate', broadcastKey: 'activate', refusalOf: rules.show },
          { type: 'custom', text: 'global.common.deactivate', broadcastKey: 'deactivate', refusalOf: rules.hide },
          { type: 'custom', text: 'global.common.remove', broadcastKey: 'remove', refusalOf: rules.remove },
        ],
      },
    ],
  },
  columns: {
    actions: menuColumn(
      (row) => [
        {
          text: row.visibility ? 'global.common.deactivate' : 'global.common.activate',
          icon: row.visibility ? 'fas fa-eye-slash' : 'fas fa-eye',
          // One method serves both directions; only the text and the icon depend on whether the
          // row is visible now.
          run: () => desk.disableSection(row),
        },
        { text: 'module.club.edit_section', icon: 'fas fa-pen', run: () => desk.editSection(row) },
        !rules.remove(row) && {
          text: 'module.club.remove_section',
          icon: 'far fa-trash-can',
          danger: true,
          // Offered only where the rule for removing has no objection, so the menu agrees with the
          // action on several rows.
          run: () => desk.deleteSection(row),
        },
      ],
      ({ visibility }) => [!visibility && { text: 'global.table.hidden_row', icon: 'fas fa-eye-slash' }],
    ),
    name: { title: 'name', sort: true, filter: true },
    numTeams: { title: 'teams', type: 'number', sort: true, filter: true, filterType: { type: 'number' } },
  },
});

/** The club's sport sections, as a table or as a list to be put in order. */
@Component({
  selector: 'app-club-config-sections',
  imports: [LoadStateComponent, OrderToolbarComponent, OrderTreeComponent, TableButtonsComponent, ZaldekTableComponent],
  template: `
    @if (!desk.loading.hasValue()) {
      <app-load-state [of]="desk.loading" />
    } @else if (tableView()) {
      <app-zaldek-table
        #table
        [settings]="settings"
        [source]="rows"
        (onButtonClicked)="selectAction($event)"
        (onSelectAllActionClicked)="table.clearAfter(desk.selectMultipleAction($event))"
      />
    } @else {
      <app-order-toolbar (back)="tableView.set(true)">
        <app-table-buttons [settings]="orderButtons" [narrow]="globalVars.isMobile()" (pressed)="desk.addSection()" />
      </app-order-toolbar>
      <app-order-tree [rows]="desk.sections()" (reordered)="desk.reorder($event)" (opened)="desk.editSection($event)" />
    }
  `,
  providers: [SectionDesk],
})
export default class ClubConfigSectionsComponent {
  protected readonly globalVars = inject(GlobalVars);
  /**
   * Has to be set before the settings and the rows, which read it while the class is being set up.
   */
  protected readonly desk = inject(SectionDesk);

  protected readonly settings = tableSettings(this.desk);
  protected readonly orderButtons = { buttonsDesktop: [addButton] };
  /**
   * The signal itself is handed over, not its present value, so that the table follows later
   * changes.
   */
  protected readonly rows = sourceOf(this.desk.sections);
  /**
   * The page opens with the table, and the choice lasts only as long as this component.
   */
  protected readonly tableView = signal(true);

  constructor() {
    usePage({ title: 'global.title.sections' });
  }

  /**
   * Every key but 'order' counts as adding, which fits the two buttons of the header. A third
   * button would need a branch of its own, or pressing it would add a section.
   */
  protected selectAction(key: ButtonEvent): void {
    if (key === 'order') this.tableView.set(false);
    else void this.desk.addSection();
  }
}
