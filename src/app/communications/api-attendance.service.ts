import { Injectable } from '@angular/core';
import { catchError, defaultIfEmpty, EMPTY } from 'rxjs';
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

/** Attendance at trainings and call-ups for games. A 404 response is not treated as a failure. */
@Injectable({ providedIn: 'root' })
export class ApiAttendanceService extends ApiClient {
  /** Resolves to undefined if the training exists no more. */
  getActualEvent(eventId: string, teamId: Id): Promise<CalendarEventRecord | undefined> {
    return answerOf(this.rest.silentRaw.get(at`/clubs/${this.club}/calendar/event/${eventId}/${teamId}`));
  }

  /** Resolves to undefined if the training has no attendance sheet yet. */
  getActualAttendance(eventId: string, teamId: Id): Promise<TrainingAttendanceRecord | undefined> {
    return answerOf(this.rest.silentRaw.get(this.sheetOf(eventId, teamId)));
  }

  cancelTraining(reason: { notes: string; notify: boolean }, eventId: string, teamId: Id): Observable<Json> {
    return this.rest.raw.patch<Json>(`${this.sheetOf(eventId, teamId)}/cancel`, reason);
  }

  /** Updates the sheet if `exists` is true, otherwise creates it. */
  updateAttendance(exists: boolean, sheet: AttendanceSheet, eventId: string, teamId: Id): Promise<Json> {
    const address = this.sheetOf(eventId, teamId);
    return sendNow(exists ? this.rest.raw.patch<Json>(address, sheet) : this.rest.raw.set<Json>(address, sheet));
  }

  /** Returns the players called up for a game. */
  getSummoning(
    gameId: Id,
    teamId: Id,
  ): Promise<{ summoned: { userId: Id; summon: boolean }[]; date: Instant } | undefined> {
    return answerOf(this.rest.silentRaw.get(at`/clubs/${this.club}/team/${teamId}/summoning/${gameId}`));
  }

  getTableAttendance(start: Instant, end: Instant, teamId: Id): Observable<AttendanceTableRecord> {
    const address = at`/clubs/${this.club}/team/${teamId}/attendance/table${query({ start, end })}`;
    return this.rest.silentRaw.get<AttendanceTableRecord>(address).pipe(catchError(nothingWhenUnknown));
  }

  getAttendanceStatsFromUser(userId: Id, seasonId: Id): Observable<TeamAttendance[]> {
    const address = at`/clubs/${this.club}/user/${userId}/attendance/teams${query({ seasonId })}`;
    return this.rest.silentRaw.get<TeamAttendance[]>(address).pipe(catchError(nothingWhenUnknown));
  }

  private sheetOf(eventId: string, teamId: Id): string {
    return at`/clubs/${this.club}/team/${teamId}/training/${eventId}`;
  }
}

/** What does not exist yet is no error to log. */
const nothingWhenUnknown = (error: { status?: number }) => (error.status === 404 ? EMPTY : handleError(error));

const answerOf = <T>(request: Observable<T>): Promise<T | undefined> =>
  sendNow(request.pipe(catchError(nothingWhenUnknown), defaultIfEmpty(undefined)));
