/*
 * Describes the tables of players and coaches and opens the page for adding a member. The
 * component provides RosterDesk itself, so the page and its action cells share one instance, which
 * ends with the page. On creation it also stores its own path in TeamService as the place to
 * return to.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { pathOf } from '@core/back-history';
import { TeamService } from '@core/services/team.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { MenuTriggerDirective } from '@shared/menu-trigger.directive';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { TeamCoachActionsCellComponent, TeamPlayerActionsCellComponent } from './roster-actions-cells';
import { RosterDesk } from './roster-desk.service';
import type { RosterCoachRow, RosterPlayerRow } from './roster-rows';

/**
 * Both tables spread this into an object of their own, so a change to one table's column cannot
 * reach the other.
 */
const image = { type: 'custom', class: 'column-xs', renderComponent: CustomRenderImageItemComponent } as const;
/**
 * The const assertion keeps the type as the literal 'text'; without it the property would widen to
 * string.
 */
const text = (title: string) => ({ title, type: 'text', sort: true }) as const;
const figure = (title: string) => ({ title, type: 'number', sort: true }) as const;

/** The players and coaches of a team, for those who manage it. */
@Component({
  selector: 'app-team-members-edit',
  imports: [
    LoadStateComponent,
    MatButton,
    MatMenu,
    MatMenuItem,
    MenuTriggerDirective,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  providers: [RosterDesk],
  templateUrl: './team-members-edit.component.html',
  styles: `
    header {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
    }

    section {
      margin-block: var(--space-3) var(--space-5);
    }

    section h2 {
      font-size: var(--text-l);
    }
  `,
})
export default class TeamMembersEditComponent {
  private readonly globalVars = inject(GlobalVars);
  private readonly teamService = inject(TeamService);
  /**
   * Has to stay above coachSettings, whose initializer reads canManage from it.
   */
  protected readonly desk = inject(RosterDesk);

  /**
   * The route "roster" sets the layout to admin and so gives false, while "roster/edit" sets none
   * of its own. The snapshot is read once, which is enough because the two are separate routes.
   */
  protected readonly hasTitle = inject(ActivatedRoute).snapshot.data['layout'] !== 'admin';
  /**
   * Apart from actions, the column keys are field names of RosterPlayerRow, so a renamed field
   * needs a renamed column. The order within a spread matters: laterality first takes the settings
   * of a text column and then replaces the type, because its rows hold a code to be translated.
   */
  protected readonly playerSettings: TableConfigPrototype<RosterPlayerRow> = {
    title: 'players',
    rowClickEvent: true,
    noDataMessage: 'no_player_found',
    columns: {
      actions: { type: 'custom', renderComponent: TeamPlayerActionsCellComponent },
      image: { ...image },
      number: { ...figure('dorsal'), class: 'column-xs' },
      fullname: text('person'),
      position: text('position'),
      secondPosition: text('secondPosition'),
      thirdPosition: text('thirdPosition'),
      laterality: { ...text('laterality'), type: 'text-translate', translationModule: 'global.common.lateralityTypes' },
      height: figure('height'),
      weight: figure('weight'),
      wingspan: figure('wingspan'),
    },
  };
  /**
   * The whole actions column depends on canManage, since the coach menu does not check it. The
   * players keep theirs, as it has entries for everyone who sees the page.
   */
  protected readonly coachSettings: TableConfigPrototype<RosterCoachRow> = {
    title: 'coaches',
    isFurtherTable: true,
    rowClickEvent: true,
    noDataMessage: 'no_result_found',
    columns: {
      actions: { type: 'custom', renderComponent: TeamCoachActionsCellComponent, hidden: !this.desk.canManage },
      image: { ...image },
      fullname: text('person'),
      position: text('position'),
    },
  };

  constructor() {
    // The query is left out, because the tab's position may have changed by the time a page returns here.
    this.teamService.setUrl(pathOf(inject(Router).url));
  }

  /**
   * Goes straight to the page for existing users and skips the choice between the two ways. For
   * team 12 and coaches the address is /admin/teams/list/12/roster/add/user#coaches.
   */
  protected add(fragment: 'players' | 'coaches'): void {
    void this.globalVars.navigate(['/admin/teams/list', this.teamService.getTeamId(), 'roster/add/user'], { fragment });
  }
}
