/*
 * Drives the password reset page from its rendered form to the resulting navigation, with the API
 * calls mocked. Before each test the URL names account 7, club 1 is current, a link token is
 * stored and both basic calls succeed. The helper open then loads the account and fills in the
 * form, and its send submits it. The dataProtection flag selects the flow: true for a plain reset,
 * false for the activation of a new account, which also stores details and signs in. Two tests let
 * a step fail once and send again, to prove that finished steps are not repeated.
 */
import { HttpErrorResponse, provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of, Subject, throwError } from 'rxjs';
import type { Mock } from 'vitest';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Me, UserDetailsRow, UserRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { LinkToken } from '@core/services/link-token.service';
import PassResetComponent from './pass-reset.component';

/**
 * Builds the error anew for each subscriber. A status of 0 is how Angular reports a request that
 * got no response.
 */
const refusal = (status: number, message: string) =>
  throwError(() => new HttpErrorResponse({ status, error: { message } }));

describe('PassResetComponent', () => {
  const account = { id: '7', username: 'ana', firstName: 'Ana', lastName: 'Gil', birthdate: '1990-01-01' };
  let users: ApiUsersService;
  let navigate: Mock<GlobalVars['navigate']>;

  beforeEach(() => {
    localStorage.clear();
    const snapshot = { queryParamMap: convertToParamMap({ tuserId: '7' }) };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideRouter([]),
        provideTranslateService(),
        { provide: ActivatedRoute, useValue: { snapshot } },
      ],
    });
    // Roles are compared with this club further down: a role in club 1 means the user is already
    // in the right place.
    TestBed.inject(ClubsService).setClubId('1');
    TestBed.inject(LinkToken).put('pass-reset', 'secret');
    TestBed.inject(GlobalVars).navigate = navigate = vi.fn(async () => true);
    users = TestBed.inject(ApiUsersService);
    vi.spyOn(users, 'acceptMailValidation').mockReturnValue(of({}));
    vi.spyOn(users, 'resetPassword').mockReturnValue(of({}));
  });

  // The account must be mocked before the component is created, and the form filled only after the
  // page has become stable, when its inputs exist.
  async function open(dataProtection: boolean, birthdate = account.birthdate) {
    const stored = { ...account, birthdate, dataProtection } as UserRecord;
    vi.spyOn(users, 'getUserByIdWithToken').mockReturnValue(of([stored]));
    const fixture = TestBed.createComponent(PassResetComponent);
    await fixture.whenStable();
    const page: HTMLElement = fixture.nativeElement;
    for (const input of page.querySelectorAll<HTMLInputElement>('input[type=password]')) {
      input.value = 'new one';
      input.dispatchEvent(new Event('input'));
    }
    // Optional, because a page without a checkbox is accepted too.
    page.querySelector<HTMLInputElement>('input[type=checkbox]')?.click();
    const send = async () => {
      page.querySelector('form')!.dispatchEvent(new Event('submit'));
      await fixture.whenStable();
      // Waits until no submit button is disabled, so the expectations after send see a finished
      // attempt. A button that stays disabled fails the test.
      await vi.waitFor(() => expect(page.querySelector('[type=submit]:disabled')).toBeNull());
    };
    return { fixture, page, send };
  }

  it('does not set the same password twice when only the step behind it failed', async () => {
    const { page, send } = await open(true);
    // Set after open, so it hits the first call made by sending. The second attempt falls back to
    // the success set up in beforeEach.
    vi.mocked(users.acceptMailValidation).mockReturnValueOnce(refusal(500, 'EINTERNAL'));
    await send();
    expect(page.querySelector('[role=alert]')).not.toBeNull();
    expect(navigate).not.toHaveBeenCalled();
    await send();
    // The count spans both attempts, so a second reset would fail here.
    expect(users.resetPassword).toHaveBeenCalledTimes(1);
    expect(navigate).toHaveBeenCalledWith('/auth/pass-changed', expect.anything());
  });

  // The last name in each list is the step that fails at first. For the adult editUser fails and
  // is repeated. For the child editUser succeeds, sendMailRegistration fails, and the second
  // attempt repeats only the mail.
  it.each([
    ['an adult', '1990-01-01', ['editUser', 'editUser']],
    ["a child's guardian", '2020-01-01', ['editUser', 'sendMailRegistration', 'sendMailRegistration']],
  ])('goes on where the activation for %s has stopped', async (_, birthdate, expected) => {
    const calls: string[] = [];
    for (const name of ['editUser', 'sendMailRegistration'] as const) {
      vi.spyOn(users, name).mockImplementation(() => {
        // Must be determined before the push, which would otherwise make every call look like a
        // repeated one.
        const isFirst = !calls.includes(name);
        calls.push(name);
        return isFirst && name === expected.at(-1) ? refusal(0, '') : of({} as UserDetailsRow);
      });
    }
    const login = vi.spyOn(TestBed.inject(ApiAuthService), 'login').mockResolvedValue({} as Me);
    vi.spyOn(TestBed.inject(AuthService), 'getStatusUser').mockResolvedValue({} as Me);
    vi.spyOn(TestBed.inject(AuthService), 'isClubUser').mockReturnValue(true);
    const { page, send } = await open(false, birthdate);
    await send();
    expect(page.querySelector('[role=alert]')).not.toBeNull();
    await send();
    expect(calls).toEqual(expected);
    expect(page.querySelector('[role=alert]')).toBeNull();
    expect(users.resetPassword).toHaveBeenCalledTimes(1);
    // The last check of the link comes before its use.
    expect(vi.mocked(users.acceptMailValidation).mock.calls.filter(([body]) => !body.onlyCheck)).toHaveLength(1);
    // The adult's list has 2 entries and expects a sign-in with each attempt. The child's has 3
    // and expects a single sign-in, as the second attempt only sends the mail.
    expect(login).toHaveBeenCalledTimes(expected.length === 2 ? 2 : 1);
  });

  it('stores the details of a new account although its page has been left', async () => {
    // A Subject holds the answer back until the test releases it, which allows the page to be
    // destroyed while the request is under way.
    const response = new Subject<Record<string, string>>();
    vi.mocked(users.resetPassword).mockReturnValue(response);
    const login = vi.spyOn(TestBed.inject(ApiAuthService), 'login').mockResolvedValue({} as Me);
    const edit = vi.spyOn(users, 'editUser').mockReturnValue(of({} as UserDetailsRow));
    vi.spyOn(TestBed.inject(AuthService), 'getStatusUser').mockResolvedValue('NO_ROLES');
    const { fixture, page } = await open(false);
    page.querySelector('form')!.dispatchEvent(new Event('submit'));
    fixture.destroy();
    response.next({});
    response.complete();
    // Work bound to the component's lifetime would have ended with destroy, and this call would
    // never come.
    await vi.waitFor(() => expect(edit.mock.lastCall?.[1]).toMatchObject({ firstName: 'Ana', dataProtection: true }));
    expect(login.mock.lastCall?.[0].credentials).toMatchObject({ username: 'ana' });
  });

  it("leads a child to the page that tells of the guardian's part", async () => {
    const { send } = await open(true);
    // The refusal comes from the acceptance of the link, and its message marks the user as under
    // age.
    vi.mocked(users.acceptMailValidation).mockReturnValueOnce(refusal(401, 'EUSERUNDERAGE'));
    await send();
    expect(navigate).toHaveBeenCalledWith('/auth/user-validation', { queryParams: { mailValidatedMinor: true } });
  });

  // Club 1 is current, so a role there leads to a plain navigation home. A role in club 5 enters
  // that club through the setClubId event instead, and without roles neither happens. Rows without
  // a fourth column expect no club to be entered.
  it.each([
    ['goes home', [{ clubId: '1' }], [['/']]],
    ['leaves someone without a role to the page that comes first', [], []],
    ['enters the club of the account, if another one is open', [{ clubId: '5' }], [], [{ id: '5', url: '/' }]],
  ])('opens an account, signs in and %s', async (_, roles, pages, clubs = []) => {
    const entered: object[] = [];
    TestBed.inject(AppService).subscribe('setClubId', (club) => entered.push(club));
    const me = { id: '7', roles } as unknown as Me;
    vi.spyOn(TestBed.inject(ApiAuthService), 'login').mockImplementation(async () => {
      // The status and role checks are not mocked in this test, so the mocked sign-in has to store
      // the user for them to read.
      TestBed.inject(AuthService).updateMe({ user: me });
      return me;
    });
    const edit = vi.spyOn(users, 'editUser').mockReturnValue(of({} as UserDetailsRow));
    const { send } = await open(false);
    await send();
    // The whole body is compared, so sending the id or username along would fail.
    expect(edit.mock.calls[0][1]).toEqual({
      firstName: 'Ana',
      lastName: 'Gil',
      birthdate: '1990-01-01',
      dataProtection: true,
    });
    expect(navigate.mock.calls).toEqual(pages);
    expect(entered).toEqual(clubs);
  });
});
