/*
 * Picks the image for a table cell from the `image` object in its row, by the kind that `item`
 * names. The kind decides whether an icon replaces the image, whether it is cropped to a circle,
 * and which `ImagesService` method builds its address. Two kinds need no service: 'team-shield'
 * brings its own URL and 'privateUser' uses a fixed asset.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { Id } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** The record whose image a row shows. */
export interface ItemImage {
  item:
    | 'user'
    | 'userClub'
    | 'privateUser'
    | 'player'
    | 'teamUser'
    | 'coach'
    | 'club'
    | 'team'
    | 'team-shield'
    | 'organization'
    | 'banner'
    | 'inscription';
  id?: Id;
  imageId?: Id | null;
  clubId?: Id;
  teamId?: Id;
  shieldUrl?: string | null;
}

/**
 * Kinds drawn as a circle; one that is not listed keeps the slightly rounded square.
 */
const people = ['user', 'userClub', 'privateUser', 'player', 'teamUser', 'coach'];

/** A table cell with the image of the record that the row's `image` names. */
@Component({
  selector: 'app-custom-render-image-item',
  imports: [LazyLoadImageDirective],
  template: `
    @if (image()?.item === 'inscription') {
      <i class="far fa-file-lines" aria-hidden="true"></i>
    } @else {
      <img appLazyLoadImage alt="" [class.round]="isPerson()" [src]="address()" />
    }
  `,
  styles: `
    :host {
      display: inline-grid;
      place-items: center;
      width: 36px;
      height: 36px;
    }

    img {
      width: 100%;
      height: 100%;
      border-radius: var(--radius-s);
      object-fit: contain;
    }

    .round {
      border-radius: 50%;
      object-fit: cover;
    }

    i {
      color: var(--ink-soft);
      font-size: var(--text-xl);
    }
  `,
})
export class CustomRenderImageItemComponent {
  private readonly images = inject(ImagesService);

  readonly value = input<unknown>();
  readonly rowData = input.required<{ image?: ItemImage | null }>();

  protected readonly image = computed(() => this.rowData().image);
  protected readonly isPerson = computed(() => people.includes(this.image()?.item ?? ''));

  protected readonly address = computed(() => {
    // A row without an image ends in the default case, with null. A missing `id` or `teamId`
    // becomes an empty string, whereas `clubId` and `imageId` stay undefined.
    const { item, id = '', imageId, clubId, teamId = '', shieldUrl } = this.image() ?? {};
    switch (item) {
      case 'user':
        return this.images.getUserLogoThumbnailUrl(id);
      case 'userClub':
        return this.images.getUserClubLogoThumbnailUrl(id);
      case 'club':
        return this.images.getClubLogoThumbnailUrl(id);
      case 'team':
        // Without an image id no address is built, and the empty id itself is the result. The
        // image id goes first here, the team's second.
        return imageId && this.images.getTeamUrlImageThumbnail(imageId, id);
      case 'team-shield':
        return shieldUrl;
      case 'organization':
        return this.images.getOrganizationLogoThumbnailUrl(id);
      case 'banner':
        return this.images.getBannerUrlImageThumbnail(id);
      case 'player':
      case 'teamUser':
      case 'coach':
        // Here the image id goes last: club 2, team 4, id 7 and image 9 are passed in that order.
        return imageId && this.images.getUserPlayerLogoMedium(clubId, teamId, id, imageId);
      case 'privateUser':
        return 'assets/img/default-user.jpg';
      default:
        return null;
    }
  });
}
