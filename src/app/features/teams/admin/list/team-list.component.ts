/*
 * Shows the desk's blocks section by section and turns presses in the toolbar into changes of the
 * desk, requests or navigation. The component provides the TeamDesk itself, so that state lives as
 * long as the page and is shared with the cells and the expansion panel. A choice in the toolbar
 * only sets a signal of the desk; the desk then reads the teams again, and the computed values
 * here follow. A query in the address is used by the desk first and removed after the first
 * render.
 */
import { afterNextRender, Component, computed, inject, Injector, untracked } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { AuthService } from '@core/services/auth.service';
import { usePage } from '@layout/use-page';
import { attempt } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { orderButton, OrderToolbarComponent } from '@shared/ordering/order-toolbar.component';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import { TableButtonsComponent } from '@shared/zaldek-table/header/table-buttons.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { selectionActions, visibilityRules } from '@shared/zaldek-table/selection-actions';
import type { TableButton, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { watchNarrow } from '@shared/zaldek-table/watch-narrow';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { allSections, TeamDesk } from './team-desk.service';
import { TeamListExpansionPanelComponent } from './team-list-expansion-panel.component';
import { TeamRowActionsCellComponent } from './team-row-actions-cell.component';
import type { TeamListRow } from './team-rows';

/** The teams of one season, in one table per section. */
@Component({
  selector: 'app-team-list',
  imports: [
    LoadStateComponent,
    OrderToolbarComponent,
    OrderTreeComponent,
    TableButtonsComponent,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  providers: [TeamDesk],
  templateUrl: './team-list.component.html',
  styles: `
    :host {
      display: grid;
      gap: var(--space-5);
      grid-template-columns: minmax(0, 1fr);
      padding-top: var(--space-2);
    }

    /* Both selects and the button fit one line of a phone. */
    app-table-buttons {
      --select-basis: 7rem;
      --select-order: 0;
    }

    h2 {
      margin-bottom: var(--space-2);
    }

    .empty {
      color: var(--ink-soft);
    }

    .fa-eye-slash {
      color: var(--ink-soft);
      font-size: var(--text-m);
    }
  `,
})
export class TeamListComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly isSuperAdmin = inject(AuthService).isSuperAdmin();
  private readonly translate = inject(TranslateService);
  protected readonly desk = inject(TeamDesk);

  protected readonly allSections = allSections;
  protected readonly isNarrow = watchNarrow();
  protected readonly showsHeadings = computed(() => {
    const { blocks, sections, sectionId } = this.desk;
    // With a single section its heading would say nothing new, unless there is also a block
    // without an id. That one holds teams of no section, and the headings are then needed to tell
    // the two apart.
    const isOnlySection = sections.value()?.length === 1 && blocks.value()?.every(({ id }) => id);
    return sectionId() === allSections && !isOnlySection;
  });
  protected readonly settings = tableSettings(this.desk.isAdministrator);
  /**
   * The same settings apart from one flag, so a change to the columns above reaches every table.
   */
  protected readonly furtherSettings = { ...this.settings, isFurtherTable: true };
  /**
   * Passes over blocks without rows. It is undefined if all of them are empty or nothing has
   * loaded.
   */
  protected readonly firstTable = computed(() =>
    this.desk.blocks.value()?.find(({ teamsTableData }) => teamsTableData.data.length),
  );
  protected readonly toolbar = computed(() => {
    const { seasons, sections } = this.desk;
    // The selectors take their options and defaults from both lists, so there is no toolbar before
    // both have loaded.
    if (!seasons.hasValue() || !sections.hasValue()) return null;
    // The defaults are read with untracked, so the toolbar is built again when the lists change
    // but not with each choice. Otherwise every pick in a selector would replace the buttons in
    // use.
    const buttons: TableButton[] = [
      {
        type: 'selector',
        broadcastKey: 'season',
        placeholder: 'global.placeholder.season',
        options: seasons.value().all.map(({ id, title }) => ({ name: title, value: id })),
        default: untracked(this.desk.season)?.id,
      },
      {
        type: 'selector',
        broadcastKey: 'section',
        placeholder: 'global.placeholder.section',
        options: [
          { name: 'global.common.all_a', value: allSections },
          ...sections.value().map(({ id, name }) => ({ name, value: id })),
        ],
        default: untracked(this.desk.sectionId),
        // With one section the desk stays on allSections, and there is nothing to choose.
        condition: () => sections.value().length > 1,
      },
      {
        type: 'primary',
        broadcastKey: 'add',
        text: 'module.teams.new_team',
        icon: 'fas fa-plus',
        condition: () => this.desk.isAdministrator,
      },
    ];
    return { buttonsDesktop: this.isSuperAdmin ? [...buttons, superAdminMenu] : buttons };
  });

  constructor() {
    // Passed as a function because the season is not known at first. Until it is, there is no
    // title to translate and the result is null.
    usePage(() => {
      const season = this.desk.season()?.title;
      return season ? { title: this.translate.instant('global.title.season_teams', { season }) } : null;
    });
    // The desk has read the query, which would otherwise contradict later choices.
    const { queryParams, firstChild } = inject(ActivatedRoute).snapshot;
    // With a child route open, navigating to the plain list address would close that child, so the
    // query is left alone.
    if (Object.keys(queryParams).length && !firstChild) {
      afterNextRender(async () => {
        // replaceUrl swaps the current history entry, so a step back does not return to the
        // address with the query. The desk then remembers the season and section, which the
        // address no longer carries.
        await this.globalVars.navigate('/admin/teams/list', { replaceUrl: true });
        this.desk.remember();
      });
    }
  }

  protected onToolbar(pressed: ButtonEvent): void {
    // A selector reports an object with its key and new value, a plain button just its key as a
    // string.
    if (typeof pressed !== 'string') {
      // 'season' sets wantedSeason and the other selector sets sectionId. choice is computed
      // afresh when it is read, so remember already keeps the new value.
      (pressed.key === 'season' ? this.desk.wantedSeason : this.desk.sectionId).set(pressed.event.value);
      this.desk.remember();
    } else if (pressed === 'update-results') {
      void attempt(this.injector, this.apiCompetitionsService.BSUpdateGames());
    } else {
      // Only a new team takes the season and section along. With season '7' and all sections,
      // 'add' opens /admin/teams/add?seasonId=7, while 'import' opens /admin/teams/import without
      // a query.
      const queryParams = pressed === 'add' ? this.desk.choice() : undefined;
      void this.globalVars.navigate(['/admin/teams', pressed], { queryParams });
    }
  }
}

/**
 * The key 'import' doubles as the last part of the address that onToolbar opens, so it has to
 * match a route, whereas 'update-results' is caught before and sends a request. Declaring this
 * below the class works because the toolbar is computed only after the whole module has run.
 */
const superAdminMenu: TableButton = {
  type: 'list',
  options: [
    { broadcastKey: 'import', text: 'module.teams.import_team', icon: 'fas fa-file-import' },
    { broadcastKey: 'update-results', text: 'module.teams.update_results', icon: 'fas fa-download' },
  ],
};

/**
 * Administrators get the order button and the selection of rows with its show and hide actions.
 * The columns, the filter and the expansion panel are the same for everyone.
 */
function tableSettings(isAdministrator: boolean): TableConfigPrototype<TeamListRow> {
  const sorted = { sort: true, filter: true };
  // Shared by both number columns. Here as const keeps values such as 'number' and 'line' as
  // literal types instead of widening them to string.
  const count = { type: 'number', role: 'line', class: 'column-xs', ...sorted } as const;
  return {
    title: 'teams',
    showTotalResults: true,
    noDataMessage: 'no_teams_found',
    showFilters: false,
    expansionPanel: { showExpansion: true, renderComponent: TeamListExpansionPanelComponent },
    buttonsDesktop: [{ type: 'filter' }, { ...orderButton, condition: () => isAdministrator }],
    multipleSelect: {
      showMultipleSelect: isAdministrator,
      sections: [{ actions: selectionActions(visibilityRules(({ visibility }: TeamListRow) => visibility)) }],
    },
    columns: {
      actions: { type: 'custom', renderComponent: TeamRowActionsCellComponent, stickedFront: true, hideSticky: true },
      // Shares of the width, and not of the texts, so that the tables of all sections line up.
      name: { title: 'name', configTitle: 'name', type: 'text', class: 'column-25', ...sorted },
      description: {
        title: 'description',
        configTitle: 'editableName',
        type: 'html',
        role: 'line',
        class: 'long-text later column-wide',
        ...sorted,
      },
      numPlayers: { title: 'players', configTitle: 'players', ...count },
      numCoaches: { title: 'coaches', configTitle: 'coaches', ...count },
    },
  };
}
