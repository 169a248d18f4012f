/*
 * Loads what a calendar entry needs and offers the actions on it. A game is fetched by its id,
 * while a training goes through `read`, whose result feeds `state` and the flags derived from it.
 * Editing and deleting are handed to the modal host as its next step. Cancelling is done here:
 * `cancel` sends the request and then writes the new sheet into the loaded state, without loading
 * again. While a training is shown, its team is the current one in the team service, and the
 * previous team returns on destruction.
 */
import { Component, computed, DestroyRef, ElementRef, inject, Injector, input, resource, signal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { NavigationEnd, Router } from '@angular/router';
import { filter, lastValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { ApiGameService } from '@communications/api-game.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loaded } from '@core/loaded';
import { errorStatus, isUnanswered, Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { dayOf } from '@core/days/dates';
import { fullNameOf } from '@core/people';
import type { TrainingAttendanceRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { DateService } from '@core/services/date.service';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { confirmChanges } from '@shared/dialogs/confirm-changes';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { attendanceSwitch } from '../shared/attendance/takes-attendance';
import TeamAttendanceCreateComponent from '../shared/attendance/team-attendance-create.component';
import TeamAttendanceViewComponent from '../shared/attendance/team-attendance-view.component';
import { daysOf, isTraining } from '../shared/entries';
import type { CalendarDisplayEvent, Training } from '../shared/entries';
import { timeChange, trainingDates, trainingGone } from '../shared/training-dates';
import { GameCardComponent } from './game-card.component';
import type { ModalHost } from './modal-host';

/** Shows a game, a birthday, or a training with its attendance and its cancellation. */
@Component({
  selector: 'app-event-view',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    CapitalPipe,
    DialogFrameComponent,
    ForCountPipe,
    FormFields,
    GameCardComponent,
    IconButtonComponent,
    LazyLoadImageDirective,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    TeamAttendanceCreateComponent,
    TeamAttendanceViewComponent,
  ],
  templateUrl: './event-view.component.html',
  styleUrl: './event-view.component.scss',
})
export class EventViewComponent {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly dateService = inject(DateService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly takesAttendance = attendanceSwitch();
  private readonly teamService = inject(TeamService);
  private readonly unsavedChanges = inject(UnsavedChanges);
  protected readonly imagesService = inject(ImagesService);
  protected readonly fullNameOf = fullNameOf;

  readonly dataInput = input.required<CalendarDisplayEvent>();
  readonly modalInput = input.required<ModalHost>();
  readonly deleting = input(false);

  /**
   * The type guard narrows the entry to a training. For a game or a birthday this is undefined,
   * which also keeps `opening` idle.
   */
  private readonly training = computed(() => [this.dataInput()].find(isTraining));
  /**
   * Undefined params leave the resource idle, so no game is requested for other kinds of entry.
   */
  protected readonly game = rxResource({
    params: () => (this.dataInput().extendedProps.eventType === 'game' ? this.dataInput().id : undefined),
    stream: ({ params }) => this.apiGameService.getGameObservable(params),
  });
  protected readonly opening = resource({ params: this.training, loader: ({ params }) => this.read(params) });
  /**
   * `isLoading` is also true during a reload, so the state is withdrawn until the new answer is
   * there, although the resource still holds the old value.
   */
  protected readonly state = computed(() => (this.opening.isLoading() ? undefined : loaded(this.opening)));
  /**
   * Compared with false on purpose: without a sheet the value is undefined, and the training does
   * not count as cancelled.
   */
  protected readonly isCancelled = computed(() => this.state()?.sheet?.active === false);
  /**
   * Both parts are needed, since a training of a later day can already have a sheet, for example
   * after its cancellation.
   */
  protected readonly hasAttendance = computed(() => !!this.state()?.ended && !!this.state()?.sheet);

  protected readonly showAttendance = signal(false);
  protected readonly isCancelling = signal(false);
  /** What the dialog says of the last action. */
  protected readonly success = signal('');
  /**
   * These values are sent as they stand if the user changes nothing: no notes, and `notify`
   * switched on.
   */
  protected readonly reasonCancelling = inject(NonNullableFormBuilder).group({ notes: '', notify: true });
  /**
   * The callback reads the state at each call, so the form is replaced by null as soon as a sheet
   * is there.
   */
  protected readonly sending = submission(() => (this.state()?.sheet ? null : this.reasonCancelling));

  constructor() {
    const { teamService } = this;
    // Read before `read` sets the team of the training, and used on destruction if the team
    // service has no data to take an id from.
    const teamOfPage = teamService.getTeamId();
    inject(DestroyRef).onDestroy(() => {
      // The training's team is current only while it is shown; the page behind keeps its own.
      if (this.training()) teamService.setTeamId(teamService.getData()?.id ?? teamOfPage);
    });
    // A navigation leaves the page behind the dialog, so the dialog closes too. The required input
    // is read in the callback because it has no value yet in the constructor.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.modalInput().close());
  }

  protected showSaved(): void {
    this.showAttendance.set(false);
    this.success.set('module.shared.dialog.info.sucess-saved-information');
    // Runs `read` again with the same training, so the sheet shown is the stored one.
    this.opening.reload();
  }

  /**
   * A single training goes straight to the step with scope 'one'. A series first goes to 'select',
   * which gets `type` and passes it on with the chosen scope.
   */
  protected async change(type: 'edit' | 'delete'): Promise<void> {
    const isSeries = !!this.training()?.extendedProps.calendarEvent.recurrent;
    // Only the question about a single training leaves the sheet where it is.
    const replacesSheet = isSeries || type === 'edit';
    // The predicate limits the question to forms whose host lies inside this view. If the user
    // wants to keep the input, nothing is opened.
    if (replacesSheet && !(await this.unsavedChanges.mayLose(({ host }) => this.host.contains(host)))) return;
    if (!isSeries) return this.modalInput().open(type, { type: 'one' });
    const message = type === 'edit' ? 'module.calendar.type_edit' : 'module.calendar.type_delete';
    this.modalInput().open('select', { message, type });
  }

  protected invertCancelEvent(): void {
    // Clears the failure of an earlier try, so that it does not show when the form is opened
    // again.
    this.sending.error.set('');
    this.isCancelling.update((isOpen) => !isOpen);
  }

  protected async cancelEvent(): Promise<void> {
    const errors = { 404: trainingGone, default: 'module.calendar.error_training_cancelled' };
    // After a failure the method stops here, so no success message appears.
    if (!(await this.sending.run(() => this.cancel(this.training()!), errors))) return;
    this.isCancelling.set(false);
    this.success.set('module.calendar.success_training_cancelled');
  }

  /**
   * Reads the training anew, has a changed time confirmed, and then sends the cancellation. If an
   * error leaves it open what is stored, the sheet is read to decide the outcome.
   */
  private async cancel({ extendedProps }: Training): Promise<void> {
    const { calendarEvent, teamId } = extendedProps;
    const event = await beforeSave(this.apiCalendar.getEventById(calendarEvent.id, teamId));
    await confirmChanges(this.injector, [timeChange(this.injector, calendarEvent, event)]);
    // Replaced only after the confirmation. If that rejects, the entry keeps the times the user
    // has seen, and the next try compares with them again.
    extendedProps.calendarEvent = event;
    const dateText = trainingDates(this.dateService, event);
    const reason = this.reasonCancelling.getRawValue();
    // Sheet and date text change together, because the fresh event may have another time than the
    // one on display.
    const show = (sheet: TrainingAttendanceRecord) =>
      this.opening.update((state) => state && { ...state, sheet, dateText });
    try {
      await lastValueFrom(this.apiAttendance.cancelTraining(reason, event.id, teamId));
      // The sheet is built here instead of being read again; `active: false` is what turns
      // `isCancelled` on.
      show({ active: false, notes: reason.notes, rating: -1, attendance: [] });
    } catch (error) {
      const isLost = isUnanswered(error);
      // Without a response the request may still have been carried out, and a 409 says that it
      // conflicts with what is stored. For other errors no sheet is read, and the error is thrown
      // on.
      const mayBeStored = isLost || errorStatus(error) === 409;
      const read = mayBeStored ? this.apiAttendance.getActualAttendance(event.id, teamId) : undefined;
      // A failure of this read is swallowed, so that the caller gets the error of the cancellation
      // itself.
      const stored = await read?.catch(() => undefined);
      if (!stored) throw error;
      show(stored);
      const isCancelled = stored.active === false;
      // Only the response has failed to come.
      if (isLost && isCancelled) return;
      // Reached with a stored sheet that settles the matter: after a 409 with `active` false the
      // training was already cancelled, and with any other sheet it counts as held. The form
      // closes, as another try would meet the same sheet.
      this.isCancelling.set(false);
      throw new Refused(isCancelled ? 'module.calendar.already_cancelled' : 'module.calendar.already_held');
    }
  }

  /**
   * Loads everything the view shows of a training. It also updates the entry it is given, so the
   * steps opened from here work with the fresh event.
   */
  private async read(training: Training) {
    const { teamId, autoOpenEdit } = training.extendedProps;
    let { calendarEvent } = training.extendedProps;
    this.teamService.setTeamId(teamId);
    const canEdit = this.apiCalendar.canEdit();
    // The platform refuses visitors everything about attendance.
    const isSignedIn = !!this.authService.getMe();
    // The requests run side by side, and one failure fails the whole opening. For visitors the
    // last two are undefined without a request.
    const [entry, sheet, event] = await Promise.all([
      this.apiTeamsService.getTeam(teamId),
      isSignedIn ? this.apiAttendance.getActualAttendance(calendarEvent.id, teamId) : undefined,
      isSignedIn ? this.apiAttendance.getActualEvent(calendarEvent.id, teamId) : undefined,
    ]);
    // The calendar behind may have been open for hours.
    if (event) training.extendedProps.calendarEvent = calendarEvent = event;
    const attendanceActive = isSignedIn && (await this.takesAttendance(entry));
    // Compares days, not hours: a training at 20:00 counts from the morning of its day, so
    // attendance can be taken before it starts.
    const ended = daysOf(calendarEvent).first <= dayOf(new Date());
    // An existing sheet is enough even where attendance is switched off, but a cancelled training
    // does not open the form.
    if (autoOpenEdit && canEdit && ended && (attendanceActive || sheet) && sheet?.active !== false) {
      this.showAttendance.set(true);
      // The flag sits on the entry, which outlives this load. Left there, it would open the form
      // again after `showSaved` reloads.
      delete training.extendedProps.autoOpenEdit;
    }
    const teamName = this.teamService.getTeamGameName(entry.team, true);
    const dateText = trainingDates(this.dateService, calendarEvent);
    return { eventId: calendarEvent.id, teamId, canEdit, sheet, attendanceActive, ended, teamName, dateText };
  }
}
