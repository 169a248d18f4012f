import {
  afterNextRender,
  afterRenderEffect,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  linkedSignal,
  signal,
} from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import type { AttendanceSheet } from '@communications/api-attendance.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { errorStatus, Refused } from '@core/requests/api-error';
import { fullNameOf } from '@core/people';
import type { CalendarEventRecord, Fault, Id, TeamMemberRecord, TrainingAttendanceRecord } from '@core/records';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { showOutcome } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordEditor } from '@shared/forms/record-editor';
import { redrawWith } from '@shared/forms/redraw-with';
import { submission } from '@shared/forms/submission';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { daysOf, instantOf, timeOf } from '../entries';
import { boundText } from '../table-bound';
import { confirmTime } from '../present-training';
import { trainingDates } from '../training-dates';
import { FaultIconComponent } from './fault-icon.component';
import { faultOf, faults, isPresent } from './faults';
import TeamAttendanceViewComponent from './team-attendance-view.component';
import { maxStars, playerPictures } from '../../attendance/sheet-rows';

declare module '@core/services/team.service' {
  interface TeamEvents {
    /** The user left the attendance sheet without saving. */
    back: Record<string, never>;
    /** The attendance sheet was saved. */
    loadAttendance: AttendanceSheet;
  }
}

/** A row of a stored sheet, or a player whom a new one starts with. */
type PlayerRow = Parameters<typeof fullNameOf>[0] & {
  userId: Id;
  imageId?: Id | null;
  faultType: Fault;
  notes?: string;
};

interface PlayerValues {
  id: Id;
  name: string;
  image: string;
  faultType: Fault;
  notes: string;
}

type SheetValues = Pick<TrainingAttendanceRecord, 'rating' | 'notes'> & {
  /** False if the training was cancelled. */
  active?: boolean;
  attendance: PlayerValues[];
};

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
    TeamAttendanceViewComponent,
    TranslatePipe,
  ],
  templateUrl: './team-attendance-create.component.html',
  styleUrl: '../../attendance/sheet.scss',
})
export default class TeamAttendanceCreateComponent {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly dateService = inject(DateService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly pictureOf = playerPictures();
  /** Another training may be selected by the time a response for this one comes. */
  private readonly opened = [this.apiAttendance.getEventId(), this.apiAttendance.getActualTeamId()] as const;
  /** Where the sheet is stored, which is another training once the opened one has moved. */
  private training = this.opened;
  /** What is stored of a training that has no sheet yet. */
  private newSheet?: SheetValues;
  /** Who was on a new sheet, but has left the team since it was opened. */
  private readonly leavers: PlayerValues[] = [];

  protected readonly faults = faults;
  protected readonly faultOf = faultOf;
  protected readonly maxStars = maxStars;

  protected readonly form = new FormGroup({
    /** -1 stands for "not rated". */
    rating: new FormControl(-1, { nonNullable: true }),
    notes: new FormControl<string | null>(null),
    attendance: new FormControl<PlayerValues[]>([], { nonNullable: true }),
  });
  protected readonly sheet = recordEditor('training', {
    load: () => this.read(),
    form: this.form,
    values: ({ rating, notes, attendance }) => ({ rating, notes, attendance }),
    labels: {
      rating: 'module.calendar.attendance.rating',
      attendance: 'module.calendar.attendance_literal',
      'attendance.notes': 'module.calendar.attendance.comments',
    },
    texts: {
      'attendance.faultType': (type) => {
        const fault = faultOf(String(type));
        return fault && this.translate.instant(fault.text);
      },
    },
  });
  protected readonly sending = submission(this.form);

  protected readonly preview = signal<number | null>(null);
  /** The players whose comment is unfolded. */
  protected readonly unfolded = linkedSignal(
    () => new Set(this.sheet.stored()?.attendance.flatMap(({ id, notes }) => (notes ? id : []))),
  );

  constructor() {
    redrawWith(() => this.form);
    // In a dialog the sheet replaces the button that opened it. Screen readers would read out the same heading again.
    afterRenderEffect(() => {
      if (!this.sheet.isReady()) return;
      const dialog = this.host.closest('mat-dialog-container');
      const { activeElement, body } = this.host.ownerDocument;
      if (!dialog || (activeElement !== dialog && activeElement !== body)) return;
      this.host.querySelector<HTMLElement>('.stars :checked, .stars:not(:has(:checked)) input')?.focus();
    });
  }

  protected rate(star: number): void {
    const { rating } = this.form.controls;
    rating.setValue(star);
    rating.markAsDirty();
    this.preview.set(null);
  }

  protected change(player: Id, changes: Partial<PlayerValues>): void {
    const { attendance } = this.form.controls;
    attendance.setValue(attendance.value.map((row) => (row.id === player ? { ...row, ...changes } : row)));
    attendance.markAsDirty();
  }

  /** The lowest player's comment opens behind the fixed buttons; the focus brings it into view. */
  protected toggleNotes(player: Id, { currentTarget }: Event): void {
    const isShown = !this.unfolded().has(player);
    this.unfolded.update((known) => new Set([...known].filter((id) => id !== player).concat(isShown ? player : [])));
    const row = (currentTarget as HTMLElement).closest('li')!;
    if (isShown) afterNextRender(() => row.querySelector('textarea')?.focus(), { injector: this.injector });
  }

  protected async onSubmit(): Promise<void> {
    let saved: AttendanceSheet | undefined;
    if (!(await this.sending.run(async () => (saved = await this.save())))) return;
    this.nameLeavers(saved!);
    const [eventId, teamId] = this.training;
    if (this.training !== this.opened) {
      // A step back from the new page leads past this form. A dialog has no entry in the history.
      const replaceUrl = !this.host.closest('mat-dialog-container');
      return this.sending.goOn(`/team/${teamId}/attendance/${eventId}/view`, { replaceUrl });
    }
    // Whoever has closed this sheet may be filling in another one, whose host would take the event for its own.
    if (!this.destroyRef.destroyed) this.teamService.broadcast('loadAttendance', saved!);
  }

  protected async backButton(): Promise<void> {
    const mayLeave = await this.unsavedChanges.mayLose(({ host }) => host === this.host);
    if (mayLeave) this.teamService.broadcast('back', {});
  }

  /** Returns the sheet as it was stored. */
  private async save(): Promise<AttendanceSheet> {
    try {
      return await this.sheet.save((values, present) => this.store(values, present!));
    } catch (error) {
      const mayRepeat = {
        // The team has other players than when the sheet was opened.
        400: () => this.dropLeavers(),
        404: () => this.findOther(),
        // Another coach has stored a sheet at the same moment.
        409: async () => !!(await this.apiAttendance.getActualAttendance(...this.training)),
      }[errorStatus(error)];
      if (await mayRepeat?.()) return this.save();
      throw error;
    }
  }

  private async store({ rating, notes, attendance }: SheetValues, present: SheetValues): Promise<AttendanceSheet> {
    const [eventId, teamId] = this.training;
    const shown = await this.apiAttendance.getActualEvent(eventId, teamId);
    if (shown) await confirmTime(this.injector, shown, teamId);
    const sheet = {
      rating,
      notes,
      attendance: attendance.map(({ id, faultType, notes }) => ({
        userId: id,
        attendance: isPresent(faultType),
        faultType,
        notes,
      })),
    };
    await this.apiAttendance.updateAttendance(present !== this.newSheet, sheet, ...this.training);
    return sheet;
  }

  /** A new sheet takes only the team's players. Returns whether any have left the team since it was opened. */
  private async dropLeavers(): Promise<boolean> {
    if (!this.newSheet) return false;
    const players = await this.apiTeamsService.getMembers('players', this.training[1]);
    const hasStayed = (player: Id) => players.some(({ id }) => id === player);
    const { attendance } = this.form.controls;
    const leavers = attendance.value.filter(({ id }) => !hasStayed(id));
    this.leavers.push(...leavers);
    attendance.setValue(attendance.value.filter(({ id }) => hasStayed(id)));
    this.newSheet.attendance = this.newSheet.attendance.filter(({ id }) => hasStayed(id));
    return leavers.length > 0;
  }

  /** The coach may have noted something about them. A sheet that somebody else had stored still has them. */
  private nameLeavers({ attendance }: AttendanceSheet): void {
    const missing = this.leavers.filter(({ id }) => !attendance.some(({ userId }) => userId === id));
    if (!missing.length) return;
    const names = missing.map(({ name }) => name).join(', ');
    const mensaje = { text: 'module.calendar.attendance.without_leavers', values: { names } };
    showOutcome(this.injector, { type: 'warning', mensaje });
  }

  /**
   * Whoever changes a series gives its trainings other ids, or moves them away. What the coach has entered is then offered to
   * the training that takes place on that day instead. Returns whether there is one.
   */
  private async findOther(): Promise<boolean> {
    const [eventId, teamId] = this.training;
    const event = await this.apiAttendance.getActualEvent(eventId, teamId);
    if (!event) return false;
    const day = this.dateService.getLocalDate(daysOf(event).first);
    const table = this.apiAttendance.getTableAttendance(boundText(day), boundText(day.endOf('day')), teamId);
    const { events = [] } = (await firstValueFrom(table, { defaultValue: null })) ?? {};
    if (events.some(({ id }) => id === eventId)) return false;
    const distance = ({ start }: CalendarEventRecord) =>
      Math.abs(+instantOf(timeOf(start)) - +instantOf(timeOf(event.start)));
    const [other] = events
      .filter(({ hasAttendance }) => !hasAttendance)
      .map(({ googleEvent }) => googleEvent)
      .sort((one, another) => distance(one) - distance(another));
    const subject = other && `${other.summary}: ${trainingDates(this.dateService, other)}`;
    if (!other || !(await openConfirmDialog(this.injector, { type: 'move-attendance', subject })))
      throw new Refused('module.calendar.training_gone');
    this.training = [other.id, teamId];
    return true;
  }

  /** A stored sheet keeps its own roster, whoever has joined or left since. A new one has the players of the team. */
  private async read(): Promise<SheetValues> {
    // The host has just read the sheet that opens.
    const isSaving = this.sheet.isReady();
    if (isSaving) this.apiAttendance.forgetSheet(...this.training);
    const isKnown = isSaving || this.apiAttendance.holdsSheet();
    const team = isKnown ? [] : this.apiTeamsService.getMembers('players', this.training[1]);
    const stored = await this.apiAttendance.getActualAttendance(...this.training);
    if (isSaving && stored?.active === false) throw new Refused('module.calendar.cancelled_training');
    if (stored) return { ...stored, attendance: (stored.attendance ?? []).map((row) => this.valuesOf(row)) };
    const rowOf = (player: TeamMemberRecord) =>
      this.valuesOf({ ...player, userId: player.id, imageId: player.playerOne?.imageId, faultType: 'assits' });
    return (this.newSheet ??= this.sheet.stored() ?? {
      rating: -1,
      notes: null,
      attendance: (await team).map(rowOf),
    });
  }

  private valuesOf(row: PlayerRow): PlayerValues {
    const { userId: id, faultType, notes = '' } = row;
    return { id, name: fullNameOf(row), image: this.pictureOf(row), faultType, notes };
  }
}
