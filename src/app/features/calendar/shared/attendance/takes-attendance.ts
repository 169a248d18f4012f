/*
 * Decides from the club's configuration, and if need be from its notification lists, whether a
 * team's attendance is taken. The services are injected first, so the returned function can be
 * called later, outside an injection context.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import type { TeamListEntry } from '@core/records';
import { isListed } from '../../attendance/attendance-scope';

/** Returns a function that tells whether the club has attendance taken at a team's trainings. */
export function attendanceSwitch(): (team: TeamListEntry) => Promise<boolean> {
  const [apiCalendar, apiClubConfig] = [inject(ApiCalendarService), inject(ApiClubConfigService)];
  return async ({ teamId, sectionId, team }) => {
    const { calendar } = await firstValueFrom(apiClubConfig.getClubConfig());
    if (!calendar?.attendance) return false;
    // This setting admits every team, so the lists are requested only without it.
    if (calendar.attendanceTeams) return true;
    const lists = await firstValueFrom(apiCalendar.getCalendarNotifications());
    return isListed(lists, { teamId, sectionId, seasonId: team.season.id });
  };
}
