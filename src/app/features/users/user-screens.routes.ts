/*
 * Keeps one lazy loader per screen and turns screen names into routes for the tables that mount
 * them. `page` combines a path, a screen and its data, including the parts of the person that the
 * screen needs. `withData` then lays shared data under each page's own, and `withOwnPerson` adds
 * the guard that loads the person. `userTabPages` puts these together for the tab of one user and
 * returns new route objects on each call.
 */
import type { Route } from '@angular/router';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { personParts } from './person/person-parts';

/**
 * Used both as the `transactions` screen and as the child of `payment`. It must stand above
 * `screens`, whose object literal reads it while the module loads.
 */
const loadMovements = {
  loadComponent: () => import('@features/accounting/movements/list/transactions-table-info.component'),
};

/** The screens that show one user. Several route tables mount each of them, so each is named once here. */
export const screens = {
  // Shells
  landing: { loadComponent: () => import('./profile/user-landing.component') },
  profileShell: { loadComponent: () => import('./profile/user-id.component') },
  configShell: { loadComponent: () => import('./settings/shells/user-config.component') },
  supervisedShell: { loadComponent: () => import('./settings/shells/user-view-info.component') },
  editAdminShell: { loadComponent: () => import('./settings/shells/user-edit-admin.component') },

  // Profile
  home: { loadComponent: () => import('./profile/home/user-home.component') },
  games: { loadComponent: () => import('./profile/user-games.component') },
  posts: { loadComponent: () => import('./profile/user-posts.component') },
  teams: { loadComponent: () => import('./profile/teams/user-teams.component') },
  playerInfo: { loadComponent: () => import('./profile/info/user-player-info.component') },
  gamification: { loadComponent: () => import('./profile/achievements/user-gamification.component') },
  calendar: { loadComponent: () => import('./profile/calendar/user-calendar.component') },
  general: { loadComponent: () => import('./general/user-general.component') },

  // Settings
  navigation: { loadComponent: () => import('./settings/shells/user-edit-navigation.component') },
  basics: { loadComponent: () => import('./settings/forms/user-edit-basics.component') },
  medical: { loadComponent: () => import('./settings/medical/user-edit-medical.component') },
  club: { loadComponent: () => import('./settings/user-edit-club.component') },
  privacy: { loadComponent: () => import('./settings/privacy/user-edit-privacy.component') },
  payment: {
    // The empty child path shows the movements inside the payment screen without a further URL
    // segment. `page` copies a screen only one level deep, so all payment routes share this
    // `children` array.
    loadComponent: () => import('./settings/payment/user-edit-payment.component'),
    children: [{ path: '', ...loadMovements }],
  },
  password: { loadComponent: () => import('./settings/password/user-edit-password.component') },
  notifications: { loadComponent: () => import('./settings/notifications/user-edit-notifications.component') },
  registrations: { loadComponent: () => import('./settings/user-registrations.component') },
  supervised: { loadComponent: () => import('./settings/user-edit-supervised.component') },
  editTeams: { loadComponent: () => import('./sports-data/user-edit-teams.component') },
  rol: { loadComponent: () => import('./roles/user-edit-rol.component') },
  rolAddUser: { loadComponent: () => import('./roles/add-to-role-pages').then((m) => m.UserEditRolAddUserComponent) },
  rolAddNew: { loadComponent: () => import('./roles/add-to-role-pages').then((m) => m.UserEditRolAddNewComponent) },

  // Screens of other areas
  media: { loadComponent: () => import('@features/publications/shared/media/category-media.component') },
  transactions: loadMovements,
  injuries: { loadComponent: () => import('@features/calendar/shared/injuries/general-injuries-view.component') },
  inAppNotifications: {
    // The router takes the default export of the loaded module. Where one module holds two
    // screens, as in `add-to-role-pages`, `then` has to pick the class.
    loadComponent: () => import('@features/notifications/inbox/user-in-app-notifications.component'),
  },
} satisfies Record<string, Route>;

/**
 * The caller's data is spread last, so it wins over the derived parts. For example,
 * `page('contact', 'basics', { type: 'contact' })` loads the basics form with
 * `personParts.contact` in its data. Route data values are typed `any`, so a misspelt `type`
 * compiles and merely yields no parts.
 */
export const page = (path: string, screen: keyof typeof screens, data: Route['data'] = {}): Route => ({
  path,
  ...screens[screen],
  data: { ...partsOf(screen, data['type']), ...data },
});

/**
 * A constant below its user works because `page` runs only after this module has loaded. A call to
 * `page` at the top level above this line would throw.
 */
const partsOf = (screen: keyof typeof screens, form: keyof typeof personParts): Route['data'] => {
  // `general` has fixed parts whatever its `type`, and `basics` looks them up by `type`. For other
  // screens the expression is false: `medical` with type `user` gets none from here.
  const parts = screen === 'general' ? personParts.general : screen === 'basics' && personParts[form];
  // The key is left out and not set to undefined, because an undefined value would still overwrite
  // the shared `personParts` when `withData` spreads the page's data last. This is how `club` in a
  // user's tab keeps `personParts.card`.
  return parts ? { personParts: parts } : {};
};

/**
 * An empty path is a prefix of every URL, so without `full` the redirect would also catch the
 * sibling pages. The target is relative: `edit/ana` leads to `edit/ana/personalData`.
 */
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
