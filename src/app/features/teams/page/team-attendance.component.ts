/*
 * Frames the attendance pages of one training with a header and, on the view page, a button to
 * take or edit the sheet. Whenever the outlet activates a page, follow() records its route path
 * and listens to its outputs. The record in `opened` starts nextOf(), which works out the button's
 * link, and it also tells showSaved() how to leave a saved form. The header's text comes from a
 * separate request for the event.
 */
import { Location } from '@angular/common';
import { Component, computed, inject, Injector, input, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { dayOf } from '@core/days/dates';
import { loaded } from '@core/loaded';
import type { Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { attendanceSwitch } from '@features/calendar/shared/attendance/takes-attendance';
import type TeamAttendanceCreateComponent from '@features/calendar/shared/attendance/team-attendance-create.component';
import { daysOf } from '@features/calendar/shared/entries';
import { trainingDates } from '@features/calendar/shared/training-dates';
import { GlobalVars } from '@globals/globals.variable';
import { showSuccess } from '@shared/feedback/attempt';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { CapitalPipe } from '@shared/text/capital.pipe';

/** Names the training of the URL, and leads on when its attendance sheet is left. */
@Component({
  selector: 'app-team-attendance',
  imports: [AppLinkDirective, CapitalPipe, MatButton, RouterOutlet, TranslatePipe],
  template: `
    @if (training(); as training) {
      <header>
        <div>
          <h2>{{ training.summary }}</h2>
          <p>{{ training.dates | capital }}</p>
        </div>
        @if (action(); as action) {
          <a matButton="filled" [appLink]="action.link">{{ action.text | translate }}</a>
        }
      </header>
    }
    <router-outlet #page="outlet" (activate)="follow($event, page.activatedRoute.snapshot.routeConfig?.path)" />
  `,
  styles: `
    header {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2) var(--space-4);
      margin-bottom: var(--space-4);
    }
  `,
})
export default class TeamAttendanceComponent {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly dateService = inject(DateService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly location = inject(Location);
  private readonly takesAttendance = attendanceSwitch();

  readonly eventId = input.required<string>();
  readonly teamId = input.required<Id>();

  /**
   * Without params this loads once, and a later change of the inputs does not start it again.
   */
  private readonly event = resource({
    loader: () => this.apiAttendance.getActualEvent(this.eventId(), this.teamId()),
  });
  private readonly address = computed(() => `/team/${this.teamId()}/attendance/${this.eventId()}`);
  protected readonly training = computed(() => {
    const event = loaded(this.event);
    return event && { summary: event.summary, dates: trainingDates(this.dateService, event) };
  });
  /**
   * Going from the view to the edit form gives page "edit" and before "view", so saving steps back
   * to the view.
   */
  protected readonly opened = signal<{ page?: string; before?: string }>({});
  /**
   * Each activation sets a new object, so the button is worked out afresh even when the same page
   * is opened again, for example after its sheet was saved.
   */
  private readonly next = resource({ params: this.opened, loader: ({ params }) => this.nextOf(params.page) });
  protected readonly action = computed(() => loaded(this.next));

  /** The sheet's form tells how it is left; its view has nothing to tell. */
  protected follow({ saved, left }: Partial<TeamAttendanceCreateComponent>, page?: string): void {
    // The old page is read before the new value replaces it.
    this.opened.set({ page, before: this.opened().page });
    // A page without these outputs is simply not subscribed to.
    left?.subscribe(() => void this.globalVars.navigate(`/team/${this.teamId()}/calendar`));
    saved?.subscribe(() => this.showSaved());
  }

  private async showSaved(): Promise<void> {
    // The saved form leaves the history: a step back would open it again, or the view a second time.
    if (this.opened().before === 'view') this.location.back();
    else await this.globalVars.navigate(`${this.address()}/view`, { replaceUrl: true });
    showSuccess(this.injector);
  }

  /** The sheet is taken or edited from its view, under the same conditions as in the calendar. */
  private async nextOf(page?: string) {
    // Pages other than the view get no button, and neither do users who cannot edit the calendar.
    // Both cases end before any request.
    if (page !== 'view' || !this.apiCalendar.canEdit()) return undefined;
    // The ids are read before the first await, so all requests concern the same training and team.
    const [eventId, teamId] = [this.eventId(), this.teamId()];
    const [event, sheet] = await Promise.all([
      this.apiAttendance.getActualEvent(eventId, teamId),
      this.apiAttendance.getActualAttendance(eventId, teamId),
    ]);
    // A missing sheet passes this check, but one marked inactive does not. The training may have
    // begun: on 10 May, one that starts that day gets a button, and one that starts on 11 May gets
    // none.
    if (!event || sheet?.active === false || daysOf(event).first > dayOf(new Date())) return undefined;
    if (sheet) return { link: `${this.address()}/edit`, text: 'module.calendar.attendance.edit' };
    // Only a training without a sheet comes this far, so the team is requested just when the
    // answer depends on it.
    const isTaken = await this.takesAttendance(await this.apiTeamsService.getTeam(teamId));
    return isTaken ? { link: `${this.address()}/create`, text: 'module.calendar.take_attendance' } : undefined;
  }
}
