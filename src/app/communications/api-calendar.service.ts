import { inject, Injectable } from '@angular/core';
import { map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { CalendarEventRecord, ClubConfigRecord, Hex, Id, Instant, Json, TeamCalendarRecord } from '@core/records';
import { errorStatus } from '@core/requests/api-error';
import { RecordChanges } from '@core/requests/record-changes';
import { AuthService } from '@core/services/auth.service';
import { ApiClient, at, sendNow, query } from './rest';

/** An event to create or change. `type` is the scope of a change, and is omitted for a single event of a series. */
export interface CalendarEventDraft {
  name: string;
  recurrent: boolean;
  start: string;
  end: string;
  recurrence: string | null;
  timeZone: string;
  allDay: boolean;
  type?: 'multiple' | 'all';
}

export interface AttendanceConfig {
  attendance: boolean;
  notifyAttendance: boolean;
  attendanceTeams: boolean;
  sectionsActive: Id[];
  sectionsInactive: Id[];
  /** Section and season: "3_12". */
  seasonsActive: string[];
  seasonsInactive: string[];
  teamsActive: Id[];
  teamsInactive: Id[];
}

/** A training as the calendar view shows it. */
export interface TrainingEntry {
  title: string;
  start: string;
  end: string;
  id: string;
  allDay?: true;
  color?: Hex;
  extendedProps: { teamId: Id; calendarId?: string; eventType: 'training'; calendarEvent: CalendarEventRecord };
}

type Refusable<T> = T | { error: unknown };

/** The teams' training calendars, which the platform stores in an external calendar service. */
@Injectable({ providedIn: 'root' })
export class ApiCalendarService extends ApiClient {
  private readonly authService = inject(AuthService);
  private readonly recordChanges = inject(RecordChanges);

  createTeamCalendarEvent(teamId: Id, event: CalendarEventDraft): Observable<Refusable<CalendarEventRecord>> {
    return this.rest.post(at`/clubs/${this.club}/calendar/events/${teamId}`, { ...event, type: 'training' });
  }

  /** Returns the sections, seasons and teams that have attendance notifications enabled. */
  getCalendarNotifications(): Observable<{
    sectionsActive: { sectionId: Id }[];
    seasonsActive: { sectionId: Id; seasonId: Id }[];
    teamsActive: { teamId: Id }[];
  }> {
    return this.rest.get(at`/clubs/${this.club}/calendar/notifications`);
  }

  editCalendarEvent(
    calendarId: string | undefined,
    teamId: Id,
    eventId: string,
    event: CalendarEventDraft,
  ): Observable<Refusable<CalendarEventRecord>> {
    return this.rest.patch(at`/clubs/${this.club}/calendar/events/${teamId}`, { ...event, eventId, calendarId });
  }

  getCalendarApiCredentials(): Observable<Json> {
    return this.rest.get('/clubs/admin/calendar');
  }

  setCalendarApiCredentials(credentials: Json): Observable<Json> {
    return this.rest.post('/clubs/admin/calendar', credentials);
  }

  getCalendarFromTeam(teamId: Id): Observable<CalendarEventRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/calendar/events/${teamId}`);
  }

  createTeamCalendar(teamId: Id, name: string, description: string, type = 'training'): Observable<Refusable<Json>> {
    return this.rest.post(at`/clubs/${this.club}/calendar/${teamId}`, { name, description, type });
  }

  /** When several events are deleted, `start` is the start of the first one. */
  deleteEvent(
    eventId: string,
    teamId: Id,
    scope: { type: 'one' | 'multiple' | 'all'; start?: string | null },
  ): Observable<Json> {
    const filter = query({ eventId, start: scope.start ?? 'null', type: scope.type });
    return this.rest.delete(at`/clubs/${this.club}/calendar/events/${teamId}${filter}`);
  }

  getCalendarClub(
    type: string,
    teamIds: Id[],
    start: Instant,
    end: Instant,
  ): Observable<Refusable<TeamCalendarRecord[]>> {
    const filter = query({ type, teams: teamIds, start, end });
    return this.rest.get(at`/clubs/${this.club}/calendar/events/optimize/final${filter}`);
  }

  /** Returns the `calendar` part of the club's configuration. */
  updateCalendarConfig(configuration: AttendanceConfig): Observable<ClubConfigRecord['calendar']> {
    return this.rest.set(at`/clubs/${this.club}/calendar/config`, configuration);
  }

  /** If somebody has moved or deleted it, the calendars that still show it are read again. */
  getEventById(eventId: string, teamId: Id): Promise<CalendarEventRecord> {
    const event = this.rest.get<CalendarEventRecord>(at`/clubs/${this.club}/calendar/event/${eventId}/${teamId}`);
    const readAgain = (error: unknown) => errorStatus(error) === 404 && this.recordChanges.announce(['training']);
    return sendNow(event.pipe(tap({ error: readAgain })));
  }

  hasTeamCalendar(teamId: Id): Observable<{ hasCalendar: boolean }> {
    return this.rest.get(at`/clubs/${this.club}/calendar/${teamId}/validate`);
  }

  /** The teams' trainings as entries of the calendar view, team by team. */
  loadEventsOfType(
    type: string,
    teamIds: Id[],
    start: Instant,
    end: Instant,
    colours?: Record<Id, { color: Hex }>,
  ): Promise<TrainingEntry[]> {
    const request = teamIds.length ? this.getCalendarClub(type, teamIds, start, end) : of([]);
    const entriesOf = ({ teamId, googleId, events }: TeamCalendarRecord) =>
      (events ?? []).map((event) => trainingEntry(event, teamId, googleId, colours?.[teamId]?.color));
    return sendNow(request.pipe(map((calendars) => (Array.isArray(calendars) ? calendars.flatMap(entriesOf) : []))));
  }

  /** Whether the signed-in person may change the trainings of the team being viewed. */
  canEdit(flag = true): boolean {
    const { authService } = this;
    return flag && (authService.isAdministrator() || authService.isCoach() || authService.isSuperAdmin());
  }
}

export function trainingEntry(event: CalendarEventRecord, teamId: Id, calendarId?: string, color?: Hex): TrainingEntry {
  const isAllDay = 'date' in event.start;
  const timeOf = (time: CalendarEventRecord['start']) => ('date' in time ? time.date : time.dateTime);
  return {
    title: event.summary,
    start: timeOf(event.start),
    end: timeOf(event.end),
    id: event.id,
    ...(isAllDay && { allDay: true }),
    ...(color && { color }),
    extendedProps: { teamId, calendarId, eventType: 'training', calendarEvent: event },
  };
}
