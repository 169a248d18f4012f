import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiGameService } from '@communications/api-game.service';
import { playedOn } from '@core/dates';
import { insteadOfTime } from '@core/game-state';
import type { GameRecord, Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { birthdayEntries } from '../entries';
import type { CalendarDisplayEvent, CalendarWindow, EntryKind } from '../entries';

/** Loads one kind of entry for a window. */
export type EntrySource = (window: CalendarWindow) => Promise<CalendarDisplayEvent[]>;

/** Each source costs one request, however many teams it covers. */
@Injectable({ providedIn: 'root' })
export class EntrySources {
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiGames = inject(ApiGameService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);

  /** What the viewer may see of a team. Birthdays, mostly of children, are for people whom the club has accepted. */
  kindsOfTeams(): EntryKind[] {
    return this.authService.isVerified() ? ['games', 'trainings', 'birthdates'] : ['games', 'trainings'];
  }

  /** A game between two of these teams belongs to the one listed first. */
  games(teamIds: Id[]): EntrySource {
    return async ({ start, end }) => {
      if (!teamIds.length) return [];
      const request = this.apiGames.getGames(this.clubsService.getClubId(), null, start, end, teamIds);
      const { games = [] } = await firstValueFrom(request);
      const teamOf = (game: GameRecord) => teamIds.find((id) => id === game.localTeam.id || id === game.visitorTeam.id);
      return games.map((game) => this.gameEntry(game, teamOf(game)));
    };
  }

  trainings(teamIds: Id[]): EntrySource {
    return ({ start, end }) => this.apiCalendar.loadEventsOfType('trainings', teamIds, start, end);
  }

  birthdays(withPrivate: boolean, teamIds?: Id[]): EntrySource {
    return async (window) => {
      const request = this.apiClubsService.getUsersBirthdates(window.start, window.end, withPrivate, teamIds);
      const members = await firstValueFrom(request);
      return birthdayEntries(Array.isArray(members) ? members : [], window);
    };
  }

  gameEntry(game: GameRecord, teamId?: Id): CalendarDisplayEvent {
    const names = [game.localTeam, game.visitorTeam].map((team) => this.teamService.getTeamGameName(team, true));
    const { day, isTimed } = playedOn(game.date);
    const state = insteadOfTime(game);
    const title = names.join(' - ');
    return {
      id: game.id,
      title: state ? `${this.translate.instant(state)}: ${title}` : title,
      ...(isTimed && !state ? { start: game.date, end: game.date } : { start: day, end: day, allDay: true }),
      extendedProps: { eventType: 'game', teamId, game },
    };
  }
}
