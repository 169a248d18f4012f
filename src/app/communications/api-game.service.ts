/*
 * Requests games and a club's statistics. The list methods build a filter that leaves out empty
 * arguments, and ask for teams and other related records to be expanded in the same answer. A
 * single game comes from one shared address, as an observable or as a promise. setGame awaits the
 * promise and puts the result into GameService, unless the club changed while the request was
 * under way.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type {
  ClubSeasonStats,
  ClubUserStats,
  CompetitionDashboardStats,
  GameBody,
  GameRecord,
  Id,
  Instant,
  Json,
} from '@core/records';
import { GameService } from '@core/services/game.service';
import { ApiClient, at, omitIfUnset, sendNow, query } from './rest';

/** The games of a period. On a first load the platform may return a different period from the one requested. */
export interface GamesAnswer {
  games: GameRecord[];
  from: Instant;
  to: Instant;
}

/**
 * A dotted name expands a record inside another one: 'localTeam.club' is the club of the home
 * team. getGroupGames asks for the teams without their clubs.
 */
const bothTeams = ['localTeam', 'localTeam.club', 'visitorTeam', 'visitorTeam.club'];

/** Games and club statistics. */
@Injectable({ providedIn: 'root' })
export class ApiGameService extends ApiClient {
  private readonly gameService = inject(GameService);

  getGames(
    clubId?: Id | null,
    team?: Id | null,
    from?: Instant | null,
    to?: Instant | null,
    teams?: Id[] | null,
  ): Observable<GamesAnswer> {
    // The single values are dropped when null or empty, but `teams` is dropped only when null or
    // undefined, so an empty list is still handed to `query`.
    const filter = query({
      clubId: clubId || undefined,
      teamId: team || undefined,
      teams: teams ?? undefined,
      from: from || undefined,
      to: to || undefined,
      expand: [...bothTeams, 'organization', 'group'],
    });
    return this.rest.get(at`/games${filter}`);
  }

  getGroupGames(group: Id): Observable<Pick<GamesAnswer, 'games'>> {
    return this.rest.get(at`/games${query({ groupId: group, expand: ['localTeam', 'visitorTeam', 'organization'] })}`);
  }

  addGame(game: GameBody): Observable<GameRecord> {
    return this.rest.post('/games', game);
  }

  editGame(id: Id, game: GameBody): Observable<GameRecord> {
    return this.rest.put(at`/games/${id}`, game);
  }

  deleteGame(id: Id): Observable<Json> {
    return this.rest.delete(at`/games/${id}`);
  }

  /** With `group`, the club filter is dropped, unless the current club is a federation. */
  getGamesByClub(
    clubId?: Id | null,
    team?: Id | null,
    from?: Instant | null,
    to?: Instant | null,
    firstLoad = false,
    organizer?: Id | null,
    competition?: Id | null,
    group?: Id | null,
    section?: Id | Id[] | null,
  ): Observable<GamesAnswer> {
    // Without a group this is true and `clubId` is used. With a group it is true only for a
    // federation; for another club `isOfClub && clubId` is false, which `|| undefined` turns into
    // no filter, so the group's games between other clubs come too.
    const isOfClub = !group || this.clubsService.isType(['FED']);
    // Competition and team may be '-1' for no choice, which omitIfUnset removes. The other ids are
    // dropped only when empty, so '-1' would be sent for them as a real id.
    const filter = query({
      groupId: group || undefined,
      clubId: (isOfClub && clubId) || undefined,
      organizerId: organizer || undefined,
      competitionId: omitIfUnset(competition),
      teamId: omitIfUnset(team),
      from: from || undefined,
      to: to || undefined,
      sectionId: section || undefined,
      firstLoad,
      expand: [...bothTeams, 'organization', 'competition', 'group', 'stadium'],
    });
    return this.rest.get(at`/games${filter}`);
  }

  getGameObservable(id: Id): Observable<GameRecord> {
    return this.rest.get(gameAddress(id));
  }

  /**
   * Asks the same address as getGameObservable, but through the raw client and as a promise.
   */
  setGameCall(id: Id): Promise<GameRecord> {
    return sendNow(this.rest.raw.get(gameAddress(id)));
  }

  /** Loads a game and stores it as the one being viewed. */
  async setGame(id: Id): Promise<void> {
    // Taken before the await, because `this.club` may have changed by the time the game arrives.
    const club = this.club;
    const game = await this.setGameCall(id);
    // A game of the previous club is discarded without an error, so a resolved promise does not
    // prove that the game was stored. If the request fails, the promise rejects and the stored
    // game stays.
    if (club === this.club) this.gameService.setGame(game);
  }

  /** Whether the person may edit the game's results. */
  canEditGame(id: Id, user: Id): Observable<boolean> {
    return this.rest.silentRaw.get(at`/games/${id}/edit/permissions/${user}`);
  }

  /**
   * The overloads tie the shape of the answer to `type`; the implementation only passes the word
   * on in the query.
   */
  getStats(type: 'season', season?: Id): Promise<ClubSeasonStats>;
  getStats(type: 'users', season?: Id): Promise<ClubUserStats>;
  getStats(type: string, season: Id = '-1'): Promise<unknown> {
    return sendNow(this.rest.raw.get(at`/clubs/${this.club}/stats${query({ type, seasonId: omitIfUnset(season) })}`));
  }

  getGamesStats(): Observable<CompetitionDashboardStats> {
    return this.rest.get(at`/clubs/${this.club}/dashboard/competition`);
  }
}

/**
 * Shared by both ways of loading a game, so that they return the same related records. Something
 * removed from this list disappears for setGame and getGameObservable alike.
 */
function gameAddress(id: Id): string {
  return at`/games/${id}${query({ expand: ['competition', 'group', 'group.phase', ...bothTeams] })}`;
}
