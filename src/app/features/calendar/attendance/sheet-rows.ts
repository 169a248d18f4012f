import { inject } from '@angular/core';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';

export const maxStars = [1, 2, 3, 4, 5];

/** Returns a function that gives a player's picture in the team of the selected training. */
export function playerPictures(): (row: { userId: Id; imageId?: Id | null }) => string {
  const [apiAttendance, clubs, images] = [inject(ApiAttendanceService), inject(ClubsService), inject(ImagesService)];
  return ({ userId, imageId }) =>
    imageId ? images.getUserPlayerLogoMedium(clubs.getClubId(), apiAttendance.getActualTeamId(), userId, imageId) : '';
}
