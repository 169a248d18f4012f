import { Component, inject, Injector, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { addDays, dateOf, dayOf } from '@core/dates';
import { watchSlowWrites } from '@core/slow-writes';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { instantOf } from '../shared/entries';
import type { CalendarDisplayEvent, Training } from '../shared/entries';
import type { CalendarModalData } from '../open-dialogs';
import { CreateEventComponent } from './create-event.component';
import { EventViewComponent } from './event-view.component';
import type { EditorData, ModalHost, ModalResult, ModalStep, Scope, ScopeQuestion } from './modal-host';
import { SelectEventEditingComponent } from './select-event-editing.component';
import { TeamCalendars } from './team-calendars.service';

type Screen =
  | { type: 'view'; eventData: CalendarDisplayEvent }
  | { type: 'select'; question: ScopeQuestion }
  | { type: 'create'; eventData: EditorData };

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
  private readonly dialogRef = inject<MatDialogRef<unknown, ModalResult>>(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly teamCalendars = inject(TeamCalendars);
  private readonly translate = inject(TranslateService);
  private readonly data = inject<CalendarModalData>(MAT_DIALOG_DATA);

  protected readonly screen = signal<Screen>(this.data);
  protected readonly deleting = signal(false);
  readonly result = signal<ModalResult | undefined>(undefined);
  /** Another try after a failure only deletes the trainings that remain of the series. */
  private hasEndedSeries = false;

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
    const wider = widerScopes[scope];
    const subject = wider ? `${event.title} (${this.translate.instant(wider)})` : event.title;
    if (!(await openConfirmDialog(this.injector, { type: 'delete-event', subject }))) return;
    this.deleting.set(true);
    this.result.set({ changed: true });
    // Nobody has to wait in front of a locked dialog for a response that is long in coming.
    const patience = watchSlowWrites(this.injector).subscribe((isSlow) => this.deleting.set(!isSlow));
    if (await attemptWithDialog(this.injector, this.remove(event, scope))) this.close();
    patience.unsubscribe();
    this.deleting.set(false);
  }

  private async remove({ start, extendedProps }: Training, type: Scope): Promise<void> {
    const { teamId, calendarEvent } = extendedProps;
    const seriesId = calendarEvent.recurringEventId ?? calendarEvent.id;
    const scope = { type, start: type === 'multiple' ? start : null };
    if (type !== 'multiple' || !this.hasEndedSeries) {
      const id = type === 'one' ? calendarEvent.id : seriesId;
      await this.teamCalendars.remove(id, teamId, scope);
    }
    if (type !== 'multiple') return;
    this.hasEndedSeries = true;
    // The platform ends the rule there. Trainings that were moved past its end from an earlier day remain.
    const from = instantOf(start);
    await this.teamCalendars.removeBetween(teamId, { seriesId, from, to: dateOf(addDays(dayOf(from), 365)) });
  }
}
