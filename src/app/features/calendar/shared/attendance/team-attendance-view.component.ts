/*
 * Shows a training's attendance sheet without any means of changing it. `attendance` holds the
 * sheet that the host passes in, or else the one requested by the two ids, and the template
 * chooses its branch from that value: still loading or failed, cancelled, taken, or not taken. A
 * cancelled training shows only a notice and its notes. A rating of -1 is drawn as 0 stars and
 * announced as "0 / 5".
 */
import { Component, inject, input, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { fullNameOf } from '@core/people';
import type { Id, TrainingAttendanceRecord } from '@core/records';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { FaultIconComponent } from './fault-icon.component';
import { faultOf } from './faults';
import { maxStars, playerPictures } from '../../attendance/sheet-rows';

/** The sheet of a training, read-only. */
@Component({
  selector: 'app-team-attendance-view',
  imports: [FaultIconComponent, LabelPipe, LazyLoadImageDirective, LoadStateComponent, TranslatePipe],
  template: `
    @if (!attendance.hasValue()) {
      <app-load-state size="small" [of]="attendance" />
    } @else if (attendance.value()?.active === false) {
      <p>
        <strong>{{ 'module.calendar.cancelled_training' | translate }}</strong>
      </p>
      <p>{{ attendance.value()?.notes }}</p>
    } @else if (attendance.value(); as sheet) {
      @let stars = sheet.rating > 0 ? sheet.rating : 0;
      <div
        class="stars"
        role="img"
        [attr.aria-label]="'module.calendar.attendance.rating' | translate | label: stars + ' / 5'"
      >
        @for (star of maxStars; track star) {
          <i [class]="stars >= star ? 'fas fa-star' : 'far fa-star'"></i>
        }
      </div>
      @if (sheet.notes) {
        <p>{{ sheet.notes }}</p>
      }
      <ul class="plain">
        @for (row of sheet.attendance; track row.userId) {
          <li>
            <img appLazyLoadImage type="player" alt="" [src]="pictureOf(teamId(), row.userId, row.imageId)" />
            <div class="who">
              {{ fullNameOf(row) }}
              @if (faultOf(row.faultType); as fault) {
                <small>{{ fault.text | translate }}</small>
              }
              @if (row.notes) {
                <p>{{ row.notes }}</p>
              }
            </div>
            <app-fault-icon aria-hidden="true" [type]="row.faultType" />
          </li>
        }
      </ul>
    } @else {
      <p>{{ 'module.calendar.attendance.not_taken' | translate }}</p>
    }
  `,
  styleUrl: '../../attendance/sheet.scss',
})
export default class TeamAttendanceViewComponent {
  private readonly apiAttendance = inject(ApiAttendanceService);

  /**
   * Used only for the request, so it has no effect if `sheet` is given. `teamId` is also needed
   * for the players' pictures.
   */
  readonly eventId = input.required<string>();
  readonly teamId = input.required<Id>();
  /** Saves a request where the host has just read it. */
  readonly sheet = input<TrainingAttendanceRecord>();

  /**
   * A template reaches only the members of its class, so the imported helpers are repeated as
   * fields.
   */
  protected readonly faultOf = faultOf;
  protected readonly fullNameOf = fullNameOf;
  protected readonly maxStars = maxStars;
  protected readonly pictureOf = playerPictures();
  /**
   * There are no `params`, and signals read inside a loader are not tracked, so a later change of
   * the inputs starts no new load.
   */
  protected readonly attendance = resource({
    // The final null matters: `hasValue()` is false for undefined, which would leave the loading
    // state on screen, whereas null counts as a value and leads to the "not taken" text.
    loader: async () =>
      this.sheet() ?? (await this.apiAttendance.getActualAttendance(this.eventId(), this.teamId())) ?? null,
  });
}
