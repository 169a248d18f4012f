import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiGameService } from '@communications/api-game.service';
import { playedOn } from '@core/dates';
import { insteadOfTime } from '@core/game-state';
import type { Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { addressOfGame } from './game-header';

/** Shows the teams, date and result as one link to the game. It is as tall before they have loaded as afterwards. */
@Component({
  selector: 'app-publication-game-widget-data',
  imports: [AppLinkDirective, CapitalPipe, LazyLoadImageDirective, LoadFailedComponent, TranslatePipe],
  templateUrl: './publication-game-widget-data.component.html',
  styleUrl: './publication-game-widget-data.component.scss',
})
export class PublicationGameWidgetDataComponent {
  private readonly apiGameService = inject(ApiGameService);
  private readonly dateService = inject(DateService);
  private readonly teamService = inject(TeamService);
  private readonly imagesService = inject(ImagesService);

  readonly idGame = input.required<Id>();
  /** The home and the visiting team, named until the game has loaded. */
  readonly teams = input.required<readonly [local: string, visitor: string]>();
  readonly isSeen = input.required<boolean>();

  protected readonly load = rxResource({
    params: () => (this.isSeen() ? this.idGame() : undefined),
    stream: ({ params: id }) => this.apiGameService.getGameObservable(id),
  });

  protected readonly game = computed(() => {
    if (!this.load.hasValue()) return null;
    const game = this.load.value();
    const side = (team: typeof game.localTeam) => ({
      name: this.teamService.getTeamGameName(team, true),
      shieldUrl: team.shieldUrl,
    });
    const { day, isTimed } = playedOn(game.date);
    return {
      address: addressOfGame(game),
      competition: game.competition?.name,
      day: this.dateService.getLocalDate(day, 'string', 'dddd, LL'),
      time: isTimed ? this.dateService.formatPlatformDate(game.date, 'LT') : null,
      state: insteadOfTime(game),
      score: game.status === 'finished' ? [game.localScore, game.visitorScore] : null,
      hasVenue: !!game.stadiumId,
      local: side(game.localTeam),
      visitor: side(game.visitorTeam),
    };
  });

  protected readonly background = `url("${this.imagesService.getUrlImagesFromClub().gameBackground}")`;
}
