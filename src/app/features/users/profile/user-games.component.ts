import { Component } from '@angular/core';
import { GamesHeaderComponent } from '@features/games/shared/browser/games-header.component';

@Component({
  selector: 'app-user-games',
  imports: [GamesHeaderComponent],
  template: '<app-games-header isMyGames dateRange="month" showTitle="hide" />',
})
export class UserGamesComponent {}
