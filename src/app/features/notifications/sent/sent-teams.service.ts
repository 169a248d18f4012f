/*
 * Joins the club's sections and teams and uses them to turn team ids into names grouped by season
 * and section.
 */
import { inject, Injectable } from '@angular/core';
import { forkJoin, map, shareReplay } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { teamsBySeason } from './sent-row';
import type { TeamsOfSeason } from './sent-row';

/** Names the teams that a notification went to. The club's teams are loaded when the first such notification is unfolded. */
@Injectable()
export class SentTeams {
  private readonly teamService = inject(TeamService);
  /**
   * forkJoin emits once both lists are complete, and shareReplay hands that result to later
   * subscribers. An error is not replayed: the next subscriber starts the join again.
   */
  private readonly lists = forkJoin({
    sections: inject(ApiSectionsService).getAllSections(),
    teams: inject(ApiTeamsService).getClubTeams(),
  }).pipe(shareReplay(1));

  bySeason(ids: readonly Id[]): Observable<TeamsOfSeason[]> {
    // A team without a game name is listed with an empty text.
    const nameOf = (team: object) => this.teamService.getTeamGameName(team, true) ?? '';
    return this.lists.pipe(map((lists) => teamsBySeason(ids, { ...lists, nameOf })));
  }
}
