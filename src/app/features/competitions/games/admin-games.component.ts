import { Component } from '@angular/core';
import { GamesHeaderComponent } from '@features/games/shared/browser/games-header.component';
import { usePage } from '@layout/use-page';

/** The games browser as a page of the admin area. The route's data selects its table. */
@Component({ selector: 'app-admin-games', imports: [GamesHeaderComponent], template: '<app-games-header />' })
export default class AdminGamesComponent {
  constructor() {
    usePage({ title: 'global.common.games' });
  }
}
