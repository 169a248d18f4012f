import { Component, input } from '@angular/core';
import { CarouselComponent } from '@shared/images/carousel/carousel.component';
import { namesOfGame } from '../publication';
import type { GameTag } from '../publication';
import { PublicationGameWidgetDataComponent } from './publication-game-widget-data.component';

/** The games that a publication is about. */
@Component({
  selector: 'app-publication-game-widget',
  imports: [CarouselComponent, PublicationGameWidgetDataComponent],
  template: `
    @if (idGames().length) {
      <app-carousel [count]="idGames().length" [hasBullets]="true">
        @for (game of idGames(); track game.gameId) {
          <app-publication-game-widget-data [idGame]="game.gameId" [names]="namesOfGame(game)" />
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
  protected readonly namesOfGame = namesOfGame;
  readonly idGames = input.required<readonly GameTag[]>();
}
