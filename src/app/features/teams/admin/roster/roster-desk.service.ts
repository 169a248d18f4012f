/*
 * Reads the current team once and carries out what the page and its cells ask for, with that
 * team's id. A removal goes through a confirm dialog, then the request, then finishRemoval, which
 * turns the outcome into a boolean and shows the notice. Nothing is sent before the user has
 * agreed.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { TeamMemberRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { importUsersFromSheet, openPlayerInfoDialog } from '@features/users/shared/open-dialogs';
import { openUser } from '@features/users/shared/open-user';
import { tellFormerOffices } from '@features/users/shared/tell-former-offices';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { whoIs } from '@shared/people/who';
import { teamRoster } from '../../roster/team-roster';
import { rosterCoachRow, rosterPlayerRow } from './roster-rows';

/** Holds the roster of the current team and the actions on its members. The page provides it to its cells. */
@Injectable()
export class RosterDesk {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  /**
   * The team must already be in TeamService when this service is created. The field has to stay
   * above roster, because initializers run in order and roster reads it.
   */
  private readonly team = this.teamService.getData()!;

  readonly isAdmin = this.authService.isAdministrator();
  /**
   * Worked out once on creation. The player menu and the column of coach actions both depend on
   * it.
   */
  readonly canManage = this.isAdmin || this.authService.isCoordinator();
  readonly roster = teamRoster(this.team, rosterPlayerRow, rosterCoachRow);

  async getInfoOfPlayers(info: TeamMemberRecord): Promise<void> {
    await openPlayerInfoDialog(this.injector, { info });
  }

  goToUser({ id }: TeamMemberRecord): Promise<void> {
    return openUser(this.injector, id);
  }

  /**
   * Declining the dialog ends the method before a request exists. The outcome of finishRemoval is
   * not needed, as nothing follows a player's removal here.
   */
  async removePlayer(player: TeamMemberRecord): Promise<void> {
    const typeData = whoIs(this.injector, player);
    const subject = this.teamService.getCustomTeamName(this.team, true);
    if (!(await openConfirmDialog(this.injector, { type: 'delete-player', typeData, subject }))) return;
    await this.finishRemoval(
      this.apiTeamsService.deleteTeamPlayer(player.id, this.team.id),
      'module.teams.player_removed',
    );
  }

  async removeCoach(coach: TeamMemberRecord): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-coach', typeData: whoIs(this.injector, coach) })))
      return;
    // The request starts here and goes to finishRemoval at once, so that a rejection is handled
    // there.
    const removal = this.apiTeamsService.deleteTeamCoach(coach.id, this.team.id);
    if (!(await this.finishRemoval(removal, 'module.teams.coach_removed'))) return;
    // Reached only after a successful removal, since after a failed one the coach still belongs to
    // the team.
    await tellFormerOffices(this.injector, coach);
  }

  async import(rol: 'PLA' | 'COA'): Promise<void> {
    await importUsersFromSheet(this.injector, { teamId: this.team.id, rol });
  }

  /**
   * Takes a promise that is already running, not a function that would start it. The result tells
   * the caller whether follow-up steps may run.
   */
  private async finishRemoval(removal: Promise<unknown>, notice: string): Promise<boolean> {
    const isRemoved = await attempt(this.injector, removal);
    if (isRemoved) showSuccess(this.injector, notice);
    return isRemoved;
  }
}
