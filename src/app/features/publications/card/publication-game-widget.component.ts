import { Component, input } from '@angular/core';
import { CarouselComponent } from '../../../shared/carousel/carousel.component';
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
          <app-publication-game-widget-data [idGame]="game.gameId" />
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
}
