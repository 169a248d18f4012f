/*
 * Offers the numbers 1 to 5 as a list and a picture lookup that gives an empty string without an
 * image id.
 */
import { inject } from '@angular/core';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';

export const maxStars = [1, 2, 3, 4, 5];

/** Returns a function that gives a player's picture in a team. */
export function playerPictures(): (teamId: Id, userId: Id, imageId?: Id | null) => string {
  // Needs an injection context, unlike the function returned below.
  const [clubs, images] = [inject(ClubsService), inject(ImagesService)];
  return (teamId, userId, imageId) =>
    imageId ? images.getUserPlayerLogoMedium(clubs.getClubId(), teamId, userId, imageId) : '';
}
