/*
 * Checks which club the login page enters, or whether it asks for one, across web, multi-club
 * phone and single-club phone builds. Each test calls open, which sets the build and replaces
 * services before the component exists, and most then call send to submit the form. The results
 * are read from two places: entered collects the setClubId events, and navigate records the router
 * calls.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { Mock } from 'vitest';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import { AppClubConfig } from '@core/start/app-init.service';
import type { Me } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { Phone } from '@core/services/phone.service';
import LoginComponent from './login.component';

/**
 * Makes one role for each argument, so a repeated id means several roles in the same club. The
 * cast covers the fields of Me that are left out.
 */
const memberOf = (...clubs: string[]) =>
  ({ id: '7', roles: clubs.map((clubId) => ({ clubId, club: { id: clubId } })) }) as Me;

const web = { app: false, isClub: false };
const genericPhone = { app: true, isClub: false };
const clubPhone = { app: true, isClub: true };

describe('LoginComponent', () => {
  // Copied before any test runs, because open writes into the shared environment object and
  // afterEach restores it from here.
  const usual = { ...environment };
  let entered: unknown[];
  let navigate: Mock<GlobalVars['navigate']>;

  // The order matters: the component reads its club and starts the phone's session check while it
  // is being constructed, so prepare must run before createComponent.
  function open(build: Partial<typeof environment>, prepare: () => void = () => undefined) {
    Object.assign(environment, build);
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideRouter([]), provideTranslateService()],
    });
    // The component turns this number into text, which is why the single-club cases expect '9'.
    // With null it falls back to the current club.
    TestBed.inject(AppClubConfig).clubId = build.isClub ? 9 : null;
    TestBed.inject(Phone).ready = () => Promise.resolve();
    TestBed.inject(AppService).subscribe('setClubId', (event) => entered.push(event));
    TestBed.inject(GlobalVars).navigate = navigate = vi.fn(async () => true);
    prepare();
    return TestBed.createComponent(LoginComponent);
  }

  // Setting a value fires no event, so each input is given one for the form to notice the text.
  // The method returns without waiting for the sign-in, hence the waitFor in its callers.
  async function send(fixture: ComponentFixture<LoginComponent>): Promise<void> {
    await fixture.whenStable();
    const page: HTMLElement = fixture.nativeElement;
    for (const input of page.querySelectorAll('input')) {
      input.value = 'x';
      input.dispatchEvent(new Event('input'));
    }
    page.querySelector('form')!.dispatchEvent(new Event('submit'));
  }

  beforeEach(() => {
    localStorage.clear();
    entered = [];
  });

  afterEach(() => Object.assign(environment, usual));

  // Three roles in club 2 count as one club, so it is entered directly. In the single-club build
  // the roles in 2 and 3 are passed over for its own club 9.
  it.each([
    ['the club of all the roles', web, ['2', '2', '2'], '2'],
    ['the club of a single-club build, wherever the roles lie', clubPhone, ['2', '3'], '9'],
  ])('enters %s', async (_, build, clubs, id) => {
    const fixture = open(build);
    TestBed.inject(ApiAuthService).login = () => Promise.resolve(memberOf(...clubs));
    await send(fixture);
    await vi.waitFor(() => expect(entered).toEqual([{ id, url: '/' }]));
  });

  it('lets people with roles in several clubs choose among them', async () => {
    const fixture = open(web);
    TestBed.inject(ApiAuthService).login = () => Promise.resolve(memberOf('1', '2', '1'));
    await send(fixture);
    const page = ['/auth/select-club', { queryParams: { fromLogin: true }, info: {} }];
    await vi.waitFor(() => expect(navigate.mock.calls).toEqual([page]));
    expect(entered).toEqual([]);
  });

  // The id is left out when the current club is '-1', and also in the multi-club phone
  // application, even though club 1 is current there.
  it.each([
    ['on the web, while a club is current', web, '1', '1'],
    ['not on the web without a club', web, '-1', undefined],
    ['never in the phone application for every club', genericPhone, '1', undefined],
  ])('names the club of a sign-in %s', async (_, build, current, clubId) => {
    const fixture = open(build, () => TestBed.inject(ClubsService).setClubId(current));
    const login = vi.spyOn(TestBed.inject(ApiAuthService), 'login').mockResolvedValue(memberOf('1'));
    await send(fixture);
    await vi.waitFor(() => expect(login).toHaveBeenCalled());
    expect(login.mock.calls[0][0].clubId).toBe(clubId);
  });

  // The last two columns are the clubs entered and the number of navigations. A stored '4' is
  // entered with no navigation, while nothing stored means one navigation to the club list. The
  // single-club build enters 9 without consulting the storage.
  it.each([
    ['the club entered last', genericPhone, '4', [{ id: '4', url: '/' }], 0],
    ['the choice of a club when none was', genericPhone, null, [], 1],
    ['its own club', clubPhone, null, [{ id: '9', url: '/' }], 0],
  ])('on a phone with a session goes on to %s', async (_, build, stored, clubs, choices) => {
    const fixture = open(build, () => {
      TestBed.inject(AuthService).setToken('secret');
      if (stored) localStorage.setItem('current_club_id', stored);
    });
    await fixture.whenStable();
    expect(entered).toEqual(clubs);
    expect(navigate).toHaveBeenCalledTimes(choices);
  });
});
