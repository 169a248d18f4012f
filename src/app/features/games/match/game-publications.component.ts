/*
 * Hands the id of the held game to the publications feed as its filter. The template reads it from
 * a signal, so another held game changes the filter without a new component.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { GameService } from '@core/services/game.service';
import { PublicationsComponent } from '@features/publications/shared/feed/publications.component';
import { injectGame } from './inject-game';

/** The publications that are tagged with the game. */
@Component({
  selector: 'app-game-publications',
  imports: [PublicationsComponent],
  template: `<app-publications PublicationColumns [filterGame]="game().id" />`,
})
export default class GamePublicationsComponent {
  protected readonly game = injectGame();

  constructor() {
    inject(GameService).setMeta(inject(Router).url, 'publications');
  }
}
