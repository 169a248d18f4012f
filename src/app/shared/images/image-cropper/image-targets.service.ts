import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiBannersService } from '@communications/api-banners.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { BannersService } from '@core/services/banners.service';
import { ImagesService } from '@core/services/images.service';

/** "userClub" is a user's image in the current club. */
export type ImageTargetType = 'club' | 'user' | 'userClub' | 'organization' | 'banner' | 'player' | 'coach';

/** The record that an image belongs to. */
export interface ImageTarget {
  type: ImageTargetType;
  /** For players and coaches this is the user id. */
  id: Id;
  /** Set only for a member's team-specific image. */
  clubId?: Id;
  teamId?: Id;
  imageId?: Id;
  /** This flag, not `type`, decides whether a member's image is stored as a player's or a coach's. */
  isPlayer?: boolean;
}

/** Knows where each replaceable image is loaded from and saved to. */
@Injectable({ providedIn: 'root' })
export class ImageTargets {
  private readonly apiBannersService = inject(ApiBannersService);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly organizationsService = inject(ApiOrganizationsService);
  private readonly bannersService = inject(BannersService);
  private readonly imagesService = inject(ImagesService);

  addressOf({ type, id, clubId, teamId = '-1', imageId = '-1' }: ImageTarget): string {
    switch (type) {
      case 'club':
        return this.imagesService.getClubLogoLargeUrl(id);
      case 'user':
        return this.imagesService.getUserLogoLargeUrl(id);
      case 'userClub':
        return this.imagesService.getUserClubLogoLargeUrl(id);
      case 'organization':
        return this.imagesService.getOrganizationLogoLargeUrl(id);
      case 'banner':
        return this.imagesService.getBannerUrlImageMedium(id);
      case 'player':
        return this.imagesService.getUserPlayerLogoMedium(clubId, teamId, id, imageId);
      case 'coach':
        return this.imagesService.getUserCoachLogoMedium(clubId, teamId, id, imageId);
    }
  }

  /** Uploads an image given as a data URL, and notifies the screens that show the old one. */
  async upload(target: ImageTarget, image: string): Promise<void> {
    const { type, id } = target;
    const data = image.slice(image.indexOf(',') + 1);
    switch (type) {
      case 'club':
        await firstValueFrom(this.apiClubsService.uploadLogo(id, data));
        this.imagesService.reloadClubImages();
        return this.bannersService.broadcast('newImage', { image, type });
      case 'user':
        await firstValueFrom(this.apiUsersService.uploadLogo(id, data));
        this.imagesService.renewUserLogos(id);
        return this.bannersService.broadcast('newImage', { image, type, userId: id });
      case 'userClub':
        await firstValueFrom(this.apiUsersService.uploadUserClubLogo(id, data));
        this.imagesService.renewUserLogos(id);
        return this.bannersService.broadcast('newImage', { image, type, userId: id });
      case 'organization':
        await firstValueFrom(this.organizationsService.uploadLogo(id, data));
        return this.imagesService.renewOrganizationLogos(id);
      case 'banner':
        await firstValueFrom(this.apiBannersService.uploadClubBannerImage(id, data));
        return;
      case 'player':
      case 'coach':
        return this.uploadMember(target, data);
    }
  }

  private async uploadMember({ id, clubId = '-1', teamId = '-1', isPlayer }: ImageTarget, data: string): Promise<void> {
    const answer = await firstValueFrom(
      isPlayer
        ? this.apiUsersService.uploadUserPlayerLogo(clubId, teamId, id, data)
        : this.apiUsersService.uploadUserCoachLogo(clubId, teamId, id, data),
    );
    this.bannersService.broadcast('newImageTeamUser', { imageId: answer.id, userId: id });
  }
}
