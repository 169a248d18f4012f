/*
 * Turns a record and the kind of its image into the address of a small thumbnail. Both inputs feed
 * `address`, while the kind also decides the round shape and goes to the lazy loading directive,
 * with 'team' passed on as 'club'. Where the ids needed for an address are missing, the result is
 * either the club logo or null, depending on the kind.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { ImageKind } from '@globals/globals.variable';
import type { Id } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** The record that the image belongs to. */
export interface Pictured {
  /** The id of the user, club, organizer, team or banner. */
  id?: Id | null;
  /**
   * Read for 'teamUser' alone, like `teamId`.
   */
  clubId?: Id | null;
  teamId?: Id | null;
  /**
   * Read for 'team' and 'teamUser', whose images have ids of their own.
   */
  imageId?: Id | null;
  shieldUrl?: string | null;
}

/** A thumbnail, or the default image of its kind. */
@Component({
  selector: 'app-image-row',
  imports: [LazyLoadImageDirective],
  template: `<img appLazyLoadImage class="img-fluid user-image-table" alt="" [src]="address()" [type]="kind()" />`,
  styles: `
    :host {
      display: inline-flex;
    }

    img {
      width: 32px;
      max-width: none;
      height: 32px;
      border-radius: var(--radius-s);
      object-fit: contain;
    }

    :host(.round) img {
      border-radius: 50%;
      object-fit: cover;
    }
  `,
  host: { '[class.round]': '["user", "userClub", "teamUser", "privateUser"].includes(imageType() ?? "")' },
})
export class ImageRowComponent {
  private readonly images = inject(ImagesService);

  readonly imageType = input<ImageKind | 'privateUser'>();
  readonly value = input<Pictured | null>();

  /** A team's default image shows the emblem of this club, and the team may be a rival's. */
  protected readonly kind = computed(() => (this.imageType() === 'team' ? 'club' : this.imageType()));
  protected readonly address = computed(() => this.addressOf(this.value(), this.imageType()));

  private addressOf(pictured: Pictured | null | undefined, type?: string): string | null {
    // No record at all gives the club logo without an id, whatever the type.
    if (!pictured) return this.images.getClubLogoThumbnailUrl();
    const { id, clubId, teamId, imageId, shieldUrl } = pictured;
    switch (type) {
      case 'user':
        // A user without an id gets that same club logo, whereas a 'userClub' without one gets
        // null.
        return id ? this.images.getUserLogoThumbnailUrl(id) : this.images.getClubLogoThumbnailUrl();
      case 'userClub':
        return id ? this.images.getUserClubLogoThumbnailUrl(id) : null;
      case 'club':
        return this.images.getClubLogoThumbnailUrl(id ?? undefined);
      case 'team':
        // A shield URL wins over the team's image, which needs both ids: an `imageId` of 9 without
        // an `id` gives null.
        return shieldUrl || (imageId && id ? this.images.getTeamUrlImageThumbnail(imageId, id) : null);
      case 'organization':
        return this.images.getOrganizationLogoThumbnailUrl(id!);
      case 'banner':
        return this.images.getBannerUrlImageThumbnail(id!);
      case 'teamUser':
        return imageId ? this.images.getUserPlayerLogoMedium(clubId ?? undefined, teamId!, id!, imageId) : null;
      case 'privateUser':
        return 'assets/img/default-user.jpg';
      default:
        return null;
    }
  }
}
