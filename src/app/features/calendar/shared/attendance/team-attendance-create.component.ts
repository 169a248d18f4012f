import { Component, ElementRef, inject, resource, signal } from '@angular/core';
import { FormControl } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import type { AttendanceSheet } from '@communications/api-attendance.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { fullNameOf } from '@core/people';
import type { Fault } from '@core/records';
import { AppService } from '@core/services/app.service';
import { TeamService } from '@core/services/team.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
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
  private readonly appService = inject(AppService);
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly teamService = inject(TeamService);
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly pictureOf = playerPictures();

  protected readonly faults = faults;
  protected readonly faultOf = faultOf;
  protected readonly maxStars = maxStars;

  /** -1 stands for "not rated". */
  protected readonly rating = signal(-1);
  protected readonly preview = signal<number | null>(null);
  protected readonly notes = new FormControl<string | null>(null);
  protected readonly sheet = resource({ loader: () => this.load() });
  protected readonly sending = submission();

  protected starClick(star: number): void {
    this.rating.set(star);
    this.preview.set(null);
  }

  protected async onSubmit(): Promise<void> {
    const { editing, rows } = this.sheet.value()!;
    const body: AttendanceSheet = {
      rating: this.rating(),
      notes: this.notes.value,
      attendance: rows.map(({ userId, faultType, notes }) => ({
        userId,
        attendance: isPresent(faultType()),
        faultType: faultType(),
        notes: notes.value,
      })),
    };
    if (await this.sending.run(() => this.apiAttendance.updateAttendance(editing, body))) {
      this.teamService.broadcast('loadAttendance', body);
      // A coach's task was to fill in this sheet.
      this.appService.broadcast('reload-notification-number');
    }
  }

  protected async backButton(): Promise<void> {
    const mayLeave = await this.unsavedChanges.mayLose(({ host }) => host === this.host);
    if (mayLeave) this.teamService.broadcast('back', {});
  }

  /** A stored sheet keeps its own roster, whoever has joined or left since. */
  private async load() {
    const stored = await this.apiAttendance.getActualAttendance();
    const players = stored ? (stored.attendance ?? []) : await this.getPlayersInfo();
    this.rating.set(stored?.rating ?? -1);
    this.notes.setValue(stored?.notes ?? null);
    const rows = players.map((player) => ({
      userId: player.userId,
      name: fullNameOf(player),
      image: this.pictureOf(player),
      faultType: signal<Fault>(player.faultType),
      notes: new FormControl(player.notes ?? '', { nonNullable: true }),
      showsNotes: signal(!!player.notes),
    }));
    return { editing: !!stored, rows };
  }

  private async getPlayersInfo() {
    const players = await this.apiTeamsService.getMembers('players', this.apiAttendance.getActualTeamId());
    return players.map((player) => ({
      ...player,
      userId: player.id,
      imageId: player.playerOne?.imageId,
      faultType: 'assits' as const,
      notes: '',
    }));
  }
}
