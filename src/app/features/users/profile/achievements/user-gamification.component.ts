/*
 * Shows a person's points and rank beside two lists of achievement tiles, unlocked and pending.
 * Points and achievements load separately, but the page waits only for the achievements; the rank
 * and points stay blank until their own request answers. Each list reveals its tiles in steps, and
 * a click on a tile or on the ranking button opens a dialog whose code is imported on demand.
 */
import { Component, computed, inject, Injector, resource, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { loaded } from '@core/loaded';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import type { RankingDialogData } from '@layout/widgets/ranking-dialog/ranking-dialog.component';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { injectPerson } from '../../person/person';
import { splitAchievements } from './achievement-rules';

/**
 * The import inside the function keeps the dialog out of this component's own bundle; a static
 * import of the class would pull it back in.
 */
const openAchievement = dialogOpener<{ userId: Id; achievementId: Id }>(
  async () => (await import('./achievement-info-dialog.component')).AchievementInfoDialogComponent,
  { size: 'modal-lg' },
);
const openRanking = dialogOpener<RankingDialogData>(
  async () => (await import('@layout/widgets/ranking-dialog/ranking-dialog.component')).RankingDialogComponent,
  { size: 'modal-md' },
);

/** A person's points and rank, and their achievements, unlocked and pending. */
@Component({
  selector: 'app-user-gamification',
  imports: [LabelPipe, LoadStateComponent, MatButton, TranslatePipe],
  template: `
    @if (achievements.hasValue()) {
      <section class="card">
        <h2>{{ 'module.user.gamification' | translate }}</h2>
        <p>
          {{ 'module.user.rank_position' | translate | label }} <b>{{ rankUser()?.position }}</b>
        </p>
        <p>
          {{ 'global.common.points' | translate | label }} <b>{{ rankUser()?.points }}</b>
        </p>
        <button matButton="outlined" type="button" (click)="showRanking()">
          {{ 'module.user.see_ranking' | translate }}
        </button>
      </section>
      @for (list of lists; track list.kind) {
        @let all = achievements.value()[list.kind];
        <section class="card" [id]="list.kind">
          <h2>{{ list.heading | translate }}</h2>
          <div class="tiles">
            @for (tile of all.slice(0, list.shown()); track tile.id) {
              <button type="button" (click)="showDetail(tile.id)">
                <img
                  alt=""
                  width="72"
                  height="72"
                  loading="lazy"
                  [src]="imagesService.getAchievementImageUrl(tile.code)"
                />{{ tile.name }}
              </button>
            }
          </div>
          @if (!all.length && list.kind === 'unlocked') {
            <p class="soft">{{ 'module.user.no_trophies_yet' | translate }}</p>
          }
          @if (all.length > list.shown()) {
            <button matButton type="button" (click)="list.shown.set(list.shown() + list.step)">
              {{ 'module.publications.see_more' | translate }}
            </button>
          }
        </section>
      }
    } @else {
      <app-load-state [of]="achievements" />
    }
  `,
  styleUrl: '../../person/person.scss',
  styles: `
    .tiles {
      display: grid;
      align-items: start;
      gap: var(--space-3);
      grid-template-columns: repeat(auto-fill, minmax(min(100%, max(6.5rem, 14%)), 1fr));
      button {
        display: grid;
        justify-items: center;
        gap: var(--space-1);
      }
    }
    #pending img {
      filter: grayscale(1);
      opacity: 0.55;
    }
  `,
})
export default class UserGamificationComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubId = inject(ClubsService).getClubId();
  /**
   * Passed to the dialog openers, since a click handler runs outside an injection context and
   * inject() would throw there.
   */
  private readonly injector = inject(Injector);
  /**
   * Read once at construction, so the requests, their ids and both dialogs refer to the same
   * person for as long as the component lives.
   */
  private readonly userId = injectPerson().user.id;
  protected readonly imagesService = inject(ImagesService);

  // With an id, the server's value is there at hydration, so the rendered tiles stay and a click on them is replayed.
  private readonly points = rxResource({
    id: `points-${this.clubId}-${this.userId}`,
    stream: () => this.apiUsersService.getUsersPoints(this.clubId, -1, this.userId),
  });
  /**
   * Undefined while there are no points, and falsy when the answer has no pointsInfo; the
   * template's optional chaining then leaves both figures blank. The position comes from ranking,
   * which lies beside pointsInfo and not in it.
   */
  protected readonly rankUser = computed(() => {
    const found = loaded(this.points);
    return found?.pointsInfo && { points: found.pointsInfo.points, position: found.ranking };
  });
  /**
   * The id holds both club and user, so that a value handed over from the server cannot be taken
   * for another person's.
   */
  protected readonly achievements = resource({
    id: `achievements-${this.clubId}-${this.userId}`,
    // The split happens in the loader, so the sorting is done once for each load and the template
    // only looks up a list by its kind.
    loader: async () =>
      splitAchievements(await firstValueFrom(this.apiUsersService.getUserAchievements(this.clubId, this.userId))),
  });
  /**
   * Each kind is a key of what splitAchievements returns and also the id of its section, on which
   * the grey style of the pending tiles depends. With 14 unlocked, 6 are shown, then 12, then 18;
   * as 14 is not more than 18, the button to see more disappears. The const assertion keeps the
   * kinds literal, so that they can index the result.
   */
  protected readonly lists = [
    { kind: 'unlocked', heading: 'module.user.last_achievements', step: 6, shown: signal(6) },
    { kind: 'pending', heading: 'module.user.next_achievements', step: 12, shown: signal(12) },
  ] as const;

  /**
   * The opener's promise is dropped on purpose with void, as nothing here depends on how the
   * dialog ends.
   */
  protected showRanking(): void {
    void openRanking(this.injector, { maxUsers: 5, userId: this.userId });
  }

  protected showDetail(achievementId: Id): void {
    void openAchievement(this.injector, { userId: this.userId, achievementId });
  }
}
