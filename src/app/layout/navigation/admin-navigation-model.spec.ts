/*
 * Tests the administration menu through the real navigation, club and login services, with only
 * the two counting requests replaced. `enter` stores a club and a user and then installs a fresh
 * model, after which `group` and `entry` read the outcome from `NavigationService`. The first
 * tests cover which entries appear, the later ones when the numbers on them are fetched, dropped
 * or fetched again.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, of, Subject, throwError } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiMessagesService } from '@communications/api-messages.service';
import { RecordChanges } from '@core/requests/record-changes';
import type { ClubRecord, Me, RoleCode } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { AdminNavigationModel } from './admin-navigation-model';
import type { NavigationItem } from './navigation-item';
import { InitialNavigationModel, NavigationService } from './navigation.service';

/**
 * `roleRequestPermission` is not among these, which is why usersRoleRequests is missing from the
 * accountant's expected entries.
 */
const allModules = {
  accounting: 'active',
  calendar: 'active',
  competition: 'active',
  injuries: 'active',
  inscriptions: 'active',
};

/** Summarises an entry, for example "messages (2)" or "content: publications pages …". */
const outline = ({ id, badge, children }: NavigationItem) =>
  id + (badge ? ` (${badge.title})` : '') + (children ? `: ${children.map((child) => child.id).join(' ')}` : '');

describe('AdminNavigationModel', () => {
  // This request answers with a bare number, the one for messages with a list whose length counts:
  // hence the badges 3 and 2 below. The casts let single tests answer with another shape.
  const requests = vi.fn(() => of(3) as unknown);
  const messages = vi.fn(() => of([{}, {}]) as unknown);

  // The role is tied to club 1, the id the club record also has; the model is built only once both
  // are stored.
  function enter(role: RoleCode, modules: object = allModules, type: ClubRecord['type'] = 'CLB'): void {
    const club = { id: '1', type, clubModules: modules, clubConfig: {} } as unknown as ClubRecord;
    TestBed.inject(ClubsService).setClubData(club);
    const me = { id: '7', roles: [{ code: role, clubId: '1' }] } as unknown as Me;
    TestBed.inject(AuthService).setStorageCurrentUser(me, 'token');
    // The model is created with `new`, so it needs an injection context around it to obtain its
    // services.
    const model = TestBed.runInInjectionContext(() => new AdminNavigationModel());
    TestBed.inject(NavigationService).setNavigationModel(model);
  }
  const group = () => TestBed.inject(NavigationService).getNavigationModel()[0];
  const entry = (id: string) => TestBed.inject(NavigationService).getNavigationItem(`clubAdmin.${id}`);

  beforeEach(() => {
    localStorage.clear();
    // Clearing forgets the recorded calls but keeps the default answers.
    requests.mockClear();
    messages.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        provideHttpClient(),
        provideTranslateService(),
        { provide: ApiInscriptionsService, useValue: { getInscriptionRequestCount: requests } },
        { provide: ApiMessagesService, useValue: { getMessagesAll: messages } },
      ],
    });
  });

  it.each<[RoleCode, title: string, entries: string[]]>([
    [
      'EDI',
      'global.navigation.editor',
      [
        'content: publications pages banners menu categories publicationCommentList',
        'notifications',
        'competitions: competitions competitionsGames stadiumManagement',
        'clubCalendar: calendarView',
        'clubInfo: clubSettings',
        'configClubSuperAdmin: clubDesign configClubSeo lopdConfig configClubSocial configRedirections',
      ],
    ],
    ['COA', '', ['main menu', 'season: seasonTeams usersPlayers injuries', 'notifications']],
    [
      'ACC',
      'global.navigation.accounting',
      [
        'main menu',
        'usersDatabase: usersAll usersCategories',
        'season: seasonTeams usersPlayers usersCoordinators',
        'registrations: registrationsList registrationsReceived registrationsConfig',
      ],
    ],
    ['FAN', '', []],
  ])('shows %s what the role may do', (role, title, entries) => {
    // For FAN even the season section disappears, though it names no roles: none of its links is
    // left.
    enter(role);
    expect(group().title).toBe(title);
    expect(group().children?.map(outline)).toEqual(entries);
  });

  it('follows the modules and the type of the club', () => {
    enter('ADM', {}, 'KVO');
    expect(group().children?.map(({ id }) => id)).toEqual([
      ...['main menu', 'usersDatabase', 'season', 'content', 'notifications', 'messages', 'clubInfo'],
      'configClubSuperAdmin',
    ]);
    expect(entry('clubInfo')?.children?.at(-1)?.title).toBe('global.navigation.federations');
    // An administrator may see registrations, but without the `inscriptions` module there is
    // nothing to count.
    expect(requests).not.toHaveBeenCalled();
  });

  it('tells administrators what waits, accountants only of registrations', async () => {
    enter('ADM');
    await vi.waitFor(() => expect(entry('registrations')?.badge?.title).toBe(3));
    expect(entry('messages')?.badge?.title).toBe(2);
    // Forgets the administrator's call, so that the last check concerns the accountant alone.
    messages.mockClear();
    enter('ACC');
    await vi.waitFor(() => expect(entry('registrations')?.badge?.title).toBe(3));
    expect(messages).not.toHaveBeenCalled();
  });

  it('shows no number for nothing, and none at all when one cannot be had', async () => {
    requests.mockReturnValueOnce(of({}));
    enter('ADM');
    // Once this number is there the answers have arrived, so the missing badge below is not merely
    // late.
    await vi.waitFor(() => expect(entry('messages')?.badge?.title).toBe(2));
    expect(entry('registrations')?.badge).toBeUndefined();

    messages.mockReturnValueOnce(throwError(() => new Error('500')));
    TestBed.inject(RecordChanges).announce(['message']);
    await vi.waitFor(() => expect(entry('messages')?.badge).toBeUndefined());
    // The requests mock is back to answering 3, so this shows that one failed count withholds the
    // other too.
    expect(entry('registrations')?.badge).toBeUndefined();
    // The menu itself survives the failure: twelve entries, with one of the three club sections
    // and without the one for SDM.
    expect(group().children).toHaveLength(12);
  });

  it('counts anew in another club, where nothing may wait', async () => {
    enter('ADM');
    await vi.waitFor(() => expect(entry('registrations')?.badge?.title).toBe(3));
    // Changes only the club and keeps the installed model, which has to notice by itself.
    const open = (id: string, clubModules: object) =>
      TestBed.inject(ClubsService).setClubData({
        id,
        type: 'CLB',
        clubModules,
        clubConfig: {},
      } as unknown as ClubRecord);
    // The role is held in club 1, yet a super administrator keeps the menu in clubs 2 and 3.
    const me = { id: '7', roles: [{ code: 'SDM', clubId: '1' }] } as unknown as Me;
    TestBed.inject(AuthService).setStorageCurrentUser(me, 'token');

    requests.mockReturnValueOnce(of(1));
    open('2', allModules);
    // The answer 1 differs from the default 3, so a number left over from the first club would not
    // pass.
    await vi.waitFor(() => expect(entry('registrations')?.badge?.title).toBe(1));
    open('3', { calendar: 'active' });
    await vi.waitFor(() => expect(entry('messages')?.badge).toBeUndefined());
  });

  it('counts anew where the list of what waits opens', async () => {
    enter('ADM');
    await vi.waitFor(() => expect(entry('registrations')?.badge?.title).toBe(3));
    requests.mockReturnValueOnce(of(4));
    // The answer 4 is used only if opening this page sends a new request.
    await TestBed.inject(Router).navigateByUrl('/es/admin/home');
    await vi.waitFor(() => expect(entry('registrations')?.badge?.title).toBe(4));
  });

  it('counts anew after a change, while it is in force; the latest answer counts', async () => {
    const [first, second] = [new Subject<number>(), new Subject<number>()];
    const change = () => {
      // Subscribed before the announcement, since a notice sent earlier would be missed and the
      // promise would never settle.
      const told = firstValueFrom(TestBed.inject(RecordChanges).written);
      TestBed.inject(RecordChanges).announce(['request']);
      // Runs the pending effects, so that a request caused by the change has gone out before the
      // test continues.
      return told.then(() => TestBed.tick());
    };
    // The first subject answers the count made on entering, the second the one made after the
    // change.
    requests.mockReturnValueOnce(first).mockReturnValueOnce(second);
    enter('ACC');
    await change();
    // The answers arrive in reverse order. The late 6 belongs to the older request and must not
    // replace the 5.
    second.next(5);
    first.next(6);
    await vi.waitFor(() => expect(entry('registrations')?.badge?.title).toBe(5));

    // Another model takes this one out of force, after which a change must not cause any request.
    TestBed.inject(NavigationService).setNavigationModel(new InitialNavigationModel());
    requests.mockClear();
    await change();
    expect(requests).not.toHaveBeenCalled();
  });
});
