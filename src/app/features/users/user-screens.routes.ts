import type { Route } from '@angular/router';

const comingSoon: Route = {
  loadComponent: () => import('@features/placeholder/placeholder.component').then((m) => m.PlaceholderComponent),
};
/** Until a shell exists, its pages are shown without a frame. */
const noShell: Route = {};

/** The screens that show one user. Several route tables mount each of them, so each is named once here. */
export const screens = {
  // Shells
  landing: comingSoon,
  profileShell: noShell,
  configShell: noShell,
  supervisedShell: noShell,
  editAdminShell: noShell,

  // Profile
  home: comingSoon,
  games: comingSoon,
  posts: comingSoon,
  teams: comingSoon,
  playerInfo: comingSoon,
  gamification: comingSoon,
  calendar: comingSoon,
  general: comingSoon,

  // Settings
  navigation: comingSoon,
  basics: comingSoon,
  medical: comingSoon,
  club: comingSoon,
  privacy: comingSoon,
  payment: comingSoon,
  password: comingSoon,
  notifications: comingSoon,
  registrations: comingSoon,
  supervised: comingSoon,
  editTeams: comingSoon,
  rol: comingSoon,
  rolAddUser: comingSoon,
  rolAddNew: comingSoon,

  // Screens of other areas
  media: {
    loadComponent: () =>
      import('@features/publications/shared/media/category-media.component').then((m) => m.CategoryMediaComponent),
  },
  transactions: {
    loadComponent: () =>
      import('@features/accounting/shared/transactions-table-info.component').then(
        (m) => m.AccountingTransactionsTableInfoComponent,
      ),
  },
  injuries: {
    loadComponent: () =>
      import('@features/calendar/shared/injuries/general-injuries-view.component').then(
        (m) => m.GeneralInjuriesViewComponent,
      ),
  },
  inAppNotifications: {
    loadComponent: () =>
      import('@features/notifications/inbox/user-in-app-notifications.component').then(
        (m) => m.UserInAppNotificationsComponent,
      ),
  },
} satisfies Record<string, Route>;

export const page = (path: string, screen: keyof typeof screens, data: Route['data'] = {}): Route => ({
  path,
  ...screens[screen],
  data,
});

export const firstPage = (redirectTo: string): Route => ({ path: '', pathMatch: 'full', redirectTo });

/** Adds the same route data to every page. */
export const withData = (shared: Route['data'], pages: Route[]): Route[] =>
  pages.map((route) => ({ ...route, data: { ...shared, ...route.data } }));

/** The pages below the card in a user's tab. */
export const userTabPages = (): Route[] =>
  withData({ page: 'admin' }, [
    firstPage('general'),
    page('general', 'general', { type: 'userAccount' }),
    page('teams', 'editTeams', { type: 'userAccount' }),
    page('medical', 'medical', { type: 'user' }),
    page('basics', 'basics', { type: 'userAccount' }),
    page('personalData', 'basics', { type: 'personalData' }),
    page('contact', 'basics', { type: 'contact' }),
    page('club', 'club'),
    page('privacy', 'privacy'),
    page('registrations', 'registrations', { fullHeightTable: false }),
    page('transactions', 'transactions', { fullHeightTable: false }),
    page('payment', 'payment', { fullHeightTable: false }),
    page('rol', 'rol'),
    page('injuries', 'injuries', { type: 'user' }),
  ]);
