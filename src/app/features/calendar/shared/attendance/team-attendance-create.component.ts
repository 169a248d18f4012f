/*
 * Lets the user rate a training, add notes and set a state and a comment for each player, then
 * stores the sheet. `read` fetches the event, its sheet and the team's players, `valuesOf` turns
 * them into form values, and `store` turns those back into a request; `recordForm` ties the three
 * together. They share `other`: once `store` has set it, reading and saving address that training
 * instead of the opened one, and `onSubmit` leads to its page.
 */
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import type { AttendanceSheet } from '@communications/api-attendance.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { Refused } from '@core/requests/api-error';
import { fullNameOf } from '@core/people';
import type { CalendarEventRecord, Fault, Id, TeamMemberRecord, TrainingAttendanceRecord } from '@core/records';
import { confirmChanges } from '@shared/dialogs/confirm-changes';
import { showOutcome, showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { goOn, isLeft } from '@shared/forms/go-on';
import { recordForm } from '@shared/forms/record-form';
import { redrawWith } from '@shared/forms/redraw-with';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { timeChange } from '../training-dates';
import { faultOf, faults, isPresent } from './faults';
import { otherTraining } from './other-training';
import TeamAttendanceViewComponent from './team-attendance-view.component';
import { maxStars, playerPictures } from '../../attendance/sheet-rows';

/** What a sheet is made of. A training without one gets the team's players. */
interface SheetRecord {
  event?: CalendarEventRecord;
  sheet?: TrainingAttendanceRecord;
  players: TeamMemberRecord[];
}

/**
 * One row of the `attendance` control, which holds the whole list as a single value. Rows are
 * therefore replaced, not changed in place.
 */
interface PlayerValues {
  id: Id;
  name: string;
  image: string;
  faultType: Fault;
  notes: string;
}

type SheetValues = Pick<TrainingAttendanceRecord, 'rating' | 'notes'> & { attendance: PlayerValues[] };

/** Takes or edits the attendance of a training. */
@Component({
  selector: 'app-team-attendance-create',
  imports: [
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
  host: { class: 'fills-phone' },
})
export default class TeamAttendanceCreateComponent {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly pictureOf = playerPictures();

  readonly eventId = input.required<string>();
  readonly teamId = input.required<Id>();
  readonly saved = output();
  /** The user leaves the sheet without saving it. */
  readonly left = output();
  /** Gets the sheet because the opened training has gone. */
  private other?: CalendarEventRecord;

  protected readonly faults = faults;
  protected readonly faultOf = faultOf;
  protected readonly maxStars = maxStars;

  protected readonly form = new FormGroup({
    /** -1 stands for "not rated". */
    rating: new FormControl(-1, { nonNullable: true }),
    notes: new FormControl<string | null>(null),
    attendance: new FormControl<PlayerValues[]>([], { nonNullable: true }),
  });
  protected readonly record = recordForm('training', {
    load: () => this.read(),
    form: this.form,
    values: (record) => this.valuesOf(record),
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

  protected readonly preview = signal<number | null>(null);
  /** The players whose comment is unfolded. */
  protected readonly unfolded = linkedSignal(
    () => new Set(this.record.stored()?.sheet?.attendance.flatMap(({ userId, notes }) => (notes ? userId : []))),
  );

  constructor() {
    redrawWith(() => this.form);
    // In a dialog the sheet replaces the button that opened it. Screen readers would read out the same heading again.
    afterRenderEffect(() => {
      // Until the record is ready there is nothing to focus.
      if (!this.record.isReady()) return;
      const dialog = this.host.closest('mat-dialog-container');
      const { activeElement, body } = this.host.ownerDocument;
      // Focus is moved only if it rests on the dialog itself or has fallen back to the body. A
      // field that the user has reached already keeps it.
      if (!dialog || (activeElement !== dialog && activeElement !== body)) return;
      // Finds the chosen star, or the first input if no star is checked.
      this.host.querySelector<HTMLElement>('.stars :checked, .stars:not(:has(:checked)) input')?.focus();
    });
  }

  /**
   * `setValue` does not make a control dirty by itself, so without `markAsDirty` the rating would
   * not count as a change by the user.
   */
  protected rate(star: number): void {
    const { rating } = this.form.controls;
    rating.setValue(star);
    rating.markAsDirty();
    this.preview.set(null);
  }

  /**
   * Copies the list and the one row that changes. For example, `change(7, { faultType: 'late' })`
   * replaces row 7 and keeps its notes, while the other rows stay the same objects.
   */
  protected change(player: Id, changes: Partial<PlayerValues>): void {
    const { attendance } = this.form.controls;
    attendance.setValue(attendance.value.map((row) => (row.id === player ? { ...row, ...changes } : row)));
    attendance.markAsDirty();
  }

  /** The lowest player's comment opens behind the fixed buttons; the focus brings it into view. */
  protected toggleNotes(player: Id, { currentTarget }: Event): void {
    const isShown = !this.unfolded().has(player);
    // Takes the player out and adds the id again only if the comment is to be shown. With 3 and 7
    // unfolded, toggling 7 leaves 3, and toggling 9 gives 3, 7 and 9. The new set is what makes
    // the signal notify its readers.
    this.unfolded.update((known) => new Set([...known].filter((id) => id !== player).concat(isShown ? player : [])));
    // Looked up now because the browser clears `currentTarget` once the event has been handled,
    // which is before the callback below runs.
    const row = (currentTarget as HTMLElement).closest('li')!;
    if (isShown) afterNextRender(() => row.querySelector('textarea')?.focus(), { injector: this.injector });
  }

  /**
   * Saving ends in one of three ways: on the page of the other training, with a message if
   * `isLeft` holds, or with the `saved` event for the host.
   */
  protected async onSubmit(): Promise<void> {
    await this.record.submit(
      (values, present) => this.store(values, present!),
      () => {
        if (this.other) {
          // A step back from the new page leads past this form. A dialog has no entry in the history.
          const replaceUrl = !this.host.closest('mat-dialog-container');
          return goOn(this.injector, `/team/${this.teamId()}/attendance/${this.other.id}/view`, { replaceUrl });
        }
        if (isLeft(this.injector)) return showSuccess(this.injector);
        return this.saved.emit();
      },
    );
  }

  protected async backButton(): Promise<void> {
    const mayLeave = await this.unsavedChanges.mayLose(({ host }) => host === this.host);
    if (mayLeave) this.left.emit();
  }

  /**
   * The three requests run side by side, and one failure fails the whole read. `other` takes
   * precedence over the input, so after a switch the new training is read.
   */
  private async read(): Promise<SheetRecord> {
    const [eventId, teamId] = [this.other?.id ?? this.eventId(), this.teamId()];
    const [event, sheet, players] = await Promise.all([
      this.apiAttendance.getActualEvent(eventId, teamId),
      this.apiAttendance.getActualAttendance(eventId, teamId),
      this.apiTeamsService.getMembers('players', teamId),
    ]);
    // A record that is ready has been loaded before, so this read belongs to a save. Only then
    // does a cancelled training refuse; the first load lets its sheet through.
    const isSaving = this.record.isReady();
    if (isSaving && sheet?.active === false) throw new Refused('module.calendar.cancelled_training');
    return { event, sheet, players };
  }

  /** A stored sheet keeps its own roster, whoever has joined or left since. */
  private valuesOf({ sheet, players }: SheetRecord): SheetValues {
    const { rating, notes, attendance } = sheet ?? newSheet(players);
    // What remains in `person` after the named fields are taken out supplies the full name. A
    // missing list gives no rows, and null notes become an empty text.
    const rows = (attendance ?? []).map(({ userId, imageId, faultType, notes, ...person }) => ({
      id: userId,
      name: fullNameOf(person),
      image: this.pictureOf(this.teamId(), userId, imageId),
      faultType,
      notes: notes ?? '',
    }));
    return { rating, notes, attendance: rows };
  }

  /** Returns the sheet as it was stored. */
  private async store(values: SheetValues, { event, sheet, players }: SheetRecord): Promise<AttendanceSheet> {
    // The event that the user has been working on, to be compared with the one just read.
    const shown = this.other ?? this.record.stored()!.event;
    if (shown && event) await confirmChanges(this.injector, [timeChange(this.injector, shown, event)]);
    // Applies only if the event has gone and left no sheet. `otherTraining` throws if it finds no
    // replacement or the user declines, so nothing is sent then. If the request below fails,
    // `other` stays set and the next attempt addresses the same training.
    if (shown && !event && !sheet) this.other = await otherTraining(this.injector, shown, this.teamId());
    // Only a new sheet drops players. If rows 3, 7 and 9 were shown and the team now has 3 and 9,
    // row 7 is not sent.
    const hasLeft = ({ id }: PlayerValues) => !sheet && !players.some((player) => player.id === id);
    const attendance = values.attendance
      .filter((row) => !hasLeft(row))
      .map(({ id, faultType, notes }) => ({ userId: id, attendance: isPresent(faultType), faultType, notes }));
    const body = { ...values, attendance };
    await this.apiAttendance.updateAttendance(!!sheet, body, this.other?.id ?? this.eventId(), this.teamId());
    // Comes after the request, so that the warning appears only once the sheet is stored.
    this.tellOf(this.form.controls.attendance.value.filter(hasLeft));
    return body;
  }

  /** The coach may have noted something about those who have left the team since the sheet was opened. */
  private tellOf(leavers: readonly PlayerValues[]): void {
    // Without leavers the joined text is empty, and no message is shown.
    const names = leavers.map(({ name }) => name).join(', ');
    const mensaje = { text: 'module.calendar.attendance.without_leavers', values: { names } };
    if (names) showOutcome(this.injector, { type: 'warning', mensaje });
  }
}

/**
 * Everyone starts as present, so the user only has to mark the exceptions. The player's own fields
 * are spread first, so that the ones set here win.
 */
const newSheet = (players: readonly TeamMemberRecord[]) => ({
  rating: -1,
  notes: null,
  attendance: players.map((player) => ({
    ...player,
    userId: player.id,
    imageId: player.playerOne?.imageId,
    faultType: 'assits' as const,
    notes: '',
  })),
});
