import { inject, Injectable } from '@angular/core';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { TeamService } from '@core/services/team.service';
import type { HeldTeam } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';

/** Moves the three positional holders together: one strip mixes tabs of several kinds, which share the numbering. */
@Injectable({ providedIn: 'root' })
export class TabSlots {
  private readonly teams = inject(TeamService);
  private readonly users = inject(UserService);
  private readonly requests = inject(RegistrationsRequestsService);

  select(pos: number): void {
    this.teams.setActualPos(pos);
    this.requests.setActualPos(pos);
  }

  fill(pos: number, team: HeldTeam): void {
    this.teams.setData(team, pos);
  }

  remove(pos: number): void {
    for (const holder of [this.teams, this.users, this.requests]) holder.removeSlot(pos);
  }
}
