/*
 * Prepares the request for a person's teams and reads a team's id from the entries it returns. The
 * services are injected when the reader is created, so create it in an injection context, such as
 * a field initializer; the returned function can then run at any later time.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, UserTeamEntry } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';

/** Returns a function that loads a person's teams of this season. */
export function teamEntriesReader(userId: Id): () => Promise<UserTeamEntry[]> {
  const apiSeasonsService = inject(ApiSeasonsService);
  const apiTeamsService = inject(ApiTeamsService);
  const clubId = inject(ClubsService).getClubId();
  // Object.values gives an array whether the response is an array or an object with keys.
  return () =>
    apiSeasonsService.inOwnSeasons(({ id }) =>
      apiTeamsService.getAllTeamsFromUser(id, userId, false, clubId).pipe(map((teams) => Object.values(teams))),
    );
}

/** Some responses name the id `teamId`. */
export const teamIdOf = ({ team }: { team: { id?: Id; teamId?: Id } }): Id => team.id ?? team.teamId ?? '-1';
