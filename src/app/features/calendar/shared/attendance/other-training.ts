import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { Refused } from '@core/requests/api-error';
import type { AttendanceTableRecord, CalendarEventRecord, Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { daysOf, instantOf, timeOf } from '../entries';
import { boundText } from '../table-bound';
import { trainingDates } from '../training-dates';

/** Returns the training without a sheet that starts nearest to another. */
export function nearestWithoutSheet(
  events: AttendanceTableRecord['events'],
  { start }: Pick<CalendarEventRecord, 'start'>,
): CalendarEventRecord | undefined {
  const distance = (event: CalendarEventRecord) =>
    Math.abs(+instantOf(timeOf(event.start)) - +instantOf(timeOf(start)));
  return events
    .filter(({ hasAttendance }) => !hasAttendance)
    .map(({ googleEvent }) => googleEvent)
    .sort((one, another) => distance(one) - distance(another))
    .at(0);
}

/**
 * Whoever changes a series gives its trainings other ids, or moves them away. What the coach has entered for one of them is
 * then offered to the training that takes place on that day instead.
 */
export async function otherTraining(injector: Injector, gone: CalendarEventRecord, teamId: Id) {
  const dateService = injector.get(DateService);
  const day = dateService.getLocalDate(daysOf(gone).first);
  const [from, to] = [day, day.endOf('day')].map(boundText);
  const request = injector.get(ApiAttendanceService).getTableAttendance(from, to, teamId);
  const table = await firstValueFrom(request, { defaultValue: null });
  const other = nearestWithoutSheet(table?.events ?? [], gone);
  const subject = other && `${other.summary}: ${trainingDates(dateService, other)}`;
  if (!other || !(await openConfirmDialog(injector, { type: 'move-attendance', subject })))
    throw new Refused('module.calendar.training_gone');
  return other;
}
