/*
 * Lists the teams handed in by the parent and, for viewers who may edit, opens the dialogs that
 * add, rename and remove them. The component keeps no copy of the list and doesn't change it after
 * a request, so a row appears or goes when the parent passes new `teams`. `associate` leads
 * through two dialogs, `edit` hands over ids alone, and `drop` asks first and then sends the
 * request itself.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { AssociatedTeamRecord, CompetitionRecord, OrganizationRecord, TeamRecord } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { IconButtonComponent } from '@shared/icon-button.component';
import { ImageRowComponent } from '@shared/zaldek-table/cells/image-row.component';
import { openAssociateClubDialog, openAssociateTeamDialog, openEditTeamDialog } from '../open-dialogs';
import { BoxComponent } from '../ui/box.component';

/** The teams that take part in a competition. */
@Component({
  selector: 'app-competition-teams',
  imports: [BoxComponent, IconButtonComponent, ImageRowComponent, TranslatePipe],
  template: `
    <app-competition-box
      [heading]="'global.common.teams' | translate"
      [addText]="canEdit() && 'module.competition.add_team'"
      (add)="associate()"
    >
      @if (teams().length) {
        <ul class="plain lines">
          @for (entry of teams(); track entry.teamId) {
            @let name = showName(entry);
            <li class="line">
              <app-image-row imageType="club" [value]="{ id: entry.clubId }" />
              <span class="name">{{ name }}</span>
              @if (canEdit()) {
                <app-icon-button icon="fas fa-pen" text="global.button.edit" [subject]="name" (click)="edit(entry)" />
                <app-icon-button
                  icon="fas fa-trash"
                  text="global.button.remove"
                  [subject]="name"
                  (click)="drop(entry)"
                />
              }
            </li>
          }
        </ul>
      } @else {
        <p class="empty">{{ 'module.competition.no_teams' | translate }}</p>
      }
    </app-competition-box>
  `,
  styleUrl: '../ui/lines.scss',
})
export class CompetitionTeamsComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly teamService = inject(TeamService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  readonly organization = input.required<OrganizationRecord>();
  readonly competition = input.required<CompetitionRecord>();
  readonly teams = input.required<readonly AssociatedTeamRecord[]>();
  /**
   * If false, the rows have no buttons, and the box gets `false` as its `addText`, which takes
   * away its "+" button.
   */
  readonly canEdit = input.required<boolean>();

  /**
   * An entry may come without its `team`. It then has an empty name, in its row as well as in the
   * question of `drop`.
   */
  protected showName({ team }: AssociatedTeamRecord): string {
    return (team && this.teamService.getTeamGameName(team, true)) ?? '';
  }

  /** Asks for a club and then for one of its teams. Cancelling the second step returns to the first. */
  protected async associate(): Promise<void> {
    const club = await openAssociateClubDialog(this.injector);
    if (!club) return;
    const { id, seasonId } = this.competition();
    // The request is described here but handed to the second dialog as a function, since the team
    // isn't known until it is chosen there. The competition's id is read beforehand, so a later
    // change of the input can't redirect it.
    const enter = (team: TeamRecord) => this.apiCompetitionsService.competitionsAssociateTeam(team.id, id);
    const data = { club, seasonId, organizator: this.organization(), enter };
    const result = await openAssociateTeamDialog(this.injector, data);
    // `in` throws on undefined, so the result is tested first. A result without `cancel`, or none
    // at all, ends the steps; `cancel` starts them again with a new choice of club.
    if (result && 'cancel' in result) await this.associate();
  }

  protected async edit({ teamId }: AssociatedTeamRecord): Promise<void> {
    await openEditTeamDialog(this.injector, { competitionId: this.competition().id, teamId });
  }

  protected async drop(entry: AssociatedTeamRecord): Promise<void> {
    const warning = String(this.translate.instant('module.competition.team_stays'));
    const question = { type: 'delete-competition-team', subject: this.showName(entry), warning } as const;
    if (!(await openConfirmDialog(this.injector, question))) return;
    const request = this.apiCompetitionsService.deleteCompetitionsAssociateTeam(entry.teamId, this.competition().id);
    await attempt(this.injector, request, 'global.state.delete_failed');
  }
}
