/** The pages that both the public team page and the admin workspace mount. */

export const gamesPage = () => import('./team-games.component').then((m) => m.TeamGamesComponent);
export const standingsPage = () => import('./team-standings.component').then((m) => m.TeamStandingsComponent);
export const editPage = () => import('./team-edit-basics.component').then((m) => m.TeamEditBasicsComponent);
