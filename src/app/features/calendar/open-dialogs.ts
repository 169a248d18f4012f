import type { Id, Json, TeamListEntry, TeamRecord } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import type { CalendarDisplayEvent } from './shared/entries';
import type { EditorData, ModalResult } from './event/modal-host';

export type CalendarModalData =
  { type: 'view'; eventData: CalendarDisplayEvent } | { type: 'create'; eventData: EditorData };

/** Resolves with a result only if an event was created, changed or deleted. */
export const openCalendarModal = dialogOpener<CalendarModalData, ModalResult>(
  async () => (await import('./event/calendar-modal.component')).CalendarModalComponent,
);

/** Without a team, the editor asks for one first. */
export const newTraining = (teamId?: Id): CalendarModalData => ({
  type: 'create',
  eventData: { noTeam: !teamId, teamId: teamId ?? '-1', type: 'training' },
});

export interface CreateCalendarData {
  team: TeamRecord | TeamListEntry;
}

/** Creates a team's training calendar as soon as it opens. */
export const openCreateCalendar = dialogOpener<CreateCalendarData, { status: 'true'; response: Json }>(
  async () => (await import('./event/create-calendar.component')).CreateCalendarComponent,
  { size: 'modal-sm' },
);
