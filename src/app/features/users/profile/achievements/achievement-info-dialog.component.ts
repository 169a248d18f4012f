/*
 * Shows one achievement of one user in a dialog: image, description, points, date reached and a
 * progress bar. The two ids come in as dialog data, and a single load fetches the achievement and
 * adds the values the template needs. Until that value is there the heading is empty and the load
 * state takes the place of the body.
 */
import { Component, inject, resource } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { ImagesService } from '@core/services/images.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { percentReached } from './achievement-rules';

@Component({
  selector: 'app-achievement-info-dialog',
  imports: [DialogFrameComponent, ForCountPipe, LoadStateComponent, MatProgressBar, TranslatePipe],
  template: `
    <app-dialog-frame [heading]="detail.hasValue() ? detail.value().name : ''">
      @if (detail.hasValue()) {
        @let shown = detail.value();
        <img alt="" width="128" height="128" [src]="shown.imageUrl" />
        <p>{{ shown.description }}</p>
        <p>
          {{ shown.total }} {{ 'module.user.points' | forCount: shown.total | translate }} -
          {{
            (shown.goalDate ? 'module.user.achieved_on' : 'module.user.not_achieved')
              | translate: { date: shown.goalDate }
          }}
        </p>
        <mat-progress-bar mode="determinate" [value]="shown.percent" [attr.aria-label]="shown.name" />
        <p>{{ 'module.user.percent_completed' | translate: { number: shown.percent } }}</p>
      } @else {
        <app-load-state size="small" [of]="detail" />
      }
    </app-dialog-frame>
  `,
  styles: `
    img {
      display: block;
      margin-inline: auto;
    }
    p {
      margin-block: var(--space-3);
      text-align: center;
    }
  `,
})
export class AchievementInfoDialogComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly dateService = inject(DateService);
  private readonly imagesService = inject(ImagesService);
  private readonly data = inject<{ userId: Id; achievementId: Id }>(MAT_DIALOG_DATA);

  /**
   * Without params the loader runs once, for the ids the dialog was opened with. The percentage is
   * capped: with a total of 50, a progress of 20 gives 40, and a progress of 80 counts as 50 and
   * gives 100.
   */
  protected readonly detail = resource({
    loader: async () => {
      // The answer is a list, of which the first item is used. If it is empty, found is undefined,
      // the next line throws, and the resource ends in its error state.
      const [found] = await firstValueFrom(
        this.apiUsersService.getUserAchievement(this.clubId, this.data.achievementId, this.data.userId),
      );
      // Missing both when the user has no record for this achievement and when the goal is not
      // reached yet; goalDate is then null, which makes the template choose the not-achieved text.
      const complete = found.userAchievement?.complete;
      return {
        ...found,
        percent: percentReached(found),
        goalDate: complete ? this.dateService.getLocalDate(complete, 'string', 'L') : null,
        imageUrl: this.imagesService.getAchievementImageUrl(found.code),
      };
    },
  });
}
