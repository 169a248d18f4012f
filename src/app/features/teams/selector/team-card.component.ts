/*
 * Links a team's picture and name to its page. The photo URL follows the team input, and for an
 * organization a missing URL or a failed download brings in the club's shield.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import type { TeamRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** The link to a team's page. An organization's card shows the shield of the team's club where a photo is missing. */
@Component({
  selector: 'app-team-card',
  imports: [AppLinkDirective, LazyLoadImageDirective],
  template: `
    <a [appLink]="['team', team().id]">
      <div class="picture">
        <img
          appLazyLoadImage
          alt=""
          [type]="isOrganization ? 'teamBackground' : 'team'"
          [src]="photo()"
          (error)="errorOnImage.set(true)"
        />
        @if (isOrganization && (errorOnImage() || !photo())) {
          <img appLazyLoadImage class="shield" alt="" type="club" [src]="shield()" />
        }
      </div>
      <strong>{{ team().editableName || team().name }}</strong>
      @if (category()) {
        <small>{{ category() }}</small>
      }
    </a>
  `,
  styleUrl: './team-card.component.scss',
})
export class TeamCardComponent {
  private readonly imagesService = inject(ImagesService);

  readonly team = input.required<TeamRecord>();
  readonly category = input('');

  /**
   * Asked once at creation, so a card keeps its mode for as long as it exists.
   */
  protected readonly isOrganization = inject(ClubsService).isClubOrganization();
  protected readonly errorOnImage = signal(false);
  /**
   * A team without an imageId yields that empty value instead of a URL. The template then shows
   * the shield straight away, without waiting for an image error.
   */
  protected readonly photo = computed(() => {
    const { id, imageId } = this.team();
    return imageId && this.imagesService.getTeamUrlImageThumbnail(imageId, id);
  });
  /**
   * Computed lazily: the template reads it only inside the shield's block, so a card with a
   * working photo never builds this URL.
   */
  protected readonly shield = computed(() => this.imagesService.getClubLogoThumbnailUrl(this.team().clubId));
}
