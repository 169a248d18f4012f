import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiGameService } from '@communications/api-game.service';
import { playedOn } from '@core/days/dates';
import { scoresOf, stateOf } from '@core/game-state';
import type { GameRecord, Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { addressOfGame } from './game-header';

/** Loads what a post tells about a game. A first visit needs none of it, so it lies in a chunk of its own. */
@Injectable({ providedIn: 'root' })
export class GameDetailsService {
  private readonly apiGameService = inject(ApiGameService);
  private readonly dateService = inject(DateService);
  private readonly teamService = inject(TeamService);

  /** Returns a function, because the texts depend on the language in use. */
  async load(id: Id) {
    const game = await firstValueFrom(this.apiGameService.getGameObservable(id));
    return () => this.describe(game);
  }

  private describe(game: GameRecord) {
    const { day, isTimed } = playedOn(game.date);
    return {
      address: addressOfGame(game),
      competition: game.competition?.name,
      day: this.dateService.getLocalDate(day, 'string', 'dddd, LL'),
      time: isTimed ? this.dateService.getLocalDate(game.date, 'string', 'LT') : null,
      state: stateOf(game),
      score: scoresOf(game),
      hasVenue: !!game.stadiumId,
      local: this.describeTeam(game.localTeam),
      visitor: this.describeTeam(game.visitorTeam),
    };
  }

  private describeTeam(team: GameRecord['localTeam']) {
    return { name: this.teamService.getTeamGameName(team, true), shieldUrl: team.shieldUrl };
  }
}
