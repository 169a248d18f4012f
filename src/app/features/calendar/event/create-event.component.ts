/*
 * Creates a training, or edits one training or part of a series. First a team has to be settled,
 * either given or picked, and its calendar is created if need be; then `record` loads what is
 * edited and fills the form. `alignFields` runs on each change of the form and keeps end, length
 * and rule in step with the start. Saving goes from `save` through `change` and `send` to `store`,
 * which works on a fresh reading and asks again if the notice has changed meanwhile. The outcome
 * is left in the host's `result`.
 */
import { Component, computed, inject, Injector, input, linkedSignal, resource, signal, viewChild } from '@angular/core';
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
import { changesTrainings } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { setEnabledSilently } from '@shared/forms/controls';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordEditor } from '@shared/forms/record-editor';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { TypedTimeDirective } from '@shared/forms/typed-time.directive';
import { noTeamsNotice } from '@features/teams/shared/no-teams';
import { instantOf } from '../shared/entries';
import type { TrainingDetails } from '../shared/entries';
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
  timesOf,
  valuesOf,
  withHours,
} from './event-draft';
import type { EventFields, EventValues, HourValues, RecurrenceRecord } from './event-draft';
import type { EditorData, ModalHost } from './modal-host';
import { SeriesChanges } from './series-changes.service';
import { editedPart, leftoversOf, planOfEdit } from './series-plan';
import type { EditedPart, Leftover } from './series-plan';
import { accepted, TeamCalendars } from './team-calendars.service';

/** What is edited: a single training, or a part of a series. */
interface StoredTraining {
  values: EventFields;
  /**
   * Present only when several events of a series are edited; many rules below depend on whether it
   * is there.
   */
  part?: EditedPart;
  /**
   * Read only for a single training, so it stays undefined for a series.
   */
  isCancelled?: boolean;
}

const time = [Validators.required, Validators.pattern(timePattern)];
/**
 * While the control is being built it has no parent yet, and the check passes. The error sits on
 * the end time although it depends on other fields too, so `alignFields` has to trigger the check
 * again when those change.
 */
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
  host: { class: 'fills-phone' },
})
export class CreateEventComponent {
  private readonly injector = inject(Injector);
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly authService = inject(AuthService);
  private readonly seriesChanges = inject(SeriesChanges);
  private readonly teamCalendars = inject(TeamCalendars);
  private readonly translate = inject(TranslateService);
  private readonly today = dayOf(new Date());
  /**
   * These three hold the values that `alignFields` saw last. Comparing with them shows which field
   * has moved, as the form's event doesn't tell.
   */
  private alignedStart = this.today;
  private alignedTime = '';
  private alignedEnd = '';
  /** The minutes that a training of one day lasts. They stay when its start is moved. */
  private length = NaN;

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
  /**
   * One object shared by reference: the repetition form writes into its `config`, this component
   * renews `recurrence` and `clock`, and `store` reads all of it. It must not be replaced.
   */
  protected readonly custom: RecurrenceRecord = { recurrence: '', config: {}, clock: deviceClock() };
  protected readonly deviceZone = this.custom.clock.timeZone;
  protected readonly noTeams = noTeamsNotice();
  protected readonly noTeamsInSection = noTeamsNotice('module.calendar.attendance.no-teams-found');
  protected readonly picker = teamPicker(() => this.dataInput().noTeam, { isForNew: true });
  private readonly repetition = viewChild(CalendarRecurrenceComponent);
  /**
   * Picks the form that a submission is about. Without a settled team that is the picker's;
   * afterwards it is the first invalid form, else the first changed one, else the main form. With
   * a valid main form and an invalid repetition, the repetition is chosen. The repetition's form
   * is left out while its component isn't shown.
   */
  protected readonly sending = submission(() => {
    if (!this.teamId()) return this.picker.form;
    const forms = [this.form, this.repetition()?.form].filter((form) => !!form);
    return forms.find(({ invalid }) => invalid) ?? forms.find(({ dirty }) => dirty) ?? this.form;
  });

  /**
   * Connects the form to what is stored. The load gives null for a new training, so there is
   * nothing to compare with.
   */
  protected readonly record = recordEditor('training', {
    load: () => {
      const { event } = this.dataInput();
      return event ? this.read(event.extendedProps) : null;
    },
    form: {
      // Times are handed over as the single value `hours`, so they are compared and merged as a
      // whole; `fill` splits them again. The raw value also contains disabled fields.
      getRawValue: () => withHours(this.form.getRawValue()),
      patchValue: (values) => this.fill(values),
      control: () => this.form,
    },
    // The part of a series is shown with a custom repetition, a single training with none.
    values: ({ values, part }: StoredTraining) =>
      withHours({ ...values, recurrence: part ? ('custom' as const) : 'none' }),
    labels: { hours: 'global.common.time' },
  });
  /** The edited training as it was last read. Null for a new one. */
  private readonly present = linkedSignal(() => this.record.stored());
  /** Set while more than one event of a series is edited. */
  private readonly part = computed(() => this.present()?.part);
  /**
   * Begun once for the life of the dialog, so another try after a failure goes on with the same
   * change instead of starting a second one.
   */
  private readonly change = this.seriesChanges.begin(() => this.send());

  /** Set once the team is known and has a calendar. */
  private readonly teamId = signal<Id | null>(null);
  protected readonly isCreatingCalendar = signal(false);
  /**
   * Without a given team the params are undefined and the resource stays idle; the user's pick
   * then takes the same way through `chooseTeam`.
   */
  protected readonly opening = resource({
    params: () => (this.dataInput().noTeam ? undefined : this.dataInput().teamId),
    loader: ({ params }) => this.useTeam(params),
  });
  /**
   * The order counts: an ended series goes before all else, and the form needs both a settled team
   * and a loaded record. While a calendar is being created, the picker gives way to waiting.
   */
  protected readonly step = computed(() => {
    if (this.part()?.reach.hasEnded) return 'ended';
    if (this.teamId() && this.record.isReady()) return 'form';
    return this.picker.lists.hasValue() && !this.isCreatingCalendar() ? 'team' : 'waiting';
  });
  protected readonly heading = computed(() => {
    const { event, type } = this.dataInput();
    if (event) return type ? 'module.calendar.edit_training' : 'module.calendar.edit_event';
    return type ? 'module.calendar.create_training' : 'module.calendar.create_event';
  });

  /** Editors add trainings that they may not change afterwards. */
  private readonly isLastWord = computed(
    () => !this.dataInput().event && !!this.teamId() && !changesTrainings(this.authService, this.teamId()!),
  );
  /**
   * Undefined until the field changes for the first time, so its readers need a fallback for that,
   * and for a cleared field.
   */
  private readonly startDate = toSignal(this.form.controls.startDate.valueChanges);
  protected readonly earliest = computed(() => this.part()?.earliest ?? null);
  /** Says who may change a new training, that the training is cancelled, or what becomes of the others of its series. */
  protected readonly notice = computed(() => {
    const [part, start] = [this.part(), this.startDate()];
    if (this.isLastWord()) return String(this.translate.instant('module.calendar.changed_by_coaches'));
    if (this.present()?.isCancelled) return String(this.translate.instant('module.calendar.cancelled_training'));
    return part && start ? this.seriesChanges.textOf(planOfEdit(part, start)) : '';
  });
  /**
   * Computed, because the weekly preset names the weekday of the start: moving the start from a
   * Tuesday to a Thursday changes its label. Today stands in for a missing start.
   */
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
    // The initial values cause no event, so the first alignment has to be called by hand. It sets
    // which fields are enabled and prepares the rule for today.
    this.alignFields();
    this.form.valueChanges.subscribe(() => this.alignFields());
  }

  /**
   * `required` is checked first, then an end before the start. What remains is a time that doesn't
   * match the pattern.
   */
  protected timeError({ errors }: AbstractControl): string {
    if (errors?.['required']) return 'global.validator.required';
    return errors?.['time'] ? 'global.validator.min_time' : 'global.validator.hour';
  }

  protected async chooseTeam(): Promise<void> {
    await this.sending.run(() => this.useTeam(this.picker.teamId()!), 'module.calendar.error_creating_calendar');
  }

  protected async save(): Promise<void> {
    // Closes the dialog only on success; the host then passes on the result that `store` has set.
    const carryOut = async () => {
      try {
        await this.change.carryOut(this.teamId()!);
      } catch (error) {
        // If nothing was sent yet, the error goes on to `sending.run` and its messages.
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
    // The callback gets the merged values together with the state just read. Afterwards the forms
    // are disabled without an event, since an event would run `alignFields`, which enables the
    // time fields again.
    const leftovers = await this.record.save((values, present) => this.store(values, present));
    // What is typed from now on would not be saved.
    for (const form of [this.form, this.repetition()?.form]) form?.disable({ emitEvent: false });
    return leftovers;
  }

  private async store(merged: HourValues, present: StoredTraining | null): Promise<Leftover[]> {
    // Has to be taken before the next two lines, because both can change what the notice is
    // computed from.
    const shown = this.notice();
    // Must come before `fill`, which looks at `present` and `part` to decide which fields are
    // enabled and which clock applies.
    this.present.set(present);
    this.fill(merged);
    // Read only after `fill`, as patching the form also runs `alignFields`, which may adjust the
    // end.
    const [part, values] = [this.part(), this.form.getRawValue()];
    // The fields say what does not fit together, and from when on a series may change.
    if (part?.reach.hasEnded || values.startDate < (this.earliest() ?? '') || endsTooEarly(values))
      throw new StillEditing();
    // Attendance may have been taken since the editor was opened.
    if (this.notice() !== shown) {
      // Declining leads back to the editor. Agreeing starts over with a new reading, and this
      // repeats until the notice is the same before and after it.
      const question = { type: 'changed-meanwhile', warning: this.notice() } as const;
      if (!(await openConfirmDialog(this.injector, question))) throw new StillEditing();
      // More may have changed while the question stood.
      return this.send();
    }
    const draft = draftOf(values, this.custom, part?.series, part?.earliest);
    const { result } = this.modalInput();
    // Set before the request, so the opener learns of a possible change even if the response never
    // arrives. A success replaces it with the event below.
    result.set({ changed: true });
    // The inner await settles which request it is, since `request` may have to look up the
    // calendar first; the outer one waits for the answer.
    const event = accepted(await firstValueFrom(await this.request(draft)));
    result.set({ status: 'created', event, seasonId: this.picker.form.value.season ?? null });
    // Leftovers exist only for a series; a new or single training hands back an empty list.
    return part ? leftoversOf(part, event.id, values.startDate, instantOf(draft.start)) : [];
  }

  private async request(draft: CalendarEventDraft) {
    const [{ event }, teamId] = [this.dataInput(), this.teamId()!];
    // A new training needs only its team; the rest of the method is about editing.
    if (!event) return this.apiCalendar.createTeamCalendarEvent(teamId, draft);
    const { calendarEvent, calendarId } = event.extendedProps;
    const part = this.part();
    // A training that was opened from the attendance table does not know its calendar.
    const calendar = calendarId ?? (await this.teamCalendars.idOf(teamId, instantOf(event.start)));
    // For a series the request goes to the id of the part and carries its scope as `type`. A
    // single training is addressed by its own id, without a `type`.
    const [id, edited] = part ? [part.id, { ...draft, type: part.scope }] : [calendarEvent.id, draft];
    return this.apiCalendar.editCalendarEvent(calendar, teamId, id, edited);
  }

  /** Reads the edited event, or its series if more than one event is edited. */
  private async read({ calendarEvent, teamId }: TrainingDetails): Promise<StoredTraining> {
    // An event that is opened without a choice of scope is edited alone.
    const { editType = 'one' } = this.dataInput();
    if (editType === 'one') {
      const [event, sheet] = await Promise.all([
        this.apiCalendar.getEventById(calendarEvent.id, teamId),
        this.apiAttendance.getActualAttendance(calendarEvent.id, teamId),
      ]);
      // Only an explicit false means cancelled; a training without an attendance sheet isn't.
      return { values: valuesOf(event), isCancelled: sheet?.active === false };
    }
    const series = await this.seriesChanges.read(teamId, calendarEvent.recurringEventId!);
    // With `multiple` the part begins at the clicked event; with `all` no event is passed, so the
    // whole series is meant.
    const part = editedPart(series, editType === 'multiple' ? calendarEvent : undefined);
    return { values: part.values, part };
  }

  /**
   * `hours` is taken out because the form has no such control; further down it becomes start and
   * end fields, if it was given at all.
   */
  private fill({ hours, ...values }: Partial<HourValues>): void {
    const { startDate, moreThanADay, recurrence } = this.form.controls;
    const part = this.part();
    // The rule of a series is read and written by the clock of that series, not by that of the
    // device.
    if (part) this.custom.clock = part.clock;
    // The repetition can be chosen for a new training and for a part of a series, but not for a
    // single stored one.
    setEnabledSilently(!this.present() || !!part, recurrence);
    // If the whole series is edited, its start date and the choice of several days are locked.
    setEnabledSilently(part?.scope !== 'all', startDate, moreThanADay);
    // The end counts as it is, whatever length the training had before.
    [this.length, this.alignedEnd] = [NaN, ''];
    // Patching runs `alignFields` through the form's event. As `alignedEnd` was emptied just
    // before, a filled end time counts as new there, and the length is measured afresh.
    this.form.patchValue({ ...values, ...(hours !== undefined && timesOf(hours)) });
  }

  private async useTeam(teamId: Id): Promise<void> {
    try {
      await this.teamCalendars.ensure(teamId, () => this.isCreatingCalendar.set(true));
      // Set only once the calendar is there, as this opens the form. If `ensure` fails, the team
      // stays unset, and the flag is cleared all the same, so `step` can offer the picker again.
      this.teamId.set(teamId);
    } finally {
      this.isCreatingCalendar.set(false);
    }
  }

  /**
   * Runs inside the form's own change event, so each value set here must use `emitEvent: false`;
   * otherwise it would call itself again.
   */
  private alignFields(): void {
    const { startDate, endDate, moreThanADay, allDay, startTime, endTime } = this.form.controls;
    // An end date that the user is typing is left alone: its field reports a day that is too early.
    const isStartMoved = startDate.value !== this.alignedStart;
    this.alignedStart = startDate.value;
    // An empty start gives no weekday or day to build a rule from, so the last rule is kept until
    // a date is there.
    if (startDate.value) this.custom.recurrence = ruleFrom(startDate.value, this.part()?.series);
    // For a training of one day the end date follows the start. For a longer one it is moved only
    // if the start was just pushed beyond it.
    if (startDate.value && (!moreThanADay.value || (isStartMoved && endDate.value < startDate.value))) {
      endDate.setValue(startDate.value, { emitEvent: false });
    }
    if (!moreThanADay.value) {
      // Moving the start takes the end along: 18:00 to 19:30 has a length of 90 minutes, so a new
      // start at 19:00 moves the end to 20:30. If the start is unchanged, the end is left to the
      // user.
      const end = startTime.value === this.alignedTime ? null : timeAfter(startTime.value, this.length);
      if (end) endTime.setValue(end, { emitEvent: false });
      // Measured after the end may have moved. The length is renewed only if the end differs from
      // last time.
      const length = minutesBetween(startTime.value, endTime.value);
      // A start that is still being typed, such as the "2" of "2200", would make the training too long.
      if (length > 0 && endTime.value !== this.alignedEnd) this.length = length;
    }
    // Remembered last, after the corrections above, so that the next run doesn't mistake them for
    // input of the user.
    this.alignedTime = startTime.value;
    this.alignedEnd = endTime.value;
    // The end date also stays locked when the start date is, as for a whole series.
    setEnabledSilently(moreThanADay.value && startDate.enabled, endDate);
    setEnabledSilently(!allDay.value, startTime);
    setEnabledSilently(!allDay.value, endTime);
    // The start or the dates may have changed while the end time did not, so `afterStart` has to
    // be run again explicitly.
    endTime.updateValueAndValidity({ emitEvent: false });
  }
}
