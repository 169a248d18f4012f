/*
 * Maps addresses to the landing page, a person's settings, their in-app notifications and their
 * profile. The last three are parents whose guards run before those of their children, which
 * `page` and `firstPage` build. What a guard needs travels in the route's `data`: the allowed
 * roles, and under `guards` the list for `SequentialGuard`. Object spread replaces `canActivate`
 * and `data` whole, so the order of spreads decides which of them a route ends up with.
 */
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import type { CanActivateFn, Route, Routes } from '@angular/router';
import { splitAddress } from '@core/addresses';
import { GlobalVars } from '@globals/globals.variable';
import { ModuleGuard } from '@layout/guards/module.guard';
import { NavSchemeGuard } from '@layout/guards/nav-scheme.guard';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { StateCleanupGuard } from '@layout/guards/state-cleanup.guard';
import { familyRoles, PersonGuard } from './person/person.guard';
import { firstPage, page, screens, withData, withOwnPerson } from './user-screens.routes';

/**
 * One object shared by several routes. To add keys, spread it into a new one, as `loadedForFamily`
 * does, instead of changing it.
 */
const family = rolesAllowed(...familyRoles);
/**
 * Spread it after `page(...)`, where it replaces `canActivate` and `data` as a whole. Any `data`
 * set before the spread is lost, so it suits pages without options, such as `info`.
 */
const forFamily: Route = { canActivate: [PersonGuard], data: family };
/** The right is judged by the name in the URL, so a refused person is never loaded into a slot. */
const loadedForFamily: Route = {
  canActivate: [SequentialGuard],
  data: { ...family, guards: [PersonGuard, RouteParamsGuard] },
};

/**
 * The profile shell lists no `PersonGuard`, so the pages that need it bring it themselves: three
 * through `forFamily`, and `transactions` with its own roles. That page names two guards in
 * `data.guards`, with `ModuleGuard` ahead of `PersonGuard`.
 */
const profilePages: Routes = [
  firstPage('teams'),
  page('home', 'home'),
  page('games', 'games', { table: false }),
  {
    ...page('transactions', 'transactions'),
    canActivate: [SequentialGuard],
    data: { ...rolesAllowed('SDM', 'ADM', 'ACC', 'TUT', 'ME'), guards: [ModuleGuard, PersonGuard] },
  },
  page('posts', 'posts'),
  page('photos', 'media', { type: 'photos', filter: 'user' }),
  page('videos', 'media', { type: 'videos', filter: 'user' }),
  page('album', 'media', { type: 'album', filter: 'user' }),
  { ...page('teams', 'teams'), canActivate: [ModuleGuard] },
  { ...page('info', 'playerInfo'), ...forFamily },
  { ...page('gaming', 'gamification'), canActivate: [ModuleGuard] },
  { ...page('calendar', 'calendar'), ...forFamily },
  { ...page('registrations', 'registrations'), ...forFamily },
];

/** A supervised user is held in slot 1, beside their tutor in slot 0. */
const supervisedPages = withData({ pos: 1 }, [
  firstPage('personalData'),
  page('basics', 'basics', { type: 'userAccount' }),
  page('general', 'general', { type: 'general' }),
  page('teams', 'teams', { type: 'teams' }),
  page('calendar', 'calendar', { type: 'calendar' }),
  page('medical', 'medical', { type: 'user' }),
  page('personalData', 'basics', { type: 'personalData' }),
  page('contact', 'basics', { type: 'contact' }),
  page('club', 'club'),
  page('registrations', 'registrations', { page: 'admin' }),
  page('transactions', 'transactions', { page: 'admin' }),
  page('payment', 'payment', { page: 'admin' }),
  page('privacy', 'privacy', { page: 'admin' }),
  page('rol', 'rol', { page: 'admin' }),
]);

/** On a wide window the side column shows the menu already, so the first of its pages opens in place of the menu's own. */
const besideItsMenu: CanActivateFn = (_, { url }) => {
  // `rest` goes back behind the new last segment: the path `/es/user/ana/settings/` with the rest
  // `?x=1` gives `/es/user/ana/settings/general?x=1`.
  const [path, rest] = splitAddress(url);
  // True lets the menu open, while a `UrlTree` makes the router redirect. Cutting the trailing
  // slash avoids an empty segment in the joined path. The redirect cannot loop, since this guard
  // sits only on the empty path, matched in full.
  return inject(GlobalVars).isMobile() || inject(Router).parseUrl(`${path.replace(/\/$/, '')}/general${rest}`);
};

/** Pages that the profile or other areas show, too, get their `heading` from the shell. */
const settingsPages: Routes = [
  { ...page('', 'navigation'), pathMatch: 'full', canActivate: [besideItsMenu] },
  page('basics', 'basics', { type: 'userAccount' }),
  page('medical', 'medical', { type: 'user' }),
  page('general', 'general', { type: 'userAccount' }),
  page('teams', 'teams', { type: 'teams', heading: 'module.games.my_teams' }),
  page('calendar', 'calendar', { type: 'calendar' }),
  page('posts', 'posts', { type: 'posts', heading: 'global.navbar.navtabs.publications' }),
  page('photos', 'media', { type: 'photos', filter: 'user', heading: 'global.common.photos' }),
  page('personalData', 'basics', { type: 'personalData' }),
  page('userteams', 'editTeams', { type: 'userTeams' }),
  page('contact', 'basics', { type: 'contact' }),
  page('club', 'club'),
  page('registrations', 'registrations'),
  page('password', 'password'),
  page('privacy', 'privacy'),
  page('payment', 'payment'),
  page('transactions', 'transactions', { heading: 'global.navbar.navtabs.transactions' }),
  page('rol', 'rol', { type: 'user' }),
  {
    path: 'add',
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM'),
    children: withOwnPerson([firstPage('user'), page('user', 'rolAddUser'), page('new', 'rolAddNew')]),
  },
  page('notifications', 'notifications'),
  page('supervised', 'supervised'),
];

/**
 * In `ana/settings/supervised/leo` this route's own `username` is `leo`, while the parent's is
 * `ana`. Only the `data` of `loadedForFamily` is spread, so that `pos: 1` can be added; spreading
 * the whole route afterwards would drop the slot. That is why `canActivate` is repeated here.
 */
const supervisedShell: Route = {
  ...page('supervised/:username', 'supervisedShell', { ...loadedForFamily.data, pos: 1 }),
  canActivate: [SequentialGuard],
  canDeactivate: [StateCleanupGuard],
  children: withOwnPerson(supervisedPages),
};

/** A person's profile, settings and notifications. */
export default [
  { path: '', pathMatch: 'full', ...screens.landing, canActivate: [RoleGuard], data: family },
  {
    path: ':username/settings',
    ...screens.configShell,
    ...loadedForFamily,
    children: [...withOwnPerson(settingsPages), supervisedShell],
  },
  {
    path: ':username/in_app_notifications',
    ...loadedForFamily,
    children: withOwnPerson([
      firstPage('notifications'),
      page('notifications', 'inAppNotifications', { type: 'notifications' }),
      page('tasks', 'inAppNotifications', { type: 'tasks' }),
    ]),
  },
  {
    ...page(':username', 'profileShell', { guards: [RouteParamsGuard, NavSchemeGuard] }),
    canActivate: [SequentialGuard],
    children: withOwnPerson(profilePages),
  },
] satisfies Routes;
