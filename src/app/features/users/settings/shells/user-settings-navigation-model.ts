import type { NavigationItem, NavigationModel } from '@layout/navigation/navigation-item';

export interface SettingsAudience {
  username: string;
  isAdult: boolean;
  /** The viewer is somebody's tutor, not necessarily this person's. */
  isTutor: boolean;
  isAdmin: boolean;
  isMe: boolean;
}

type Entry = [id: string, title: string, path: string, isShown: boolean, module?: string];

/** The settings pages that the viewer is offered. Several of them share an id. */
export class UserSettingsNavigationModel implements NavigationModel {
  readonly model: NavigationItem[];

  constructor({ username, isAdult, isTutor, isAdmin, isMe }: SettingsAudience, isActive: (module: string) => boolean) {
    const isFamily = isAdmin || isMe || isTutor;
    const entries: Entry[] = [
      ['general', 'global.navbar.navtabs.general', 'general', true],
      ['teams', 'module.games.my_teams', 'teams', true, 'competition'],
      ['calendar', 'global.navbar.navtabs.calendar', 'calendar', true, 'calendar'],
      ['general', 'global.navbar.navtabs.publications', 'posts', true],
      ['general', 'global.navbar.navtabs.photos', 'photos', true],
      ['userBasics', 'global.user_navigation.user_account', 'basics', isFamily],
      ['userPassword', 'global.user_navigation.modify_password', 'password', isFamily],
      ['userPersonalData', 'global.user_navigation.personal_data', 'personalData', true],
      ['userMedical', 'global.navbar.navtabs.medical', 'medical', isAdmin],
      ['userTeams', 'global.navbar.navtabs.userTeamData', 'userteams', isAdmin, 'competition'],
      ['registrations', 'global.navbar.navtabs.registrations', 'registrations', isFamily, 'inscriptions'],
      ['userPayment', 'global.title.payment_data', 'payment', isAdult, 'accounting'],
      ['userRol', 'global.user_navigation.roles_and_teams', 'rol', isAdmin],
      ['userSupervised', 'global.user_navigation.supervised', 'supervised', isTutor],
      ['userNotifications', 'global.user_navigation.notifications', 'notifications', isFamily],
    ];
    this.model = entries
      .filter(([, , , isShown, module]) => isShown && (!module || isActive(module)))
      .map(([id, title, path]) => ({ id, title, type: 'item', url: `/user/${username}/settings/${path}` }));
  }
}
