import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, Json, TeamRecord } from '@core/records';
import { TeamService } from '@core/services/team.service';

/** Throws for a refusal of the outside calendar service, which arrives as a successful response with `error`. */
export function accepted<T>(reply: T | { error: unknown }): T {
  if (reply && typeof reply === 'object' && 'error' in reply)
    throw new Error('The calendar service refused the change');
  return reply;
}

@Injectable({ providedIn: 'root' })
export class TeamCalendars {
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly teamService = inject(TeamService);

  async create(team: TeamRecord): Promise<Json> {
    const name = `Calendario de entrenamientos de ${this.teamService.getTeamGameName(team, true)}`;
    return accepted(await firstValueFrom(this.apiCalendar.createTeamCalendar(team.id, name, 'Temporada')));
  }

  /** Creates the team's calendar if it has none, and calls `onCreate` just before. */
  async ensure(teamId: Id, onCreate: () => void): Promise<void> {
    const { hasCalendar } = await firstValueFrom(this.apiCalendar.hasTeamCalendar(teamId));
    if (hasCalendar) return;
    onCreate();
    await this.create((await this.apiTeamsService.getTeam(teamId)).team);
  }

  /** Returns the id of the team's calendar, in which there is a training at this time. */
  async idOf(teamId: Id, time: Date): Promise<string | undefined> {
    const [from, to] = [time, new Date(time.getTime() + 1)].map((end) => end.toISOString());
    const calendars = accepted(await firstValueFrom(this.apiCalendar.getCalendarClub('trainings', [teamId], from, to)));
    return calendars.find((calendar) => calendar.teamId === teamId)?.googleId;
  }
}
