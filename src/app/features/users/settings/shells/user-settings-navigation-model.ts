/*
 * Builds the settings menu for one person and one viewer. The constructor lists every possible
 * page with its conditions, drops those that do not apply and turns the rest into navigation items
 * in the listed order. The result is fixed, so a change of audience or modules needs a new model.
 */
import type { NavigationItem, NavigationModel } from '@layout/navigation/navigation-item';

export interface SettingsAudience {
  username: string;
  isAdult: boolean;
  /** The viewer is somebody's tutor, not necessarily this person's. */
  isTutor: boolean;
  isAdmin: boolean;
  isMe: boolean;
}

/**
 * The constructor takes these apart by position, so a new element belongs at the end or both
 * destructurings must change. An entry without `module` depends on `isShown` alone.
 */
type Entry = [look: { icon: string }, id: string, title: string, path: string, isShown: boolean, module?: string];

/** The settings pages that the viewer is offered. Several of them share an id. */
export class UserSettingsNavigationModel implements NavigationModel {
  readonly model: NavigationItem[];

  constructor({ username, isAdult, isTutor, isAdmin, isMe }: SettingsAudience, isActive: (module: string) => boolean) {
    // One of the three is enough. A viewer who is only a tutor is offered the account and password
    // pages, but not the medical one, which asks for `isAdmin`.
    const isFamily = isAdmin || isMe || isTutor;
    const entries: Entry[] = [
      [{ icon: 'house' }, 'general', 'global.navbar.navtabs.general', 'general', true],
      [{ icon: 'people-group' }, 'teams', 'module.games.my_teams', 'teams', true, 'competition'],
      [{ icon: 'calendar-days' }, 'calendar', 'global.navbar.navtabs.calendar', 'calendar', true, 'calendar'],
      [{ icon: 'newspaper' }, 'general', 'global.navbar.navtabs.publications', 'posts', true],
      [{ icon: 'image' }, 'general', 'global.navbar.navtabs.photos', 'photos', true],
      [{ icon: 'user' }, 'userBasics', 'global.user_navigation.user_account', 'basics', isFamily],
      [{ icon: 'lock' }, 'userPassword', 'global.user_navigation.modify_password', 'password', isFamily],
      [{ icon: 'file-user' }, 'userPersonalData', 'global.user_navigation.personal_data', 'personalData', true],
      [{ icon: 'heart' }, 'userMedical', 'global.navbar.navtabs.medical', 'medical', isAdmin],
      [{ icon: 'running' }, 'userTeams', 'global.navbar.navtabs.userTeamData', 'userteams', isAdmin, 'competition'],
      [
        { icon: 'clipboard-check' },
        'registrations',
        'global.navbar.navtabs.registrations',
        'registrations',
        isFamily,
        'inscriptions',
      ],
      [{ icon: 'credit-card' }, 'userPayment', 'global.title.payment_data', 'payment', isAdult, 'accounting'],
      [{ icon: 'users-gear' }, 'userRol', 'global.user_navigation.roles_and_teams', 'rol', isAdmin],
      [{ icon: 'user-friends' }, 'userSupervised', 'global.user_navigation.supervised', 'supervised', isTutor],
      [{ icon: 'bell' }, 'userNotifications', 'global.user_navigation.notifications', 'notifications', isFamily],
    ];
    // Both conditions must hold: for an administrator, `userteams` still disappears while
    // `competition` is inactive. With the username `u1`, the path `basics` becomes
    // `/user/u1/settings/basics`.
    this.model = entries
      .filter(([, , , , isShown, module]) => isShown && (!module || isActive(module)))
      .map(([look, id, title, path]) => ({
        ...look,
        id,
        title,
        type: 'item',
        url: `/user/${username}/settings/${path}`,
      }));
  }
}
