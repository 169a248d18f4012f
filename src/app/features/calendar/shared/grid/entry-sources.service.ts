import { inject, Injectable } from '@angular/core';
import type { Provider } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiCalendarService } from '@communications/api-calendar.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiGameService } from '@communications/api-game.service';
import { gamesSince, playedOn } from '@core/days/dates';
import { insteadOfTime } from '@core/game-state';
import type { GameRecord, Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { withColon } from '@shared/text/label.pipe';
import { birthdayEntries } from '../entries';
import type { CalendarDisplayEvent, CalendarWindow, EntryKind } from '../entries';
import { CancelledTrainings } from './cancelled-trainings.service';
import { loadOnce } from './load-once';

/** Loads one kind of entry for a window. */
export type EntrySource = (window: CalendarWindow) => Promise<CalendarDisplayEvent[]>;

/** What a screen with a calendar provides. */
export const provideEntrySources = (): Provider[] => [CancelledTrainings, EntrySources];

/** The sources of one calendar. What it has loaded of a team is not asked for again while it shows the same days. */
@Injectable()
export class EntrySources {
  private readonly cancelled = inject(CancelledTrainings);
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

  private readonly loadGames = loadOnce(async (teamIds, { start, end }) => {
    const request = this.apiGames.getGames(this.clubsService.getClubId(), null, gamesSince(start), end, teamIds);
    return (await firstValueFrom(request)).games ?? [];
  });
  private readonly loadTrainings = loadOnce((teamIds, { start, end }) =>
    this.apiCalendar.loadEventsOfType('trainings', teamIds, start, end),
  );
  /** Asks once for each team, and lets nobody wait for it. */
  private readonly findCancelled = loadOnce(async (teamIds, window) => {
    await this.cancelled.find(await this.loadTrainings(teamIds, window), window);
    return [];
  });
  /** Members come without their teams, so each choice of teams is a request of its own. */
  private readonly loadMembers = loadOnce(async ([teams], { start, end }) => {
    const request = this.apiClubsService.getUsersBirthdates(start, end, !teams, teams ? teams.split(',') : undefined);
    const members = await firstValueFrom(request);
    return Array.isArray(members) ? members : [];
  });

  /** A game between two of these teams belongs to the one listed first. */
  games(teamIds: Id[]): EntrySource {
    const places = new Map(teamIds.map((id, place) => [id, place]));
    const placeOf = ({ localTeam, visitorTeam }: GameRecord) =>
      Math.min(...[localTeam, visitorTeam].map(({ id }) => places.get(id) ?? Infinity));
    return async (window) => {
      const games = new Map((await this.loadGames(teamIds, window)).map((game) => [game.id, game]));
      return [...games.values()].flatMap((game) => {
        const team = teamIds[placeOf(game)];
        return team ? this.gameEntry(game, team) : [];
      });
    };
  }

  trainings(teamIds: Id[]): EntrySource {
    const shown = new Set(teamIds);
    return async (window) => {
      const trainings = await this.loadTrainings(teamIds, window);
      this.findCancelled(teamIds, window).catch(() => undefined);
      return trainings.filter(({ extendedProps }) => shown.has(extendedProps.teamId));
    };
  }

  /** Returns an entry's title, which says whether a training is cancelled. That may be known only after it was drawn. */
  titleOf({ id, title, extendedProps }: CalendarDisplayEvent): string {
    if (extendedProps.eventType !== 'training' || !this.cancelled.has(id)) return title;
    return this.withState('module.calendar.cancelled', title);
  }

  private withState(state: string, title: string): string {
    return `${withColon(this.translate.instant(state), this.translate.getCurrentLang())} ${title}`;
  }

  /** Without teams, these are the birthdays of the whole club, including those of private profiles. */
  birthdays(teamIds?: Id[]): EntrySource {
    return async (window) => birthdayEntries(await this.loadMembers([teamIds?.join() ?? ''], window), window);
  }

  gameEntry(game: GameRecord, teamId?: Id): CalendarDisplayEvent {
    const names = [game.localTeam, game.visitorTeam].map((team) => this.teamService.getTeamGameName(team, true));
    const { day, isTimed } = playedOn(game.date);
    const state = insteadOfTime(game);
    const title = names.join(' - ');
    return {
      id: game.id,
      title: state ? this.withState(state, title) : title,
      ...(isTimed && !state ? { start: game.date, end: game.date } : { start: day, end: day, allDay: true }),
      extendedProps: { eventType: 'game', teamId, game },
    };
  }
}
