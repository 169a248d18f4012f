import { inject, Injectable } from '@angular/core';
import { environment } from '@environments/environment';
import { live } from '../live';
import type { GameRecord, Id } from '../records';
import { onClubChange } from './club-scope.service';
import { ClubsService } from './clubs.service';
import { ImagesService } from './images.service';
import { SeoNamesService } from './seo-names.service';
import { TeamService } from './team.service';

const pageTexts: Record<string, (game: string, club: string) => [title: string, description: string]> = {
  home: (game) => [game, game],
  photos: (game) => [`Fotos ${game}`, `Fotos de ${game}`],
  videos: (game) => [`Vídeos ${game}`, `Vídeos de ${game}`],
  album: (game) => [`Álbumes de fotos ${game}`, `Álbumes de ${game}`],
  map: (game) => [`Localizacion ${game}`, `Localización de ${game}`],
  publications: (game) => [`Publicaciones ${game}`, `Publicaciones de ${game}`],
  clasification: (game) => [`Clasificación ${game}`, `Clasificación de ${game}`],
  stadistics: (game) => [`Estadísticas ${game}`, `Estadísticas de ${game}`],
  selector: (_game, club) => ['Partidos', `Resumen de Partidos ${club}`],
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
    gameId: '-1' as Id,
    stats: '',
    gamePoint: environment.gamePoint,
  });

  constructor() {
    onClubChange(() => this.setGame(null));
  }

  setGame(game: GameRecord | null): void {
    this.state.game = game;
    this.state.gameId = game?.id ?? '-1';
    this.setStats(game?.statistics ?? null);
  }

  getGame(): GameRecord | null {
    return this.state.game;
  }

  setGameId(id: Id): void {
    this.state.gameId = id;
  }

  getGameId(): Id {
    return this.state.gameId;
  }

  /** Address of the game's statistics; without one its page opens on the competition. */
  setStats(stats: string | null): void {
    this.state.stats = stats ?? '';
    this.state.gamePoint = stats ? 'stadistics' : 'competition';
  }

  getStats(): string {
    return this.state.stats;
  }

  /** The tab that a game's page opens with. */
  getGamePoint(): 'stadistics' | 'competition' {
    return this.state.gamePoint;
  }

  setMeta(url: string, kind = 'home'): void {
    const { localTeam, visitorTeam } = this.getGame() ?? {};
    const name = (team: typeof localTeam) => (team && this.teamService.getTeamGameName(team)) ?? '';
    const game = `${name(localTeam)} vs ${name(visitorTeam)}`;
    const [title, description] = pageTexts[kind]?.(game, this.clubsService.getClubPublicName()) ?? ['', ''];
    this.seoNamesService.setMeta({ title, description, image: this.imagesService.seoImage(), url });
  }
}
