/*
 * Puts a publication's games into a carousel, one entry per game, and renders nothing if there are
 * none. All entries share one `isSeen` signal, and an entry requests its game only once that is
 * true.
 */
import { Component, input, signal } from '@angular/core';
import { CarouselComponent } from '@shared/images/carousel/carousel.component';
import { whenInView } from '@shared/in-view';
import type { GameTag } from '../publication';
import { PublicationGameWidgetDataComponent } from './publication-game-widget-data.component';

/** The games that a publication is about. Their details load once the strip is scrolled into view. */
@Component({
  selector: 'app-publication-game-widget',
  imports: [CarouselComponent, PublicationGameWidgetDataComponent],
  template: `
    @if (idGames().length) {
      <app-carousel [count]="idGames().length" [hasBullets]="true">
        @for (game of idGames(); track game.gameId) {
          <app-publication-game-widget-data
            [idGame]="game.gameId"
            [teams]="[game.localTeamName, game.visitorTeamName]"
            [isSeen]="isSeen()"
          />
        }
      </app-carousel>
    }
  `,
  styles: `
    :host {
      display: block;
      color: var(--ink);
    }
  `,
})
export class PublicationGameWidgetComponent {
  readonly idGames = input.required<readonly GameTag[]>();

  /**
   * Nothing sets this back to false, so scrolling away does not undo the loading. Until then the
   * entries have just the team names from the tags.
   */
  protected readonly isSeen = signal(false);

  constructor() {
    whenInView(() => this.isSeen.set(true));
  }
}
