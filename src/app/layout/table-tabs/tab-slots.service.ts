import { inject, Injectable } from '@angular/core';
import { fullNameOf } from '@core/people';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { TeamService } from '@core/services/team.service';
import type { HeldTeam } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import type { TableTabLink } from './table-tab';

/** Moves the three positional holders together: one strip mixes tabs of several kinds, which share the numbering. */
@Injectable({ providedIn: 'root' })
export class TabSlots {
  private readonly teams = inject(TeamService);
  private readonly users = inject(UserService);
  private readonly requests = inject(RegistrationsRequestsService);

  /** The name of a tab's record as it is held now, so that the tab follows a rename. */
  titleOf({ type, id, title }: TableTabLink): string {
    return this.heldName(type, id) || title;
  }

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

  private heldName(type: TableTabLink['type'], pos: number): string | undefined {
    const team = this.teams.getData(pos);
    if (type === 'user') return fullNameOf(this.users.getData(pos) ?? {});
    if (type === 'team') return team ? this.teams.getCustomTeamName(team, true) : undefined;
    // A request is named after its applicant.
    return type === 'registration' ? (this.requests.getData(pos)?.['title'] as string | undefined) : undefined;
  }
}
