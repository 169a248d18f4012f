import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { GameService } from '@core/services/game.service';
import { CompetitionGroupClasificationComponent } from '../shared/standings/competition-group-clasification.component';
import { injectGame } from './inject-game';

/** The standings of the game's group. The route's guard has checked that they are public. */
@Component({
  selector: 'app-game-competition',
  imports: [CompetitionGroupClasificationComponent],
  template: `<app-competition-group-clasification type="public" [game]="game()" />`,
})
export default class GameCompetitionComponent {
  protected readonly game = injectGame();

  constructor() {
    inject(GameService).setMeta(inject(Router).url, 'clasification');
  }
}
