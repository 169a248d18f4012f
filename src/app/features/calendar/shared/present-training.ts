import type { Injector } from '@angular/core';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { beforeSave } from '@core/requests/before-save';
import type { CalendarEventRecord, Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { confirmChanges } from '@shared/dialogs/confirm-changes';
import { trainingDates } from './training-dates';

/** The message for a 404: a change of the series gives its trainings other ids, so it may still take place. */
export const trainingGone = 'module.calendar.training_changed';

/** Reads a training again right before something is done to it, and tells when it was shown to take place and when it does. */
export async function presentTraining(injector: Injector, shown: CalendarEventRecord, teamId: Id) {
  const event = await beforeSave(injector.get(ApiCalendarService).getEventById(shown.id, teamId));
  const [before, now] = [shown, event].map((training) => trainingDates(injector.get(DateService), training));
  return { event, time: { label: 'global.common.date', before, now } };
}

/** Returns the present training once the user has agreed to its time, if that is another than was shown. */
export async function confirmTime(
  injector: Injector,
  shown: CalendarEventRecord,
  teamId: Id,
): Promise<CalendarEventRecord> {
  const { event, time } = await presentTraining(injector, shown, teamId);
  await confirmChanges(injector, [time]);
  return event;
}
