import { Component, inject } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { TeamService } from '@core/services/team.service';
import { GlobalVars } from '@globals/globals.variable';

/** Selects the training named in the URL before its attendance sheet opens, and leads on when the sheet is left. */
@Component({ selector: 'app-team-attendance', imports: [RouterOutlet], template: '<router-outlet />' })
export class TeamAttendanceComponent {
  constructor() {
    const { eventId } = inject(ActivatedRoute).snapshot.params;
    const [globalVars, teamService] = [inject(GlobalVars), inject(TeamService)];
    const teamId = teamService.getTeamId();
    inject(ApiAttendanceService).setEventId(eventId, teamId);
    teamService.subscribe('back', () => void globalVars.navigate(`/team/${teamId}/calendar`));
    teamService.subscribe(
      'loadAttendance',
      () => void globalVars.navigate(`/team/${teamId}/attendance/${eventId}/view`),
    );
  }
}
