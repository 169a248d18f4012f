import { Component, computed, inject, Injector, input, resource, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { ApiCalendarService } from '@communications/api-calendar.service';
import type { CalendarEventDraft } from '@communications/api-calendar.service';
import { errorKey, outcomeUnknownKey, StillEditing } from '@core/requests/api-error';
import { dayOf } from '@core/days/dates';
import type { Id } from '@core/records';
import { weekdayOf } from '@core/days/repetition';
import { deviceClock } from '@core/days/zone-clock';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { beforeSave } from '@core/requests/before-save';
import { askWhoseCount } from '@shared/forms/both-changed';
import { setEnabledSilently } from '@shared/forms/controls';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FieldWords } from '@shared/forms/field-words';
import { FormFields } from '@shared/forms/form-fields';
import { merge } from '@shared/forms/merge';
import type { Clash } from '@shared/forms/merge';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { TypedTimeDirective } from '@shared/forms/typed-time.directive';
import { noTeamsNotice } from '@features/teams/shared/no-teams';
import { instantOf } from '../shared/entries';
import type { Training } from '../shared/entries';
import { trainingGone } from '../shared/training-dates';
import { teamPicker } from '../team-picker';
import { CalendarRecurrenceComponent } from './calendar-recurrence.component';
import { weekdayKeys } from './weekday-keys';
import {
  draftOf,
  endsTooEarly,
  minutesBetween,
  ruleFrom,
  timeAfter,
  timePattern,
  valuesOf,
  withHours,
  withTimes,
} from './event-draft';
import type { EventValues, RecurrenceRecord } from './event-draft';
import type { EditorData, ModalHost } from './modal-host';
import { SeriesChanges } from './series-changes.service';
import { editedPart, leftoversOf, planOfEdit } from './series-plan';
import type { EditedPart, Leftover } from './series-plan';
import { accepted, TeamCalendars } from './team-calendars.service';

const time = [Validators.required, Validators.pattern(timePattern)];
const afterStart = ({ parent }: AbstractControl) =>
  parent && endsTooEarly(parent.getRawValue()) ? { time: true } : null;

/** Creates or edits a training. A team without a calendar gets one first. */
@Component({
  selector: 'app-create-event',
  imports: [
    CalendarRecurrenceComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatCheckbox,
    SelectFieldComponent,
    SpinnerComponent,
    TypedTimeDirective,
  ],
  templateUrl: './create-event.component.html',
  styles: `
    .notice {
      margin: 0 0 var(--space-2);
      white-space: pre-line;
    }

    .boxes {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--space-4);
      margin-bottom: var(--space-3);
    }
  `,
})
export class CreateEventComponent {
  private readonly injector = inject(Injector);
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly fieldWords = inject(FieldWords);
  private readonly seriesChanges = inject(SeriesChanges);
  private readonly teamCalendars = inject(TeamCalendars);
  private readonly translate = inject(TranslateService);
  private readonly today = dayOf(new Date());
  private alignedStart = this.today;
  private alignedTime = '';
  private alignedEnd = '';
  /** The minutes that a training of one day lasts. They stay when its start is moved. */
  private length = NaN;
  /** Set while more than one event of a series is edited. */
  private readonly part = signal<EditedPart | null>(null);
  private readonly isCancelled = signal(false);

  readonly dataInput = input.required<EditorData>();
  readonly modalInput = input.required<ModalHost>();

  protected readonly form = inject(NonNullableFormBuilder).group({
    title: requiredText(),
    startDate: [this.today, Validators.required],
    moreThanADay: [false],
    allDay: [false],
    startTime: ['', time],
    endTime: ['', [...time, afterStart]],
    endDate: [this.today, Validators.required],
    recurrence: new FormControl<EventValues['recurrence']>('none', { nonNullable: true }),
  });
  protected readonly custom: RecurrenceRecord = { recurrence: '', config: {}, clock: deviceClock() };
  protected readonly deviceZone = this.custom.clock.timeZone;
  protected readonly noTeams = noTeamsNotice();
  protected readonly picker = teamPicker(() => this.dataInput().noTeam);
  private readonly repetition = viewChild(CalendarRecurrenceComponent);
  protected readonly sending = submission(() => {
    if (!this.teamId()) return this.picker.form;
    const forms = [this.form, this.repetition()?.form].filter((form) => !!form);
    return forms.find(({ invalid }) => invalid) ?? forms.find(({ dirty }) => dirty) ?? this.form;
  });

  /** What the form would hold of an existing event if the user had changed nothing. */
  private filled?: EventValues;
  private readonly change = this.seriesChanges.begin(() => this.send());

  /** Set once the team is known and has a calendar. */
  private readonly teamId = signal<Id | null>(null);
  protected readonly isCreatingCalendar = signal(false);
  protected readonly opening = resource({ loader: () => this.prepare() });
  protected readonly step = computed(() => {
    if (this.part()?.reach.hasEnded) return 'ended';
    if (this.teamId()) return 'form';
    return this.picker.lists.hasValue() && !this.isCreatingCalendar() ? 'team' : 'waiting';
  });
  protected readonly heading = computed(() => {
    const { event, type } = this.dataInput();
    if (event) return type ? 'module.calendar.edit_training' : 'module.calendar.edit_event';
    return type ? 'module.calendar.create_training' : 'module.calendar.create_event';
  });

  private readonly startDate = toSignal(this.form.controls.startDate.valueChanges);
  protected readonly earliest = computed(() => this.part()?.reach.earliest ?? null);
  /** Says that the training is cancelled, or what becomes of the others of its series. */
  protected readonly notice = computed(() => {
    const [part, start] = [this.part(), this.startDate()];
    if (this.isCancelled()) return String(this.translate.instant('module.calendar.cancelled_training'));
    return part && start ? this.seriesChanges.textOf(planOfEdit(part, start)) : '';
  });
  protected readonly presets = computed(() => {
    const day = this.translate.instant(weekdayKeys[weekdayOf(this.startDate() || this.today)]);
    return [
      { id: 'none', name: 'module.calendar.norepeat' },
      { id: 'custom', name: 'module.calendar.custom' },
      { id: 'day', name: 'module.calendar.each_day' },
      { id: 'week', name: this.translate.instant('module.calendar.each_week', { day }) },
      { id: 'year', name: 'module.calendar.each_year' },
      { id: 'work', name: 'module.calendar.working_days' },
    ];
  });

  constructor() {
    this.alignFields();
    this.form.valueChanges.subscribe(() => this.alignFields());
  }

  protected timeError({ errors }: AbstractControl): string {
    if (errors?.['required']) return 'global.validator.required';
    return errors?.['time'] ? 'global.validator.min_time' : 'global.validator.hour';
  }

  protected async chooseTeam(): Promise<void> {
    await this.sending.run(() => this.useTeam(this.picker.teamId()!), 'module.calendar.error_creating_calendar');
  }

  protected async save(): Promise<void> {
    const carryOut = async () => {
      try {
        await this.change.carryOut(this.teamId()!);
      } catch (error) {
        if (!this.change.isSent) throw error;
        // Another try does no harm, so nobody is asked about it even if the response got lost.
        this.sending.error.set(errorKey(error));
        return false;
      }
      this.modalInput().close();
      // The calendar behind shows the training, but says nothing.
      showSuccess(this.injector);
      return true;
    };
    await this.sending.run(carryOut, { 404: trainingGone, unanswered: { text: outcomeUnknownKey } });
  }

  private async send(): Promise<Leftover[]> {
    const shown = this.notice();
    // Attendance may have been taken since the editor was opened. The form then says from when on it may change.
    const read = async () => {
      await this.readAgain();
      const values = this.form.getRawValue();
      return this.part()?.reach.hasEnded || values.startDate < (this.earliest() ?? '') ? null : values;
    };
    const questionOf = () => ({ type: 'changed-meanwhile', warning: this.notice() }) as const;
    const values = await confirmUntilKnown(this.injector, read, questionOf, shown);
    if (!values) throw new StillEditing();

    const part = this.part();
    const draft = draftOf(values, this.custom, part?.series);
    const { result } = this.modalInput();
    result.set({ changed: true });
    const event = accepted(await firstValueFrom(await this.request(draft)));
    result.set({ status: 'created', event });
    // What is typed from now on would not be saved.
    for (const form of [this.form, this.repetition()?.form]) form?.disable({ emitEvent: false });
    return part ? leftoversOf(part, event.id, values.startDate, instantOf(draft.start)) : [];
  }

  private async request(draft: CalendarEventDraft) {
    const [{ event }, teamId] = [this.dataInput(), this.teamId()!];
    if (!event) return this.apiCalendar.createTeamCalendarEvent(teamId, draft);
    const { calendarEvent, calendarId } = event.extendedProps;
    const part = this.part();
    // A training that was opened from the attendance table does not know its calendar.
    const calendar = calendarId ?? (await this.teamCalendars.idOf(teamId, instantOf(event.start)));
    const [id, edited] = part ? [part.id, { ...draft, type: part.scope }] : [calendarEvent.id, draft];
    return this.apiCalendar.editCalendarEvent(calendar, teamId, id, edited);
  }

  private async prepare(): Promise<void> {
    const { noTeam, teamId, event } = this.dataInput();
    if (event) {
      const stored = await this.readStored(event);
      this.fill({ ...stored, recurrence: this.part() ? 'custom' : 'none' });
      this.filled = this.form.getRawValue();
    }
    if (!noTeam) await this.useTeam(teamId);
  }

  /** Reads the edited event, and its series if more than one event is edited. */
  private async readStored({ extendedProps: { calendarEvent, teamId } }: Training) {
    const { editType = 'one' } = this.dataInput();
    if (editType === 'one') {
      const [stored, sheet] = await Promise.all([
        this.apiCalendar.getEventById(calendarEvent.id, teamId),
        this.apiAttendance.getActualAttendance(calendarEvent.id, teamId),
      ]);
      this.isCancelled.set(sheet?.active === false);
      return valuesOf(stored);
    }
    const series = await this.seriesChanges.read(teamId, calendarEvent.recurringEventId!);
    const part = editedPart(series, editType === 'multiple' ? calendarEvent : undefined);
    this.part.set(part);
    this.custom.clock = part.clock;
    return part.values;
  }

  /** The platform replaces the event whole, so what the user has left alone is read again right before the save. */
  private async readAgain(): Promise<void> {
    const { event } = this.dataInput();
    if (!event || !this.filled) return;
    const stored = await beforeSave(this.readStored(event));
    const typed = this.form.getRawValue();
    const present = { ...typed, ...stored };
    const filled = withHours(this.filled);
    const versions = { stored: filled, shown: filled, typed: withHours(typed), present: withHours(present) };
    const { clashes } = merge(versions);
    const time = this.translate.instant('global.common.time');
    const wordsOf = ({ field }: Clash) => this.fieldWords.of(this.form.get(field)) ?? { label: time };
    const choice = clashes.length ? await askWhoseCount(this.injector, clashes, wordsOf) : 'own';
    if (!choice) throw new StillEditing();
    const latest = withTimes(merge(versions, choice).values);
    this.fill(latest);
    this.filled = present;
    // One of the two has made it last more than a day. The field of its end says what does not fit.
    if (endsTooEarly(latest)) throw new StillEditing();
  }

  private fill(values: EventValues): void {
    const { startDate, moreThanADay, recurrence } = this.form.controls;
    setEnabledSilently(!!this.part(), recurrence);
    setEnabledSilently(this.part()?.scope !== 'all', startDate, moreThanADay);
    // The end counts as it is, whatever length the training had before.
    [this.length, this.alignedEnd] = [NaN, ''];
    this.form.setValue(values);
  }

  private async useTeam(teamId: Id): Promise<void> {
    try {
      await this.teamCalendars.ensure(teamId, () => this.isCreatingCalendar.set(true));
      this.teamId.set(teamId);
    } finally {
      this.isCreatingCalendar.set(false);
    }
  }

  private alignFields(): void {
    const { startDate, endDate, moreThanADay, allDay, startTime, endTime } = this.form.controls;
    // An end date that the user is typing is left alone: its field reports a day that is too early.
    const isStartMoved = startDate.value !== this.alignedStart;
    this.alignedStart = startDate.value;
    if (startDate.value) this.custom.recurrence = ruleFrom(startDate.value, this.part()?.series);
    if (startDate.value && (!moreThanADay.value || (isStartMoved && endDate.value < startDate.value))) {
      endDate.setValue(startDate.value, { emitEvent: false });
    }
    if (!moreThanADay.value) {
      const end = startTime.value === this.alignedTime ? null : timeAfter(startTime.value, this.length);
      if (end) endTime.setValue(end, { emitEvent: false });
      const length = minutesBetween(startTime.value, endTime.value);
      // A start that is still being typed, such as the "2" of "2200", would make the training too long.
      if (length > 0 && endTime.value !== this.alignedEnd) this.length = length;
    }
    this.alignedTime = startTime.value;
    this.alignedEnd = endTime.value;
    setEnabledSilently(moreThanADay.value && startDate.enabled, endDate);
    setEnabledSilently(!allDay.value, startTime);
    setEnabledSilently(!allDay.value, endTime);
    endTime.updateValueAndValidity({ emitEvent: false });
  }
}
