import { Injectable } from '@angular/core';
import { catchError, defaultIfEmpty, EMPTY, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  AttendanceTableRecord,
  CalendarEventRecord,
  Fault,
  Id,
  Instant,
  Json,
  TeamRecord,
  TrainingAttendanceRecord,
} from '@core/records';
import { onClubChange } from '@core/services/club-scope.service';
import { ApiClient, at, handleError, sendNow, query } from './rest';

/** An attendance sheet as it is saved. */
export type AttendanceSheet = Pick<TrainingAttendanceRecord, 'rating' | 'notes'> & {
  attendance: Pick<TrainingAttendanceRecord['attendance'][number], 'userId' | 'attendance' | 'faultType' | 'notes'>[];
};

/** How often a person was present, late or absent in a team. */
export interface TeamAttendance {
  team: TeamRecord;
  attendance: Record<Fault, number>;
}

/** The training being viewed, with the data fetched for it so far. */
interface Training {
  eventId: string;
  teamId: Id;
  event?: CalendarEventRecord;
  sheet?: TrainingAttendanceRecord;
}

const noTraining: Training = { eventId: '', teamId: '-1' };

/** Attendance at trainings and call-ups for games. A 404 response is not treated as a failure. */
@Injectable({ providedIn: 'root' })
export class ApiAttendanceService extends ApiClient {
  /** Always replaced, never reset, so that a late response for the previous training updates the old object. */
  private training = { ...noTraining };

  constructor() {
    super();
    onClubChange(() => (this.training = { ...noTraining }));
  }

  setEventId(eventId: string, teamId: Id): void {
    this.training = { eventId, teamId };
    void this.getActualEvent();
    void this.getActualAttendance();
  }

  getEventId(): string {
    return this.training.eventId;
  }

  getActualTeamId(): Id {
    return this.training.teamId;
  }

  /** Whether the sheet of the selected training is known, so that it need not be waited for. */
  holdsSheet(): boolean {
    return !!this.training.sheet;
  }

  getActualEvent(
    eventId = this.training.eventId,
    teamId = this.training.teamId,
  ): Promise<CalendarEventRecord | undefined> {
    return this.load('event', eventId, teamId, at`/clubs/${this.club}/calendar/event/${eventId}/${teamId}`);
  }

  /** Resolves to undefined if the training has no attendance sheet yet. */
  getActualAttendance(
    eventId = this.training.eventId,
    teamId = this.training.teamId,
  ): Promise<TrainingAttendanceRecord | undefined> {
    return this.load('sheet', eventId, teamId, at`/clubs/${this.club}/team/${teamId}/training/${eventId}`);
  }

  /** Makes the next call read the sheet anew, as after any write: one that failed may have been carried out. */
  forgetSheet(eventId: string, teamId: Id): void {
    if (this.isSelected(eventId, teamId)) this.training = { ...this.training, sheet: undefined };
  }

  /** Also deselects the cancelled training; its team stays selected. */
  cancelTraining(
    reason: { notes: string; notify: boolean },
    eventId = this.training.eventId,
    teamId = this.training.teamId,
  ): Observable<Json> {
    const address = at`/clubs/${this.club}/team/${teamId}/training/${eventId}/cancel`;
    return this.rest.raw.patch<Json>(address, reason).pipe(
      tap({
        next: () => {
          if (this.isSelected(eventId, teamId)) this.training = { ...noTraining, teamId };
        },
        error: () => this.forgetSheet(eventId, teamId),
      }),
    );
  }

  /** Updates the sheet if `exists` is true, otherwise creates it. */
  updateAttendance(
    exists: boolean,
    sheet: AttendanceSheet,
    eventId = this.training.eventId,
    teamId = this.training.teamId,
  ): Promise<Json> {
    const address = at`/clubs/${this.club}/team/${teamId}/training/${eventId}`;
    const request = exists ? this.rest.raw.patch<Json>(address, sheet) : this.rest.raw.set<Json>(address, sheet);
    const forget = () => this.forgetSheet(eventId, teamId);
    return sendNow(request.pipe(tap({ next: forget, error: forget })));
  }

  /** Returns the players called up for a game. */
  getSummoning(
    gameId: Id,
    teamId = this.training.teamId,
  ): Promise<{ summoned: { userId: Id; summon: boolean }[]; date: Instant } | undefined> {
    return answerOf(this.rest.silentRaw.get(at`/clubs/${this.club}/team/${teamId}/summoning/${gameId}`));
  }

  getTableAttendance(start: Instant, end: Instant, teamId = this.training.teamId): Observable<AttendanceTableRecord> {
    const address = at`/clubs/${this.club}/team/${teamId}/attendance/table${query({ start, end })}`;
    return this.rest.silentRaw.get<AttendanceTableRecord>(address).pipe(catchError(nothingWhenUnknown));
  }

  getAttendanceStatsFromUser(userId: Id, seasonId: Id): Observable<TeamAttendance[]> {
    const address = at`/clubs/${this.club}/user/${userId}/attendance/teams${query({ seasonId })}`;
    return this.rest.silentRaw.get<TeamAttendance[]>(address).pipe(catchError(nothingWhenUnknown));
  }

  private isSelected(eventId: string, teamId: Id): boolean {
    return eventId === this.training.eventId && teamId === this.training.teamId;
  }

  private load<Part extends 'event' | 'sheet'>(
    part: Part,
    eventId: string,
    teamId: Id,
    address: string,
  ): Promise<Training[Part]> {
    const training = this.isSelected(eventId, teamId) ? this.training : { ...noTraining };
    if (training[part]) return Promise.resolve(training[part]);
    return answerOf(
      this.rest.silentRaw.get<NonNullable<Training[Part]>>(address).pipe(tap((answer) => (training[part] = answer))),
    );
  }
}

/** What does not exist yet is no error to log. */
const nothingWhenUnknown = (error: { status?: number }) => (error.status === 404 ? EMPTY : handleError(error));

const answerOf = <T>(request: Observable<T>): Promise<T | undefined> =>
  sendNow(request.pipe(catchError(nothingWhenUnknown), defaultIfEmpty(undefined)));
