import type { Route } from '@angular/router';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { personParts } from './person/person-parts';

/** The screens that show one user. Several route tables mount each of them, so each is named once here. */
export const screens = {
  // Shells
  landing: { loadComponent: () => import('./profile/user-landing.component').then((m) => m.UserLandingComponent) },
  profileShell: { loadComponent: () => import('./profile/user-id.component').then((m) => m.UserIdComponent) },
  configShell: {
    loadComponent: () => import('./settings/shells/user-config.component').then((m) => m.UserConfigComponent),
  },
  supervisedShell: {
    loadComponent: () => import('./settings/shells/user-view-info.component').then((m) => m.UserViewInfoComponent),
  },
  editAdminShell: {
    loadComponent: () => import('./settings/shells/user-edit-admin.component').then((m) => m.UserEditAdminComponent),
  },

  // Profile
  home: { loadComponent: () => import('./profile/home/user-home.component').then((m) => m.UserHomeComponent) },
  games: { loadComponent: () => import('./profile/user-games.component').then((m) => m.UserGamesComponent) },
  posts: { loadComponent: () => import('./profile/user-posts.component').then((m) => m.UserPostsComponent) },
  teams: { loadComponent: () => import('./profile/teams/user-teams.component').then((m) => m.UserTeamsComponent) },
  playerInfo: {
    loadComponent: () => import('./profile/info/user-player-info.component').then((m) => m.UserPlayerInfoComponent),
  },
  gamification: {
    loadComponent: () =>
      import('./profile/achievements/user-gamification.component').then((m) => m.UserGamificationComponent),
  },
  calendar: {
    loadComponent: () => import('./profile/calendar/user-calendar.component').then((m) => m.UserCalendarComponent),
  },
  general: { loadComponent: () => import('./general/user-general.component').then((m) => m.UserGeneralComponent) },

  // Settings
  navigation: {
    loadComponent: () =>
      import('./settings/shells/user-edit-navigation.component').then((m) => m.UserEditNavigationComponent),
  },
  basics: {
    loadComponent: () => import('./settings/forms/user-edit-basics.component').then((m) => m.UserEditBasicsComponent),
  },
  medical: {
    loadComponent: () =>
      import('./settings/medical/user-edit-medical.component').then((m) => m.UserEditMedicalComponent),
  },
  club: { loadComponent: () => import('./settings/user-edit-club.component').then((m) => m.UserEditClubComponent) },
  privacy: {
    loadComponent: () =>
      import('./settings/privacy/user-edit-privacy.component').then((m) => m.UserEditPrivacyComponent),
  },
  payment: {
    loadComponent: () =>
      import('./settings/payment/user-edit-payment.component').then((m) => m.UserEditPaymentComponent),
  },
  password: {
    loadComponent: () =>
      import('./settings/password/user-edit-password.component').then((m) => m.UserEditPasswordComponent),
  },
  notifications: {
    loadComponent: () =>
      import('./settings/notifications/user-edit-notifications.component').then(
        (m) => m.UserEditNotificationsComponent,
      ),
  },
  registrations: {
    loadComponent: () => import('./settings/user-registrations.component').then((m) => m.UserRegistrationsComponent),
  },
  supervised: {
    loadComponent: () => import('./settings/user-edit-supervised.component').then((m) => m.UserEditSupervisedComponent),
  },
  editTeams: {
    loadComponent: () => import('./sports-data/user-edit-teams.component').then((m) => m.UserEditTeamsComponent),
  },
  rol: { loadComponent: () => import('./roles/user-edit-rol.component').then((m) => m.UserEditRolComponent) },
  rolAddUser: { loadComponent: () => import('./roles/add-to-role-pages').then((m) => m.UserEditRolAddUserComponent) },
  rolAddNew: { loadComponent: () => import('./roles/add-to-role-pages').then((m) => m.UserEditRolAddNewComponent) },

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
  data: { ...partsOf(screen, data['type']), ...data },
});

const partsOf = (screen: keyof typeof screens, form: keyof typeof personParts): Route['data'] => {
  const parts = screen === 'general' ? personParts.general : screen === 'basics' && personParts[form];
  return parts ? { personParts: parts } : {};
};

export const firstPage = (redirectTo: string): Route => ({ path: '', pathMatch: 'full', redirectTo });

/** Adds the same route data to every page. */
export const withData = (shared: Route['data'], pages: Route[]): Route[] =>
  pages.map((route) => ({ ...route, data: { ...shared, ...route.data } }));

/**
 * Makes each page put the person of its URL into its own slot. The shell's guard runs only when the shell opens, and
 * since then `pos` may have changed, or a navigation that was given up may have left somebody else in the slot.
 */
export const withOwnPerson = (pages: Route[]): Route[] =>
  pages.map((route) =>
    route.loadComponent
      ? {
          ...route,
          canActivate: [...(route.canActivate ?? []), RouteParamsGuard],
          runGuardsAndResolvers: 'paramsOrQueryParamsChange',
        }
      : route,
  );

/** The pages below the card in a user's tab. The card needs its part of the person on each of them. */
export const userTabPages = (): Route[] =>
  withData({ page: 'admin', personParts: personParts.card }, [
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
