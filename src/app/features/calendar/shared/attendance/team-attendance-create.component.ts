import {
  afterNextRender,
  afterRenderEffect,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  resource,
  signal,
} from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { FormControl } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import type { AttendanceSheet } from '@communications/api-attendance.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { errorStatus } from '@core/requests/api-error';
import { fullNameOf } from '@core/people';
import type { CalendarEventRecord, Fault, Id, TeamMemberRecord, TrainingAttendanceRecord } from '@core/records';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { showOutcome } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { daysOf, instantOf, timeOf } from '../entries';
import { boundText } from '../table-bound';
import { trainingDates } from '../training-dates';
import { FaultIconComponent } from './fault-icon.component';
import { faultOf, faults, isPresent } from './faults';
import { maxStars, playerPictures } from '../../attendance/sheet-rows';

declare module '@core/services/team.service' {
  interface TeamEvents {
    /** The user left the attendance sheet without saving. */
    back: Record<string, never>;
    /** The attendance sheet was saved. */
    loadAttendance: AttendanceSheet;
  }
}

/** Takes or edits the attendance of the training that the host has selected in `ApiAttendanceService`. */
@Component({
  selector: 'app-team-attendance-create',
  imports: [
    FaultIconComponent,
    FormActionsComponent,
    FormFields,
    LazyLoadImageDirective,
    LoadStateComponent,
    MatButton,
    MatIconButton,
    TranslatePipe,
  ],
  templateUrl: './team-attendance-create.component.html',
  styleUrl: '../../attendance/sheet.scss',
})
export class TeamAttendanceCreateComponent {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly dateService = inject(DateService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly pictureOf = playerPictures();
  /** Another training may be selected by the time a response for this one comes. */
  private readonly opened = [this.apiAttendance.getEventId(), this.apiAttendance.getActualTeamId()] as const;
  /** Where the sheet is stored, which is another training once the opened one has moved. */
  private training = this.opened;
  /** Who was on a new sheet, but has left the team since it was opened. */
  private readonly leavers: { userId: Id; name: string }[] = [];

  protected readonly faults = faults;
  protected readonly faultOf = faultOf;
  protected readonly maxStars = maxStars;

  /** -1 stands for "not rated". */
  protected readonly rating = signal(-1);
  /** Whether the user has chosen the rating. */
  private isRated = false;
  protected readonly preview = signal<number | null>(null);
  protected readonly notes = new FormControl<string | null>(null);
  protected readonly sheet = resource({ loader: () => this.load() });
  protected readonly sending = submission();

  constructor() {
    // In a dialog the sheet replaces the button that opened it. Screen readers would read out the same heading again.
    afterRenderEffect(() => {
      if (!this.sheet.hasValue()) return;
      const dialog = this.host.closest('mat-dialog-container');
      const { activeElement, body } = this.host.ownerDocument;
      if (!dialog || (activeElement !== dialog && activeElement !== body)) return;
      this.host.querySelector<HTMLElement>('.stars :checked, .stars:not(:has(:checked)) input')?.focus();
    });
  }

  protected starClick(star: number): void {
    this.rating.set(star);
    this.isRated = true;
    this.preview.set(null);
  }

  /** The lowest player's comment opens behind the fixed buttons; the focus brings it into view. */
  protected toggleNotes(isShown: WritableSignal<boolean>, { currentTarget }: Event): void {
    isShown.update((before) => !before);
    const row = (currentTarget as HTMLElement).closest('li')!;
    if (isShown()) afterNextRender(() => row.querySelector('textarea')?.focus(), { injector: this.injector });
  }

  protected async onSubmit(): Promise<void> {
    let saved = this.entered();
    if (await this.sending.run(async () => (saved = await this.save(saved)))) {
      this.nameLeavers(saved);
      const [eventId, teamId] = this.training;
      if (this.training !== this.opened) {
        // A step back from the new page leads past this form. A dialog has no entry in the history.
        const replaceUrl = !this.host.closest('mat-dialog-container');
        return this.sending.goOn(`/team/${teamId}/attendance/${eventId}/view`, { replaceUrl });
      }
      // Whoever has closed this sheet may be filling in another one, whose host would take the event for its own.
      if (!this.destroyRef.destroyed) this.teamService.broadcast('loadAttendance', saved);
    }
  }

  protected async backButton(): Promise<void> {
    const mayLeave = await this.unsavedChanges.mayLose(({ host }) => host === this.host);
    if (mayLeave) this.teamService.broadcast('back', {});
  }

  /** Returns the sheet as it was stored. */
  private async save(sheet: AttendanceSheet): Promise<AttendanceSheet> {
    try {
      return await this.store(sheet);
    } catch (error) {
      if (errorStatus(error) !== 404) throw error;
      return this.storeInstead(sheet, error);
    }
  }

  private async store(sheet: AttendanceSheet): Promise<AttendanceSheet> {
    if (this.sheet.value()!.editing) {
      // Another coach may have changed the sheet since it was opened.
      this.apiAttendance.forgetSheet(...this.training);
      const stored = await this.apiAttendance.getActualAttendance(...this.training);
      if (stored) return this.change(sheet, stored);
    }
    try {
      await this.apiAttendance.updateAttendance(false, sheet, ...this.training);
      return sheet;
    } catch (error) {
      if (errorStatus(error) === 400 && (await this.dropLeavers())) return this.store(this.entered());
      // Another coach has stored a sheet since this one was opened, or the response to an earlier try was lost.
      const isStored = errorStatus(error) === 409;
      const stored = isStored ? await this.apiAttendance.getActualAttendance(...this.training) : undefined;
      if (!stored) throw error;
      return this.change(sheet, stored);
    }
  }

  /** A new sheet takes only the team's players. Returns whether any have left the team since it was opened. */
  private async dropLeavers(): Promise<boolean> {
    const { rows, editing } = this.sheet.value()!;
    const players = await this.apiTeamsService.getMembers('players', this.training[1]);
    const hasStayed = ({ userId }: { userId: Id }) => players.some(({ id }) => id === userId);
    const leavers = rows.filter((row) => !hasStayed(row));
    this.leavers.push(...leavers);
    this.sheet.set({ rows: rows.filter(hasStayed), editing });
    return leavers.length > 0;
  }

  /** The coach may have noted something about them. A sheet that somebody else had stored still has them. */
  private nameLeavers({ attendance }: AttendanceSheet): void {
    const missing = this.leavers.filter(({ userId }) => !attendance.some((row) => row.userId === userId));
    if (!missing.length) return;
    const names = missing.map(({ name }) => name).join(', ');
    const mensaje = { text: 'module.calendar.attendance.without_leavers', values: { names } };
    showOutcome(this.injector, { type: 'warning', mensaje });
  }

  /**
   * Whoever changes a series gives its trainings other ids, or moves them away. What the coach has entered is then offered to
   * the training that takes place on that day instead.
   */
  private async storeInstead(sheet: AttendanceSheet, error: unknown): Promise<AttendanceSheet> {
    const [eventId, teamId] = this.training;
    const event = await this.apiAttendance.getActualEvent(eventId, teamId);
    if (!event) throw error;
    const day = this.dateService.getLocalDate(daysOf(event).first);
    const table = this.apiAttendance.getTableAttendance(boundText(day), boundText(day.endOf('day')), teamId);
    const { events = [] } = (await firstValueFrom(table, { defaultValue: null })) ?? {};
    if (events.some(({ id }) => id === eventId)) throw error;
    const distance = ({ start }: CalendarEventRecord) =>
      Math.abs(+instantOf(timeOf(start)) - +instantOf(timeOf(event.start)));
    const [other] = events
      .filter(({ hasAttendance }) => !hasAttendance)
      .map(({ googleEvent }) => googleEvent)
      .sort((one, another) => distance(one) - distance(another));
    const subject = other && `${other.summary}: ${trainingDates(this.dateService, other)}`;
    if (!other || !(await openConfirmDialog(this.injector, { type: 'move-attendance', subject }))) {
      this.sending.error.set('module.calendar.training_gone');
      return sheet;
    }
    this.training = [other.id, teamId];
    return this.store(sheet);
  }

  private async change(sheet: AttendanceSheet, stored: TrainingAttendanceRecord): Promise<AttendanceSheet> {
    if (stored.active === false) {
      this.sending.error.set('module.calendar.cancelled_training');
      return sheet;
    }
    const changed = this.entered(stored);
    await this.apiAttendance.updateAttendance(true, changed, ...this.training);
    return changed;
  }

  /** Returns what the form shows. What the user has not touched comes from the stored sheet, if there is one. */
  private entered(stored?: TrainingAttendanceRecord): AttendanceSheet {
    const storedRows = new Map(stored?.attendance.map((row) => [row.userId, row]));
    const rows = this.sheet.value()!.rows.map(({ userId, faultType, isMarked, notes }) => {
      const before = storedRows.get(userId);
      storedRows.delete(userId);
      return {
        userId,
        faultType: before && !isMarked ? before.faultType : faultType(),
        notes: before && !notes.dirty ? before.notes : notes.value,
      };
    });
    return {
      rating: stored && !this.isRated ? stored.rating : this.rating(),
      notes: stored && !this.notes.dirty ? stored.notes : this.notes.value,
      attendance: [...rows, ...storedRows.values()].map(({ userId, faultType, notes }) => ({
        userId,
        attendance: isPresent(faultType),
        faultType,
        notes,
      })),
    };
  }

  /** A stored sheet keeps its own roster, whoever has joined or left since. A new one has the players of the team. */
  private async load() {
    const team = this.apiAttendance.holdsSheet() ? [] : this.apiTeamsService.getMembers('players', this.training[1]);
    const stored = await this.apiAttendance.getActualAttendance(...this.training);
    const players = stored ? (stored.attendance ?? []) : (await team).map(present);
    this.rating.set(stored?.rating ?? -1);
    this.notes.setValue(stored?.notes ?? null);
    const rows = players.map((player) => ({
      userId: player.userId,
      name: fullNameOf(player),
      image: this.pictureOf(player),
      faultType: signal<Fault>(player.faultType),
      /** Whether the user has chosen the status. */
      isMarked: false,
      notes: new FormControl(player.notes ?? '', { nonNullable: true }),
      showsNotes: signal(!!player.notes),
    }));
    return { editing: !!stored, rows };
  }
}

const present = (player: TeamMemberRecord) => ({
  ...player,
  userId: player.id,
  imageId: player.playerOne?.imageId,
  faultType: 'assits' as const,
  notes: '',
});
