import { inject } from '@angular/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, TeamListEntry, TeamMemberRecord, TeamRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { SportPositions } from '../sports-data/sport-positions.service';

export interface PlayerTeamItem {
  teamInformation: TeamRecord;
  userAsPlayer: TeamMemberRecord;
  /** The catalogue key of the position, or "". */
  position: string;
  seasonTitle: string;
}

/** Returns the results of those that succeed: one team that fails does not hide the others. */
export const fulfilled = async <T>(requests: Promise<T>[]): Promise<T[]> =>
  (await Promise.allSettled(requests)).flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []));

/** Returns a function that loads a person's player data in each team of this season. It needs `SportPositions`. */
export function playerTeamsReader(userId: Id): () => Promise<PlayerTeamItem[]> {
  const apiSeasonsService = inject(ApiSeasonsService);
  const apiTeamsService = inject(ApiTeamsService);
  const apiUsersService = inject(ApiUsersService);
  const sportPositions = inject(SportPositions);
  const clubId = inject(ClubsService).getClubId();

  async function itemOf(
    { team: teamInformation, sectionId }: TeamListEntry,
    seasonTitle: string,
  ): Promise<PlayerTeamItem> {
    const [userAsPlayer] = await firstValueFrom(
      apiUsersService.getInfoUserAsPlayer(clubId, teamInformation.id, userId),
    );
    return {
      teamInformation,
      userAsPlayer,
      seasonTitle,
      position: await sportPositions.titleOf(sectionId, userAsPlayer.playerOne?.position),
    };
  }

  return async () =>
    fulfilled(
      await apiSeasonsService.inOwnSeasons(({ id, title }) =>
        apiTeamsService
          .getAllTeamsFromPlayer(clubId, id, userId)
          .pipe(map((entries) => entries.map((entry) => itemOf(entry, title)))),
      ),
    );
}
