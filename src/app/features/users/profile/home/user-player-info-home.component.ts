/*
 * Draws one team of a player as a photo with name, season, position, height and shirt number, and
 * a link to the team. Everything derives from the single teamInfo input, so a new item updates the
 * whole block. Missing facts are left out: a height of 0 counts as missing, whereas the number is
 * compared with an empty string so that a shirt number 0 is still shown.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { injectDecimalMark, measureText } from '@shared/forms/typed-amount/amount-text';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import type { PlayerTeamItem } from '../player-teams';

/** A player in one of their teams. */
@Component({
  selector: 'app-user-player-info-home',
  imports: [AppLinkDirective, LabelPipe, LazyLoadImageDirective, TranslatePipe],
  template: `
    @let member = teamInfo().userAsPlayer;
    @let team = '/team/' + teamInfo().teamInformation.id;
    <div class="line">
      <img appLazyLoadImage type="player" alt="" width="96" height="96" [src]="image()" />
      <div class="grow">
        <h3>
          {{ member.playerOne?.sportsName || teamInfo().teamInformation.editableName }}
          <span class="soft">{{ teamInfo().seasonTitle }}</span>
        </h3>
        <div class="facts">
          @if (teamInfo().position; as position) {
            <p>{{ 'module.user.profile_position' | translate | label }} {{ position | translate }}</p>
          }
          @if (member.userDataSeason?.height; as height) {
            <p>{{ 'global.common.height' | translate | label }} {{ measure(height) }}</p>
          }
          @let number = member.playerOne?.number ?? '';
          @if (number !== '') {
            <p>{{ 'global.common.dorsal' | translate | label }} {{ number }}</p>
          }
        </div>
      </div>
    </div>
    <a [appLink]="team">{{ 'global.common.calendar' | translate }}</a>
  `,
  styleUrl: '../../person/person.scss',
  styles: `
    :host {
      gap: var(--space-3);
      justify-items: start;
    }

    img {
      border-radius: var(--radius-s);
      object-fit: cover;
    }

    .facts {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--space-4);
    }
  `,
})
export class UserPlayerInfoHomeComponent {
  private readonly imagesService = inject(ImagesService);
  /**
   * Fetched in a field initialiser, where injection is possible; measure runs later, during
   * rendering, and can only use the stored value.
   */
  private readonly decimalMark = injectDecimalMark();

  readonly teamInfo = input.required<PlayerTeamItem>();

  protected readonly measure = (height: number) => measureText(height, 'cm', this.decimalMark);
  /**
   * Worked out again only when teamInfo changes, so the image address stays the same between
   * renderings.
   */
  protected readonly image = computed(() => {
    const {
      teamInformation: { clubId, id },
      userAsPlayer,
    } = this.teamInfo();
    // The picture is looked up by club, team and player together. Without a playerOne record or an
    // image id, '-1' is passed, so the service still receives a value in that place; an empty
    // string would go through unchanged.
    return this.imagesService.getUserPlayerLogoMedium(
      clubId,
      id,
      userAsPlayer.id,
      userAsPlayer.playerOne?.imageId ?? '-1',
    );
  });
}
