import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { errorStatus } from '@core/requests/api-error';
import { addDays, dayOf } from '@core/days/dates';
import type { Day, Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { labelled } from '@shared/text/label.pipe';
import { keyForCount } from '@shared/text/plural-form';
import { instantOf, timeOf } from '../shared/entries';
import { boundText } from '../shared/table-bound';
import type { Deletion, Leftover, SeriesPlan, StoredSeries } from './series-plan';
import { accepted } from './team-calendars.service';

/** A change or a deletion of trainings. */
export interface SeriesChange {
  readonly isSent: boolean;
  /**
   * Sends the change once, and then deletes its leftovers. Another try after a failure only deletes: a second
   * request would split the series again.
   */
  carryOut(teamId: Id): Promise<void>;
}

/** Reads series, says what becomes of their trainings, and changes them. */
@Injectable({ providedIn: 'root' })
export class SeriesChanges {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly dateService = inject(DateService);
  private readonly translate = inject(TranslateService);

  async read(teamId: Id, seriesId: string): Promise<StoredSeries> {
    const record = await this.apiCalendar.getEventById(seriesId, teamId);
    // A training may have been moved to a day before the first one, and the series may follow the clocks of another zone.
    const bounds = [addDays(dayOf(instantOf(timeOf(record.start))), -7), addDays(dayOf(new Date()), 367)];
    const [from, to] = bounds.map((day) => boundText(this.dateService.getLocalDate(day)));
    const table = await firstValueFrom(this.apiAttendance.getTableAttendance(from, to, teamId), { defaultValue: null });
    const trainings = (table?.events ?? [])
      .filter(({ googleEvent }) => googleEvent.recurringEventId === record.id)
      .map(({ googleEvent, hasAttendance, training }) => ({
        event: googleEvent,
        hasSheet: hasAttendance,
        isCancelled: training?.active === false,
      }));
    return { record, trainings };
  }

  /** Says what a plan does, a line each. */
  textOf({ keepsBefore, free = [], losing = 0 }: SeriesPlan): string {
    const { translate } = this;
    const inWords = (day: Day) => this.dateService.getLocalDate(day, 'string', 'L');
    const periods = free.map((period) => [...new Set(period)].map(inWords).join(' – ')).join(', ');
    const lines = [
      keepsBefore && translate.instant('module.calendar.past_kept', { day: inWords(keepsBefore) }),
      periods && labelled(translate.instant('module.calendar.free_days'), periods, translate.getCurrentLang()),
      losing && translate.instant(keyForCount(translate, 'module.calendar.attendance_goes', losing), { count: losing }),
    ];
    return lines.filter(Boolean).join('\n');
  }

  /** `send` makes the change and returns its leftovers. */
  begin(send: () => Promise<Leftover[]>): SeriesChange {
    let leftovers: Leftover[] | undefined;
    return {
      get isSent() {
        return !!leftovers;
      },
      carryOut: async (teamId) => {
        leftovers ??= await send();
        for (const leftover of leftovers) await this.clear(teamId, leftover);
      },
    };
  }

  /** Deletes a training or a series. What is gone already counts as deleted, so another try after a lost response works. */
  async remove(teamId: Id, { eventId, type, start }: Pick<Deletion, 'eventId' | 'type' | 'start'>): Promise<void> {
    try {
      accepted(await firstValueFrom(this.apiCalendar.deleteEvent(eventId, teamId, { type, start })));
    } catch (error) {
      if (errorStatus(error) !== 404) throw error;
    }
  }

  private async clear(teamId: Id, { seriesId, from, to }: Leftover): Promise<void> {
    const request = this.apiCalendar.getCalendarClub('trainings', [teamId], from.toISOString(), to.toISOString());
    const calendars = accepted(await firstValueFrom(request));
    for (const { id, recurringEventId, start } of calendars.flatMap(({ events }) => events)) {
      const startsAt = instantOf(timeOf(start));
      const isIn = startsAt >= from && startsAt < to;
      if (recurringEventId === seriesId && isIn) await this.remove(teamId, { eventId: id, type: 'one' });
    }
  }
}
