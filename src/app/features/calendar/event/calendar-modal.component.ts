import { Component, computed, inject, Injector, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { addDays, dateOf, dayOf } from '@core/days/dates';
import { Action } from '@core/requests/action';
import { DateService } from '@core/services/date.service';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { keyForCount } from '@shared/text/plural-form';
import { instantOf } from '../shared/entries';
import type { CalendarDisplayEvent, Training } from '../shared/entries';
import type { CalendarModalData } from '../open-dialogs';
import { CreateEventComponent } from './create-event.component';
import { clockOf, valuesOf } from './event-draft';
import { EventViewComponent } from './event-view.component';
import type { EditorData, ModalHost, ModalResult, ModalStep, Scope, ScopeQuestion } from './modal-host';
import { SelectEventEditingComponent } from './select-event-editing.component';
import { reachOf, SeriesPasts } from './series-past.service';
import { TeamCalendars } from './team-calendars.service';

type Screen =
  | { type: 'view'; eventData: CalendarDisplayEvent }
  | { type: 'select'; question: ScopeQuestion }
  | { type: 'create'; eventData: EditorData };

/** What is deleted. `start` is that of the first training. */
interface Deletion {
  scope: Scope;
  start: string;
  /** What the question says of attendance. */
  warning?: string;
}

/** The question speaks of one event only, so a wider scope is named below it. */
const widerScopes: Partial<Record<Scope, string>> = {
  multiple: 'module.calendar.from_this',
  all: 'module.calendar.all_events',
};

/** The dialog of a calendar entry. It shows the entry, the choice of a scope or the editor, and deletes trainings. */
@Component({
  selector: 'app-calendar-modal',
  imports: [CreateEventComponent, EventViewComponent, SelectEventEditingComponent],
  template: `
    @let shown = screen();
    @if (shown.type === 'view') {
      <app-event-view [dataInput]="shown.eventData" [modalInput]="this" [deleting]="deleting()" />
    } @else if (shown.type === 'select') {
      <app-select-event-editing [dataInput]="shown.question" [modalInput]="this" />
    } @else {
      <app-create-event [dataInput]="shown.eventData" [modalInput]="this" />
    }
  `,
  styles: `
    :host,
    :host > * {
      display: contents;
    }
  `,
})
export class CalendarModalComponent implements ModalHost {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly dateService = inject(DateService);
  private readonly dialogRef = inject<MatDialogRef<unknown, ModalResult>>(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly seriesPasts = inject(SeriesPasts);
  private readonly teamCalendars = inject(TeamCalendars);
  private readonly translate = inject(TranslateService);
  private readonly data = inject<CalendarModalData>(MAT_DIALOG_DATA);

  protected readonly screen = signal<Screen>(this.data);
  private readonly latest = signal<Action | null>(null);
  /** Nobody has to wait in front of a locked dialog for a response that is long in coming. */
  protected readonly deleting = computed(() => this.latest()?.state() === 'running');
  readonly result = signal<ModalResult | undefined>(undefined);
  /** Where a deletion has ended the series. Another try after a failure only deletes the trainings that remain of it. */
  private endedAt?: string;

  open(...[kind, data]: ModalStep): void {
    if (kind === 'select') return this.screen.set({ type: 'select', question: data });
    // Only trainings offer these steps.
    const event = this.data.eventData as Training;
    if (kind === 'edit') {
      const { teamId } = event.extendedProps;
      return this.screen.set({ type: 'create', eventData: { noTeam: false, editType: data.type, event, teamId } });
    }
    this.screen.set(this.data);
    if (kind === 'delete') void this.delete(event, data.type);
  }

  close(): void {
    this.dialogRef.close(this.result());
  }

  private async delete(event: Training, scope: Scope): Promise<void> {
    const deletion = await this.confirmed(event, scope);
    if (!deletion) return;
    this.result.set({ changed: true });
    if (await this.run(() => this.remove(event, deletion))) this.close();
  }

  private run(act: () => Promise<unknown>): Promise<boolean> {
    const action = new Action(this.injector).start(act);
    this.latest.set(action);
    return attemptWithDialog(this.injector, action);
  }

  /** Asks again if a colleague has taken attendance meanwhile that the question did not name. */
  private async confirmed(event: Training, scope: Scope, asked?: Deletion): Promise<Deletion | undefined> {
    let deletion: Deletion | undefined;
    await this.run(async () => (deletion = await this.deletionOf(event, scope)));
    if (!deletion || (asked && asked.warning === deletion.warning)) return deletion;
    const wider = widerScopes[scope];
    const subject = wider ? `${event.title} (${this.translate.instant(wider)})` : event.title;
    const { warning } = deletion;
    const isSure = await openConfirmDialog(this.injector, { type: 'delete-event', subject, warning });
    return isSure ? this.confirmed(event, scope, deletion) : undefined;
  }

  /** Attendance in the past stays: a deletion that would reach it starts after it, unless nothing else is left. */
  private async deletionOf({ start, extendedProps }: Training, scope: Scope): Promise<Deletion> {
    const { teamId, calendarEvent } = extendedProps;
    const losing = (count: number) =>
      count
        ? this.translate.instant(keyForCount(this.translate, 'module.calendar.attendance_goes', count), { count })
        : undefined;
    if (scope === 'one') {
      const sheet = await this.apiAttendance.getActualAttendance(calendarEvent.id, teamId);
      return { scope, start, warning: losing(sheet && sheet.active !== false ? 1 : 0) };
    }
    const series = await this.apiCalendar.getEventById(calendarEvent.recurringEventId!, teamId);
    const past = await this.seriesPasts.read(teamId, series);
    const from = scope === 'multiple' ? calendarEvent : undefined;
    const { keepsBefore } = reachOf(past, series, from);
    const next = past.next ?? this.endedAt;
    if (!keepsBefore) return { scope, start };
    if (next) {
      const day = this.dateService.getLocalDate(keepsBefore, 'string', 'L');
      return { scope: 'multiple', start: next, warning: this.translate.instant('module.calendar.past_kept', { day }) };
    }
    const first = from && valuesOf(from, clockOf(series)).startDate;
    return { scope, start, warning: losing(past.attended.filter((day) => !first || day >= first).length) };
  }

  private async remove({ extendedProps }: Training, { scope: type, start }: Deletion): Promise<void> {
    const { teamId, calendarEvent } = extendedProps;
    const seriesId = calendarEvent.recurringEventId ?? calendarEvent.id;
    if (type !== 'multiple') {
      return this.teamCalendars.remove(type === 'one' ? calendarEvent.id : seriesId, teamId, { type });
    }
    if (!this.endedAt) await this.teamCalendars.remove(seriesId, teamId, { type, start });
    this.endedAt ??= start;
    // The platform ends the rule there. Trainings that were moved past its end from an earlier day remain.
    const from = instantOf(start);
    await this.teamCalendars.removeBetween(teamId, { seriesId, from, to: dateOf(addDays(dayOf(from), 365)) });
  }
}
