import { Component, inject } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { TeamService } from '@core/services/team.service';

/** Selects the training named in the URL before its attendance sheet opens. */
@Component({ selector: 'app-team-attendance', imports: [RouterOutlet], template: '<router-outlet />' })
export class TeamAttendanceComponent {
  constructor() {
    const { eventId } = inject(ActivatedRoute).snapshot.params;
    inject(ApiAttendanceService).setEventId(eventId, inject(TeamService).getTeamId());
  }
}
