/** The pages that both the public team page and the admin workspace mount. */

export const gamesPage = {
  loadComponent: () => import('./team-games.component').then((m) => m.TeamGamesComponent),
};
export const standingsPage = {
  loadComponent: () => import('./team-standings.component').then((m) => m.TeamStandingsComponent),
};
export const editPage = {
  loadComponent: () => import('./team-edit-basics.component').then((m) => m.TeamEditBasicsComponent),
};
