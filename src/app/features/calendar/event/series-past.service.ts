import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import type { CalendarEventRecord, Day, Id } from '@core/records';
import { addDays, dayOf } from '@core/days/dates';
import { DateService } from '@core/services/date.service';
import { boundText } from '../shared/table-bound';
import { instantOf, timeOf } from '../shared/entries';
import { clockOf, editSeries, valuesOf } from './event-draft';

/** The trainings of a series that have taken place, as far as a change of the series has to leave them alone. */
export interface SeriesPast {
  /** The days whose attendance was taken or whose training was cancelled. */
  recorded: Day[];
  /** Those of them with attendance. */
  attended: Day[];
  /** The first day whose training has neither begun nor a sheet. */
  openFrom: Day;
  /** The start of the first training that is still to come. */
  next?: string;
}

@Injectable({ providedIn: 'root' })
export class SeriesPasts {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly dateService = inject(DateService);

  async read(teamId: Id, series: CalendarEventRecord): Promise<SeriesPast> {
    const clock = clockOf(series);
    const now = new Date();
    const today = clock.dayOf(now);
    const dayAt = (day: Day) => this.dateService.getLocalDate(day);
    // A training may have been moved to a day before the first one.
    const from = dayAt(addDays(dayOf(instantOf(timeOf(series.start))), -7));
    const to = dayAt(addDays(dayOf(now), 365));
    const request = this.apiAttendance.getTableAttendance(boundText(from), boundText(to), teamId);
    const table = await firstValueFrom(request, { defaultValue: null });
    const trainings = (table?.events ?? [])
      .filter(({ googleEvent }) => googleEvent.recurringEventId === series.id)
      .map(({ googleEvent, hasAttendance, training }) => ({
        day: valuesOf(googleEvent, clock).startDate,
        start: timeOf(googleEvent.start),
        hasSheet: hasAttendance,
        isCancelled: training?.active === false,
      }))
      .sort((a, b) => +instantOf(a.start) - +instantOf(b.start));
    const isOver = ({ day, start, hasSheet }: (typeof trainings)[number]) =>
      day < today || (day === today && (hasSheet || instantOf(start) <= now));
    const recorded = trainings.filter((training) => training.hasSheet && isOver(training));
    return {
      recorded: recorded.map(({ day }) => day),
      attended: recorded.filter(({ isCancelled }) => !isCancelled).map(({ day }) => day),
      openFrom: trainings.some((training) => training.day === today && isOver(training)) ? addDays(today, 1) : today,
      next: trainings.find((training) => !isOver(training))?.start,
    };
  }
}

/** How far a change of a series reaches. */
export interface Reach {
  /** Set if it would have reached attendance in the past: the change starts with this day instead. */
  keepsBefore?: Day;
  /** No training is left from then on. */
  hasEnded?: boolean;
  /** The first day to which the change may be moved. */
  earliest?: Day;
}

/** Returns how far a change of a series reaches, or of its part from a training on. */
export function reachOf(
  { recorded, openFrom, next }: SeriesPast,
  series: CalendarEventRecord,
  from?: CalendarEventRecord,
): Reach {
  const last = recorded.toSorted().at(-1);
  const first = from && editSeries(series, from).series.start;
  if (last && (!first || first <= last)) return { earliest: openFrom, keepsBefore: openFrom, hasEnded: !next };
  // Trainings that are still to come are not moved back among those of the past.
  if (first && first >= openFrom) return { earliest: openFrom };
  return { earliest: last && addDays(last, 1) };
}
