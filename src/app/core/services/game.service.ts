/*
 * Holds the game on view, its id and the URL of its statistics in one state object. `setGame`
 * replaces all three together, while `setGameId` and `setStats` change one each, and a change of
 * club empties them. `setMeta` names both teams of the held game, chooses texts for the kind of
 * page and hands them to the SEO service with an image and the URL.
 */
import { inject, Injectable } from '@angular/core';
import { live } from '../live';
import type { GameRecord, Id } from '../records';
import { onClubChange } from './club-scope.service';
import { ClubsService } from './clubs.service';
import { ImagesService } from './images.service';
import { mediaSubjects, SeoNamesService } from './seo-names.service';
import { TeamService } from './team.service';

const subjects: Record<string, string[]> = {
  ...mediaSubjects,
  map: ['global.title.location', 'global.navbar.navtabs.map'],
  publications: ['global.common.publications'],
  clasification: ['global.common.classification'],
  stadistics: ['global.navbar.navtabs.statistics'],
};

/** The game being viewed. */
@Injectable({ providedIn: 'root' })
export class GameService {
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly teamService = inject(TeamService);
  private readonly seoNamesService = inject(SeoNamesService);

  private readonly state = live({
    game: null as GameRecord | null,
    gameId: '-1',
    stats: '',
  });

  constructor() {
    onClubChange(() => this.setGame(null));
  }

  setGame(game: GameRecord | null): void {
    this.state.game = game;
    // The id "-1" means no game, as in the initial state.
    this.state.gameId = game?.id ?? '-1';
    this.setStats(game?.statistics ?? null);
  }

  getGame(): GameRecord | null {
    return this.state.game;
  }

  /**
   * Leaves the held game alone, so the id can differ from `getGame()?.id` until `setGame` runs.
   */
  setGameId(id: Id): void {
    this.state.gameId = id;
  }

  getGameId(): Id {
    return this.state.gameId;
  }

  /** Sets the URL of the game's statistics. */
  setStats(stats: string | null): void {
    this.state.stats = stats ?? '';
  }

  getStats(): string {
    return this.state.stats;
  }

  setMeta(url: string, kind = 'home'): void {
    const { localTeam, visitorTeam } = this.getGame() ?? {};
    const name = (team: typeof localTeam) => (team && this.teamService.getTeamGameName(team)) ?? '';
    const game = `${name(localTeam)} vs ${name(visitorTeam)}`;
    this.seoNamesService.setMeta({ ...this.pageTexts(kind, game), image: this.imagesService.seoImage(), url });
  }

  private pageTexts(kind: string, game: string) {
    const seo = this.seoNamesService;
    if (subjects[kind]) return seo.textsAbout(game, subjects[kind]);
    // Of the kinds without subjects, "home" is titled "A vs B"; any other except "selector" gets
    // an empty title and the game as its description.
    if (kind !== 'selector') return { title: kind === 'home' ? game : '', description: game };
    const club = this.clubsService.getClubPublicName();
    const title = () => seo.text('global.common.games');
    return { title, description: () => seo.subjectOf(seo.text('global.common.summary'), `${title()} ${club}`) };
  }
}
