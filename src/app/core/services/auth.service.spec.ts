/*
 * Runs AuthService against the real local storage and a router without routes. Before each test
 * the storage is emptied, a new injector is set up and club "1" becomes the current one, so role
 * checks without a club argument refer to that club. Tests build a user with `person`, sign them
 * in, and then read the service's answers, the stored text or the broadcast events.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { PushMessagingService } from '@communications/push-messaging.service';
import type { Me, Permissions, RoleCode } from '../records';
import { AppService } from './app.service';
import { AuthService } from './auth.service';
import { ClubsService } from './clubs.service';
import { RoutePermissionService } from './route-permission.service';
import { TeamService } from './team.service';

/**
 * The teams are optional: `['COA', '1', '11']` is a coach of team 11 in club 1, and `['ADM', '2']`
 * belongs to no team.
 */
type RoleIn = [code: RoleCode, clubId: string, ...teams: string[]];

/**
 * `more` is spread last, so it replaces whole fields, `permissions` included. Every role gets the
 * id "1", so tests can count roles by their ids but not tell them apart.
 */
function person(roles: RoleIn[], more: Partial<Me> = {}): Me {
  return {
    id: '7',
    username: 'pla1',
    firstName: 'Ana',
    lastName: 'Gil',
    dataProtection: true,
    permissions: { user: {}, role: { PUB: true, COM: true, NTF: false } },
    roles: roles.map(([code, clubId, ...teams]) => ({
      id: '1',
      code,
      clubId,
      club: { id: clubId },
      teamRole: teams.map((teamId) => ({ teamId })),
    })),
    ...more,
  } as Me;
}

describe('AuthService', () => {
  let auth: AuthService;
  let team: TeamService;

  // The token has to come first: `setToken` changes only memory, and `updateMe` then stores the
  // user together with the token it finds there.
  const signIn = (me: Me) => {
    auth.setToken('secret');
    auth.updateMe({ user: me });
  };

  beforeEach(() => {
    // The service reads the stored session while it is constructed, so the storage must be empty
    // before the first inject.
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideRouter([]), provideTranslateService()],
    });
    auth = TestBed.inject(AuthService);
    team = TestBed.inject(TeamService);
    TestBed.inject(ClubsService).setClubId('1');
  });

  it('takes over a session whose ids an earlier version stored as numbers', () => {
    const { id: _, ...me } = person([['PLA', '1']]);
    localStorage.setItem('currentUser', JSON.stringify({ token: 'secret', me: { ...me, id: 7 } }));
    // The service from `beforeEach` has already read an empty storage. Only a new instance reads
    // the session stored above.
    TestBed.resetTestingModule().configureTestingModule({
      providers: [provideHttpClient(), provideRouter([]), provideTranslateService()],
    });
    expect(TestBed.inject(AuthService).getId()).toBe('7');
  });

  it('keeps the session over a restart, and nothing of it after signing out', () => {
    signIn(person([['PLA', '1']]));
    expect(JSON.parse(localStorage.getItem('currentUser')!)).toMatchObject({ token: 'secret', me: { id: '7' } });
    auth.logout();
    expect(localStorage.getItem('currentUser')).toBeNull();
    expect(auth.isLoggedIn()).toBe(false);
    expect(auth.getId()).toBe('-1');
  });

  it.each([
    ['an empty list', []],
    ['null', null],
    ['no list', undefined],
  ])('signs in somebody without a role, for whom the platform sends %s', (_, roles) => {
    // Both `null` and `undefined` replace the list here, and `updateMe` must still derive an empty
    // `clubIds` from them.
    signIn({ ...person([]), roles } as Me);
    expect(auth.isLoggedIn()).toBe(true);
    expect(auth.getClubIds()).toEqual([]);
  });

  // The clubs are gathered before the user is cleared from memory; in the opposite order only the
  // current club would be left. Club 1 is both the current club and one of the user's, yet it is
  // asked once.
  it('gets the messages of none of its user’s clubs after signing out', async () => {
    signIn(
      person([
        ['PLA', '1'],
        ['COA', '2'],
      ]),
    );
    const deleteToken = vi.spyOn(TestBed.inject(PushMessagingService), 'deleteToken').mockResolvedValue();
    auth.logout();
    // `logout` does not return its promise, and the messaging service is imported on demand, so
    // the calls arrive later.
    await vi.waitFor(() => expect(deleteToken.mock.calls).toEqual([['1'], ['2']]));
  });

  // In order: a token whose user is not stored yet is ignored, a renewed token of user 7 is taken
  // over, user 8 is reported as the other session, and a removed session is reported as one
  // without a user.
  it.each<[stored: object | null, token: string, other: object | null]>([
    [{ token: 'new' }, 'secret', null],
    [{ token: 'new', me: { id: '7' } }, 'new', null],
    [{ token: 'new', me: { id: '8' } }, 'secret', { me: { id: '8' } }],
    [null, 'secret', { me: undefined }],
  ])('stays with its user when another tab stores %j', (stored, token, other) => {
    signIn(person([['PLA', '1']]));
    if (stored) localStorage.setItem('currentUser', JSON.stringify(stored));
    else localStorage.removeItem('currentUser');
    const text = localStorage.getItem('currentUser');
    auth.followOtherTabs();
    expect([auth.getToken(), auth.getId(), auth.otherSession()]).toEqual([token, '7', other]);
    // In the first two rows this tab still owns the stored session, so the steps below would
    // rightly change it.
    if (!other) return;
    // Neither a late response nor the end of this tab's session may change that of the other tab.
    auth.updateMe({ user: person([['PLA', '1']]) });
    auth.logout();
    expect(localStorage.getItem('currentUser')).toBe(text);
  });

  // After each write the service reads back what the device really holds. A failed write therefore
  // does not look like a change by another tab, and `followOtherTabs` leaves the session alone.
  it('keeps the session where nothing can be stored', () => {
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new Error('full');
    });
    vi.spyOn(console, 'warn').mockReturnValue();
    signIn(person([['PLA', '1']]));
    auth.followOtherTabs();
    expect([auth.getToken(), auth.getId(), auth.otherSession()]).toEqual(['secret', '7', null]);
  });

  it('counts the roles of the current club, and a super administrator everywhere', () => {
    signIn(person([['ADM', '2']]));
    expect(auth.isClubAdministrator()).toBe(false);
    expect(auth.isClubAdministrator('2')).toBe(true);
    // Unlike `isClubAdministrator`, this takes no club: the role in club 2 does not count while
    // club 1 is current.
    expect(auth.hasSomeRole(['SDM', 'ADM'])).toBe(false);
    signIn(person([['SDM', '3']]));
    expect(auth.isClubAdministrator()).toBe(true);
    expect(auth.hasSomeRole(['ACC'])).toBe(true);
    // The role permissions from `person` have NTF as false, so this answer comes from the super
    // administrator check that precedes them.
    expect(auth.hasPermission('NTF')).toBe(true);
  });

  // FAN, TFN and SFN do not count as accepted. In the second row only COA does, which gives 1.
  it.each<[RoleIn[], number]>([
    [
      [
        ['FAN', '1'],
        ['TFN', '1', '11'],
        ['SFN', '1'],
      ],
      0,
    ],
    [
      [
        ['COA', '1', '11'],
        ['TFN', '1', '12'],
      ],
      1,
    ],
  ])('counts among %j only the roles that the club has given', (roles, accepted) => {
    signIn(person(roles));
    expect(auth.isVerified()).toBe(accepted > 0);
    expect(auth.acceptedRoleIds()).toHaveLength(accepted);
  });

  it('lets everybody, nobody or the person of the page in', () => {
    // This and the next check need to run before the sign-in: "all" passes without a user, while
    // "ME" needs one.
    expect(auth.hasSomeRole(['all'])).toBe(true);
    expect(auth.hasSomeRole(['ADM', 'ME'])).toBe(false);
    signIn(person([['PLA', '1']]));
    expect(auth.hasSomeRole(['ADM', 'ME'], 'pla1')).toBe(true);
    expect(auth.hasSomeRole(['ADM', 'ME'], 'someone')).toBe(false);
  });

  it('asks of a coach whether the team being viewed is theirs', () => {
    signIn(person([['COA', '1', '11']]));
    team.setTeamId('12');
    // Without an argument the role must be in the viewed team, 12, but the coach has team 11. With
    // `false` the team is ignored.
    expect([auth.isCoach(), auth.isCoach(false)]).toEqual([false, true]);
    team.setTeamId('11');
    expect(auth.isCoach()).toBe(true);
  });

  // Only `null` falls through to the role's `true`. An explicit `false` is an answer of its own
  // and must not be overruled by the role.
  it.each([
    [false, false],
    [true, true],
    [null, true],
  ])("a person's own setting %s for publishing gives %s", (own, result) => {
    const permissions = { user: { PUB: own }, role: { PUB: true } } as unknown as Permissions;
    signIn(person([['MEM', '1']], { permissions }));
    expect(auth.hasPermission('PUB')).toBe(result);
  });

  it('sends people without consent or without a role to the page that comes first', async () => {
    const events: unknown[] = [];
    const app = TestBed.inject(AppService);
    // The bus keeps nothing for later listeners, so both subscriptions must exist before
    // `getStatusUser` broadcasts.
    app.subscribe('setClubId', (event) => events.push(event));
    app.subscribe('navigate', (event) => events.push(event));
    await expect(auth.getStatusUser(person([['MEM', '2']], { dataProtection: false }))).resolves.toBe(
      'NO_DATA_PROTECTION',
    );
    await expect(auth.getStatusUser(person([]))).resolves.toBe('NO_ROLES');
    // The first event names club 2, from the person's first role, although club 1 is current. The
    // second person has given consent, so only the lack of a role redirects them.
    expect(events).toEqual([{ id: '2', url: '/auth/dataprotection' }, { url: ['/auth/user-registration'] }]);
  });

  it('opens public addresses to everybody, and the rest to the staff for as long as they are signed in', () => {
    const routes = TestBed.inject(RoutePermissionService);
    // A function, so that each call asks again under the session of that moment. Only the last
    // address changes its answer.
    const mayOpen = () =>
      ['/', '/es/static/condiciones-de-uso', '/es/team/12', '/es/admin'].map((url) => routes.hasChildPermissions(url));
    expect(mayOpen()).toEqual([true, true, true, false]);
    signIn(person([['EDI', '1']]));
    expect(mayOpen()).toEqual([true, true, true, true]);
    auth.logout();
    expect(mayOpen()).toEqual([true, true, true, false]);
  });
});
