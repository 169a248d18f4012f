import { Component, computed, inject, Injector, input, resource, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiCalendarService } from '@communications/api-calendar.service';
import type { CalendarEventDraft } from '@communications/api-calendar.service';
import { errorKey, outcomeUnknownKey, StillEditing } from '@core/requests/api-error';
import { addDays, dayOf } from '@core/days/dates';
import type { CalendarEventRecord, Day, Id } from '@core/records';
import { daysUpTo, pausesIn, weekdayOf } from '@core/days/repetition';
import { DateService } from '@core/services/date.service';
import { deviceClock } from '@core/days/zone-clock';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { beforeSave } from '@core/requests/before-save';
import { askWhoseCount } from '@shared/forms/both-changed';
import { setEnabledSilently } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FieldWords } from '@shared/forms/field-words';
import { FormFields } from '@shared/forms/form-fields';
import { merge } from '@shared/forms/merge';
import type { Clash } from '@shared/forms/merge';
import { notBlank } from '@shared/forms/not-blank';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { TypedTimeDirective } from '@shared/forms/typed-time.directive';
import { noTeamsNotice } from '@features/teams/shared/no-teams';
import { instantOf } from '../shared/entries';
import type { Training } from '../shared/entries';
import { teamPicker } from '../team-picker';
import { CalendarRecurrenceComponent } from './calendar-recurrence.component';
import { weekdayKeys } from './weekday-keys';
import {
  draftOf,
  editSeries,
  endsTooEarly,
  minutesBetween,
  ruleFrom,
  timeAfter,
  timePattern,
  valuesOf,
} from './event-draft';
import type { EditedSeries, EventValues, RecurrenceRecord } from './event-draft';
import type { EditorData, ModalHost, Scope } from './modal-host';
import { reachOf, SeriesPasts } from './series-past.service';
import type { Reach } from './series-past.service';
import { accepted, TeamCalendars } from './team-calendars.service';

type Period = [first: Day, last: Day];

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
    TranslatePipe,
    TypedTimeDirective,
  ],
  templateUrl: './create-event.component.html',
  styles: `
    .past {
      margin: 0 0 var(--space-2);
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
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly dateService = inject(DateService);
  private readonly fieldWords = inject(FieldWords);
  private readonly seriesPasts = inject(SeriesPasts);
  private readonly teamCalendars = inject(TeamCalendars);
  private readonly translate = inject(TranslateService);
  private readonly today = dayOf(new Date());
  private alignedStart = this.today;
  private alignedTime = '';
  private alignedEnd = '';
  /** The minutes that a training of one day lasts. They stay when its start is moved. */
  private length = NaN;
  /** Set while more than one event of a series is edited. */
  private series?: EditedSeries;
  protected readonly reach = signal<Reach>({});

  readonly dataInput = input.required<EditorData>();
  readonly modalInput = input.required<ModalHost>();

  protected readonly form = inject(NonNullableFormBuilder).group({
    title: ['', notBlank],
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

  /** The form of an existing event, as it was filled. */
  private filled?: EventValues;
  /** Another save after a failure only deletes what must not remain: a second request would split the series again. */
  private saved?: { event: CalendarEventRecord; start: Date; pauses: Period[] };

  /** Set once the team is known and has a calendar. */
  private readonly teamId = signal<Id | null>(null);
  protected readonly isCreatingCalendar = signal(false);
  protected readonly opening = resource({ loader: () => this.prepare() });
  protected readonly step = computed(() => {
    if (this.reach().hasEnded) return 'ended';
    if (this.teamId()) return 'form';
    return this.picker.lists.hasValue() && !this.isCreatingCalendar() ? 'team' : 'waiting';
  });
  protected readonly heading = computed(() => {
    const { event, type } = this.dataInput();
    if (event) return type ? 'module.calendar.edit_training' : 'module.calendar.edit_event';
    return type ? 'module.calendar.create_training' : 'module.calendar.create_event';
  });

  private readonly startDate = toSignal(this.form.controls.startDate.valueChanges);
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

  protected shortDate(day: Day): string {
    return this.dateService.getLocalDate(day, 'string', 'L');
  }

  protected timeError({ errors }: AbstractControl): string {
    if (errors?.['required']) return 'global.validator.required';
    return errors?.['time'] ? 'global.validator.min_time' : 'global.validator.hour';
  }

  protected async chooseTeam(): Promise<void> {
    await this.sending.run(() => this.useTeam(this.picker.teamId()!), 'module.calendar.error_creating_calendar');
  }

  protected async save(): Promise<void> {
    await this.sending.run(
      async () => {
        const teamId = this.teamId()!;
        if (!this.saved) {
          const values = await this.latestValues();
          // Attendance may have been taken since the editor was opened. The form then says from when on it may change.
          const { earliest = '', hasEnded } = this.reach();
          if (hasEnded || values.startDate < earliest) return false;
          const draft = draftOf(values, this.custom, this.series);
          const pauses = await this.readPauses(teamId, values.startDate);
          const { result } = this.modalInput();
          result.set({ changed: true });
          const event = accepted(await firstValueFrom(await this.request(teamId, draft)));
          result.set({ status: 'created', event });
          this.saved = { event, start: instantOf(draft.start), pauses };
        }
        // What is typed from now on would not be saved.
        for (const form of [this.form, this.repetition()?.form]) form?.disable({ emitEvent: false });
        try {
          await this.removeRemains(teamId, this.saved.start);
          await this.keepPauses(teamId, this.saved);
        } catch (error) {
          // Another try does no harm, so nobody is asked about it even if the response got lost.
          this.sending.error.set(errorKey(error));
          return false;
        }
        this.modalInput().close();
        // The calendar behind shows the training, but says nothing.
        showSuccess(this.injector);
        return true;
      },
      { unanswered: { text: outcomeUnknownKey } },
    );
  }

  /**
   * The platform ends the old series where the new one starts. If that is later than before, the old trainings of the
   * time between remain, and so does the one that was clicked if it had been moved past the new start.
   */
  private async removeRemains(teamId: Id, newStart: Date): Promise<void> {
    if (this.scope() !== 'multiple') return;
    const [{ startsAt: from }, { start, extendedProps }] = [this.series!, this.dataInput().event!];
    if (newStart <= from) return;
    const clickedTo = this.reach().keepsBefore ? 0 : instantOf(start).getTime() + 1;
    const to = new Date(Math.max(newStart.getTime(), clickedTo));
    const remains = { seriesId: extendedProps.calendarEvent.recurringEventId!, from, to };
    await this.teamCalendars.removeBetween(teamId, remains);
  }

  /**
   * Returns the periods in which the edited series pauses, because its trainings were deleted. Whoever chooses a start in
   * one of them wants trainings from then on.
   */
  private async readPauses(teamId: Id, newStart: Day): Promise<Period[]> {
    if (!this.series?.rule) return [];
    const { start, rule } = this.series;
    const { clock } = this.custom;
    const last = addDays(start > this.today ? start : this.today, 365);
    const seriesId = this.dataInput().event!.extendedProps.calendarEvent.recurringEventId!;
    const [from, to] = [start, addDays(last, 1)].map((day) => clock.instantOf(day, '00:00'));
    const held = await this.teamCalendars.trainingsBetween(teamId, { seriesId, from, to });
    const pauses = pausesIn(
      daysUpTo(rule, start, last, clock),
      held.map((event) => valuesOf(event, clock).startDate),
    );
    return pauses.filter((pause) => newStart === start || newStart < pause[0] || newStart > pause[1]);
  }

  /** Other weekdays bring no training into a period that was free, such as Christmas. */
  private async keepPauses(teamId: Id, { event, pauses }: { event: CalendarEventRecord; pauses: Period[] }) {
    const { clock } = this.custom;
    for (const [first, last] of pauses) {
      const [from, to] = [first, addDays(last, 1)].map((day) => clock.instantOf(day, '00:00'));
      await this.teamCalendars.removeBetween(teamId, { seriesId: event.id, from, to });
    }
  }

  /** How much of the series is sent. A change that would reach attendance in the past starts after it instead. */
  private scope(): Scope {
    return this.reach().keepsBefore ? 'multiple' : (this.dataInput().editType ?? 'one');
  }

  private async request(teamId: Id, draft: CalendarEventDraft) {
    const { event } = this.dataInput();
    const editType = this.scope();
    if (!event) return this.apiCalendar.createTeamCalendarEvent(teamId, draft);
    const { calendarEvent } = event.extendedProps;
    // A training that was opened from the attendance table does not know its calendar.
    const calendarId =
      event.extendedProps.calendarId ?? (await this.teamCalendars.idOf(teamId, instantOf(event.start)));
    return editType === 'one'
      ? this.apiCalendar.editCalendarEvent(calendarId, teamId, calendarEvent.id, draft)
      : this.apiCalendar.editCalendarEvent(calendarId, teamId, calendarEvent.recurringEventId!, {
          ...draft,
          type: editType,
        });
  }

  private async prepare(): Promise<void> {
    const { noTeam, teamId, event } = this.dataInput();
    if (event) {
      this.fill(await this.readStored(event));
      this.filled = this.form.getRawValue();
    }
    if (!noTeam) await this.useTeam(teamId);
  }

  /** Reads the edited event, and its series if more than one event is edited. */
  private async readStored({ extendedProps: { calendarEvent, teamId } }: Training) {
    const { editType = 'one' } = this.dataInput();
    if (editType === 'one') return valuesOf(await this.apiCalendar.getEventById(calendarEvent.id, teamId));
    const original = await this.apiCalendar.getEventById(calendarEvent.recurringEventId!, teamId);
    const clicked = editType === 'multiple' ? calendarEvent : undefined;
    this.reach.set(reachOf(await this.seriesPasts.read(teamId, original), original, clicked));
    const edited = editSeries(original, this.reach().keepsBefore ?? clicked);
    this.series = edited.series;
    this.custom.clock = edited.clock;
    return edited.values;
  }

  /** The platform replaces the event whole, so what the user has left alone is read again right before the save. */
  private async latestValues(): Promise<EventValues> {
    const [{ event }, values] = [this.dataInput(), this.form.getRawValue()];
    if (!event || !this.filled) return values;
    const present = await beforeSave(this.readStored(event));
    const versions = { stored: this.filled, shown: this.filled, typed: values, present: { ...values, ...present } };
    const { clashes } = merge(versions);
    const wordsOf = ({ field }: Clash) => this.fieldWords.of(this.form.get(field)) ?? {};
    const choice = clashes.length ? await askWhoseCount(this.injector, clashes, wordsOf) : 'own';
    if (!choice) throw new StillEditing();
    const latest = merge(versions, choice).values;
    const fitting = endsTooEarly(latest) ? values : latest;
    this.custom.recurrence = ruleFrom(fitting.startDate, this.series);
    return fitting;
  }

  private fill(values: Omit<EventValues, 'recurrence'>): void {
    const { startDate, moreThanADay, recurrence } = this.form.controls;
    const keepsDays = this.scope() === 'all';
    setEnabledSilently(!!this.series, recurrence);
    setEnabledSilently(!keepsDays, startDate, moreThanADay);
    this.form.setValue({ ...values, recurrence: this.series ? 'custom' : 'none' });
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
    if (startDate.value) this.custom.recurrence = ruleFrom(startDate.value, this.series);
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
