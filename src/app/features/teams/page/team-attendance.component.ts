import { Component, computed, inject, Injector, resource } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { trainingDates } from '@features/calendar/shared/training-dates';
import { loaded } from '@features/games/shared/loaded';
import { GlobalVars } from '@globals/globals.variable';
import { showSuccess } from '@shared/feedback/attempt';
import { CapitalPipe } from '@shared/text/capital.pipe';

/** Names the training of the URL, selects it before its attendance sheet opens, and leads on when the sheet is left. */
@Component({
  selector: 'app-team-attendance',
  imports: [CapitalPipe, RouterOutlet],
  template: `
    @if (training(); as training) {
      <h2>{{ training.summary }}</h2>
      <p>{{ training.dates | capital }}</p>
    }
    <router-outlet />
  `,
})
export class TeamAttendanceComponent {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly dateService = inject(DateService);
  private readonly event = resource({ loader: () => this.apiAttendance.getActualEvent() });
  protected readonly training = computed(() => {
    const event = loaded(this.event);
    return event && { summary: event.summary, dates: trainingDates(this.dateService, event) };
  });

  constructor() {
    const { eventId } = inject(ActivatedRoute).snapshot.params;
    const [globalVars, teamService] = [inject(GlobalVars), inject(TeamService)];
    const teamId = teamService.getTeamId();
    this.apiAttendance.setEventId(eventId, teamId);
    teamService.subscribe('back', () => void globalVars.navigate(`/team/${teamId}/calendar`));
    const injector = inject(Injector);
    teamService.subscribe('loadAttendance', async () => {
      await globalVars.navigate(`/team/${teamId}/attendance/${eventId}/view`);
      showSuccess(injector);
    });
  }
}
