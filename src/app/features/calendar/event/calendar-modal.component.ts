/*
 * Hosts the dialog of a calendar entry and shows one of three screens in it: the entry, the choice
 * of a scope, or the editor. The screens get this component as their host and steer it through
 * `open` and `close`, while `result` collects what the opener receives. Deleting runs from `open`
 * through a freshly read plan and a question to a change that is kept, so that a failed try can be
 * continued. The dialog closes by itself only after a deletion has succeeded.
 */
import { Component, computed, inject, Injector, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { Action } from '@core/requests/action';
import { beforeSave } from '@core/requests/before-save';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { changeText } from '@shared/dialogs/confirm-changes';
import type { ChangedMeanwhile } from '@shared/dialogs/confirm-changes';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { attempt } from '@shared/feedback/attempt';
import type { CalendarDisplayEvent, Training, TrainingDetails } from '../shared/entries';
import { timeChange, trainingGone } from '../shared/training-dates';
import type { CalendarModalData } from '../open-dialogs';
import { CreateEventComponent } from './create-event.component';
import { EventViewComponent } from './event-view.component';
import type { EditorData, ModalHost, ModalResult, ModalStep, Scope, ScopeQuestion } from './modal-host';
import { SelectEventEditingComponent } from './select-event-editing.component';
import { SeriesChanges } from './series-changes.service';
import type { SeriesChange } from './series-changes.service';
import { planOfDeletion } from './series-plan';
import type { Deletion } from './series-plan';

/**
 * `type` decides which component the template shows and which shape the data beside it has.
 */
type Screen =
  | { type: 'view'; eventData: CalendarDisplayEvent }
  | { type: 'select'; question: ScopeQuestion }
  | { type: 'create'; eventData: EditorData };

/** `time` tells whether the clicked training was moved since it was shown. */
type PresentDeletion = Deletion & { time: ChangedMeanwhile };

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
  private readonly dialogRef = inject<MatDialogRef<unknown, ModalResult>>(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly seriesChanges = inject(SeriesChanges);
  private readonly translate = inject(TranslateService);
  private readonly data = inject<CalendarModalData>(MAT_DIALOG_DATA);

  /**
   * The injected data doubles as the first screen, and `open` returns to it for every step other
   * than a choice or an edit.
   */
  protected readonly screen = signal<Screen>(this.data);
  private readonly latest = signal<Action | null>(null);
  /** Nobody has to wait in front of a locked dialog for a response that is long in coming. */
  protected readonly deleting = computed(() => this.latest()?.state() === 'running');
  /**
   * Stays undefined until something may have changed on the platform, so a dialog that was only
   * looked at closes without a result.
   */
  readonly result = signal<ModalResult | undefined>(undefined);
  /**
   * Kept after a failed try. The next one with the same scope can then go on with the same change,
   * and `planOf` can tell that a deletion was begun before.
   */
  private deletion?: { scope: Scope; change: SeriesChange };

  open(...[kind, data]: ModalStep): void {
    if (kind === 'select') return this.screen.set({ type: 'select', question: data });
    // Only trainings offer these steps.
    const event = this.data.eventData as Training;
    // Here `data.type` is the chosen scope, which the editor receives as `editType`. The team is
    // already known, so it has none to ask for.
    if (kind === 'edit') {
      const { teamId } = event.extendedProps;
      return this.screen.set({ type: 'create', eventData: { noTeam: false, editType: data.type, event, teamId } });
    }
    // For a deletion the entry is shown again first, so that it stands behind the question. The
    // deletion itself isn't awaited, because a step returns nothing.
    this.screen.set(this.data);
    if (kind === 'delete') void this.delete(event, data.type);
  }

  close(): void {
    this.dialogRef.close(this.result());
  }

  private async delete(event: Training, scope: Scope): Promise<void> {
    const { teamId } = event.extendedProps;
    // What has stopped halfway was confirmed, and goes on.
    if (!this.deletion?.change.isSent || this.deletion.scope !== scope) {
      // A new plan is needed if nothing was sent yet or if the scope differs from the earlier one.
      // Without a plan nothing is sent, and the dialog stays as it is.
      const plan = await this.confirmed(event, scope);
      if (!plan) return;
      // The change is given the leftovers that the plan has named, but only after the removal has
      // gone through.
      const send = () => this.seriesChanges.remove(teamId, plan).then(() => plan.leftovers);
      this.deletion = { scope, change: this.seriesChanges.begin(send) };
    }
    const { change } = this.deletion;
    // Set before the request, not after it: if the response is lost and the user closes the
    // dialog, the opener still learns that something may have changed.
    this.result.set({ changed: true });
    // After a failure the dialog stays open and `deletion` is kept for another try.
    if (await this.run(() => change.carryOut(teamId), attemptWithDialog)) this.close();
  }

  private run(act: () => Promise<unknown>, report: typeof attemptWithDialog): Promise<boolean> {
    // Reading and deleting both pass through here, so `deleting` is true during either of them. A
    // 404 is reported as a training that is gone.
    const action = new Action(this.injector, { 404: trainingGone }).start(act);
    this.latest.set(action);
    return report(this.injector, action);
  }

  private confirmed(event: Training, scope: Scope): Promise<Deletion | null> {
    // The scope `one` has no entry in the map, so its subject is the bare title. For `all`, the
    // translated scope follows the title in brackets.
    const wider = widerScopes[scope];
    const subject = wider ? `${event.title} (${this.translate.instant(wider)})` : event.title;
    // The view behind the question reads the training again, too.
    const shown = { ...event.extendedProps };
    // `plan` is assigned only after `planOf` has succeeded. If that fails, `attempt` reports it
    // and null is returned.
    const read = async () => {
      let plan: PresentDeletion | null = null;
      await this.run(async () => (plan = await this.planOf(shown, scope)), attempt);
      return plan;
    };
    const questionOf = (plan: PresentDeletion) => {
      // Either text may be empty; `filter(Boolean)` drops it, so no blank line is left in the
      // warning.
      const lines = [changeText(this.injector, plan.time), this.seriesChanges.textOf(plan)];
      return { type: 'delete-event', subject, warning: lines.filter(Boolean).join('\n') } as const;
    };
    return confirmUntilKnown(this.injector, read, questionOf);
  }

  private async planOf({ teamId, calendarEvent }: TrainingDetails, scope: Scope): Promise<PresentDeletion> {
    // After a try whose response got lost, the training may be gone already.
    const read = () => beforeSave(this.apiCalendar.getEventById(calendarEvent.id, teamId));
    // Once a deletion was begun, the event as shown is used in place of a new read, and
    // `timeChange` compares it with itself.
    const event = this.deletion ? calendarEvent : await read();
    const time = timeChange(this.injector, calendarEvent, event);
    if (scope !== 'one') {
      // The wider scopes need an event that belongs to a series, hence the `!` on its id.
      const stored = await this.seriesChanges.read(teamId, event.recurringEventId!);
      // For `multiple` the plan starts at this event; for `all` no event is passed, so it covers
      // the series as a whole.
      return { ...planOfDeletion(stored, scope === 'multiple' ? event : undefined), time };
    }
    const sheet = await this.apiAttendance.getActualAttendance(event.id, teamId);
    // Counts the attendance sheet that would be lost: 1 if there is one, even if it has no
    // `active` field, and 0 if there is none or `active` is false.
    const losing = sheet && sheet.active !== false ? 1 : 0;
    return { eventId: event.id, type: scope, losing, leftovers: [], time };
  }
}
