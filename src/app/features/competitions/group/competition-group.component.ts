/*
 * Shows one group of a competition and offers to edit it, choose its teams, delete it or go to
 * another group. The phases are loaded with their groups for the whole competition, and the group
 * on screen is looked up in them by the route's id. The phase found this way is what the request
 * for the teams waits for. Moving to another group therefore changes only the lookup and the
 * teams, while the phases stay loaded.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { followingResource } from '@core/requests/following-resource';
import type { CompetitionGroupRecord, Id } from '@core/records';
import { CompetitionGroupClasificationComponent } from '@features/games/shared/standings/competition-group-clasification.component';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import type { Entries, RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import { competitionLink } from '../competition-links';
import { CompetitionGameListComponent } from '../games/competition-game-list.component';
import { openDeleteDialog, openEditGroupDialog, openGroupTeamsDialog } from '../open-dialogs';
import type { GroupData } from '../open-dialogs';
import { canEdit, injectViewer } from '../organizer-rights';
import { CompetitionPhasesListComponent } from '../phases/competition-phases-list.component';
import { phasesWithGroups } from '../phases/phases-with-groups';
import { BoxComponent } from '../ui/box.component';
import { BreadcrumbsComponent } from '../ui/breadcrumbs.component';
import { injectCompetition, injectOrganizer } from '../viewed-records';

/** The page of a group: its standings and games. The screen stays when the URL names another group. */
@Component({
  selector: 'app-competition-group',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    BoxComponent,
    BreadcrumbsComponent,
    CompetitionGameListComponent,
    CompetitionGroupClasificationComponent,
    CompetitionPhasesListComponent,
    LoadStateComponent,
    MatButton,
    RowMenuComponent,
    TranslatePipe,
  ],
  templateUrl: './competition-group.component.html',
  styleUrl: '../ui/page.scss',
})
export default class CompetitionGroupComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly viewer = injectViewer();

  /** The route parameter. */
  readonly groupId = input.required<Id>();

  protected readonly organization = injectOrganizer();
  protected readonly competition = injectCompetition();
  /**
   * Read once at creation, so the URL and the requests below keep to this competition. Fields are
   * initialized in order: this one must follow `competition` and precede `competitionUrl`.
   */
  private readonly competitionId = this.competition().id;
  protected readonly competitionUrl = competitionLink(this.organization().id, this.competitionId);
  protected readonly canEdit = computed(() => canEdit(this.organization(), this.viewer));

  protected readonly phases = followingResource(['competition', 'game', 'team'], {
    stream: () => phasesWithGroups(this.apiCompetitionsService, this.competitionId),
  });
  /**
   * Pairs each group with its phase before searching, because the dialogs and the teams request
   * need both. If one phase holds groups 4 and 5 and the next holds 6, the id '6' yields the
   * second phase with group 6. Without loaded phases, or with an id that none of them has, the
   * result is undefined.
   */
  protected readonly shown = computed<GroupData | undefined>(() =>
    (this.phases.hasValue() ? this.phases.value() : [])
      .flatMap((phase) => phase.groups.map((group) => ({ phase, group })))
      .find(({ group }) => group.id === this.groupId()),
  );
  /**
   * Reduced to the bare id so that reloaded phases, which are new objects, do not count as a
   * change for `teams` while the id stays the same.
   */
  private readonly phaseId = computed(() => this.shown()?.phase.id);
  protected readonly teams = followingResource(['competition', 'game', 'team'], {
    // Undefined until the group has been found among the phases, because the request for its teams
    // needs the phase id too.
    params: () => (this.phaseId() ? { phase: this.phaseId(), group: this.groupId() } : undefined),
    stream: ({ params }) =>
      this.apiCompetitionsService.getCompetitionPhaseGroupsTeams(params.group, this.competitionId, params.phase),
  });

  constructor() {
    usePage({ title: 'global.title.competitions' });
  }

  protected menuOf(shown: GroupData): Entries<RowAction> {
    // A group that has games keeps its teams, unless the viewer is a super user. With 3 games,
    // other viewers see the teams entry disabled with a hint, while editing and removing stay
    // available.
    const isFixed = shown.group.game > 0 && !this.viewer.isSuper;
    return [
      {
        text: 'module.competition.edit_group',
        icon: 'fas fa-pen',
        run: () => openEditGroupDialog(this.injector, shown),
      },
      {
        text: 'module.competition.teams_admin',
        icon: 'fas fa-gears',
        run: () => this.chooseTeams(shown),
        ...(isFixed && { disabled: true, hint: 'module.competition.group_has_games' }),
      },
      { text: 'global.button.remove', icon: 'fas fa-trash', danger: true, run: () => this.remove(shown) },
    ];
  }

  protected chooseTeams(shown: GroupData): void {
    void openGroupTeamsDialog(this.injector, shown);
  }

  /**
   * Choosing the group already on screen would lead to the same URL, so its teams are read again
   * instead. Another group changes the route parameter, and `shown` and `teams` follow from that.
   */
  protected goToGroup({ id }: CompetitionGroupRecord): void {
    if (id === this.groupId()) this.teams.reload();
    else void this.globalVars.navigate(competitionLink(this.organization().id, this.competitionId, id));
  }

  /**
   * Deleting a group takes the ids of its competition and phase as well. After a deletion this
   * page has no group left to show, so it gives way to the competition's page; a cancelled dialog
   * leaves the user here.
   */
  private async remove({ phase, group }: GroupData): Promise<void> {
    const ids = { competitionId: this.competitionId, phaseId: phase.id, groupId: group.id };
    if (await openDeleteDialog(this.injector, group.title, { type: 'delete-group', ...ids })) {
      await this.globalVars.navigate(this.competitionUrl);
    }
  }
}
