import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { ClubImagesRecord, ClubRecord, Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';

/** Hands what the platform has saved to the rest of the application. It never fails, since the save has succeeded. */
@Injectable({ providedIn: 'root' })
export class SavedClub {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);

  async take(club: ClubRecord): Promise<void> {
    // The user may have changed to another club during the save.
    if (club.id !== this.clubsService.getClubId()) return;
    await this.apiClubsService.updateClubData(club).catch(() => undefined);
  }

  /** The bars choose their logo by the list of images in the club's record, so that list is read again first. */
  async reloadImages(clubId: Id): Promise<ClubImagesRecord | null> {
    const clubImages = await firstValueFrom(this.apiClubsService.getImagesFromClub(clubId)).then(
      (images) => images ?? {},
      () => null,
    );
    const club = this.clubsService.getClubData();
    if (club?.id !== clubId) return null;
    if (clubImages) await this.take({ ...club, clubImages });
    this.appService.broadcast('changeImages', '');
    return clubImages;
  }
}
