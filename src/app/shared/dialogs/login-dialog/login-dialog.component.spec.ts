/*
 * Fills in the login dialog through Material harnesses, answers its token request from a mock
 * backend and checks what the dialog shows and resolves with. A test opens the dialog, types,
 * submits, then claims the request and flushes an answer; only after that does the shared result
 * promise settle. The order matters, because the request does not exist until the password has
 * been encrypted. Messages are matched by translation key, since no translations are loaded.
 */
import type { HarnessLoader } from '@angular/cdk/testing';
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ApplicationRef, Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MatDialogHarness } from '@angular/material/dialog/testing';
import { MatInputHarness } from '@angular/material/input/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { Me } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { openDialog } from '@shared/dialogs/open-dialog';
import { LoginDialogComponent } from './login-dialog.component';
import type { LoginDialogData } from '../open-dialogs';

@Component({ template: '' })
class PageComponent {}

/**
 * Signs in without further steps: data protection is accepted and there is a role, in the same
 * club that the redirect test names. The test with two outcomes replaces one of these at a time.
 */
const ana = { id: '7', username: 'ana', dataProtection: true, roles: [{ code: 'FAN', clubId: '1' }] } as unknown as Me;

describe('LoginDialogComponent', () => {
  let loader: HarnessLoader;
  let http: HttpTestingController;
  let result: Promise<unknown>;

  beforeEach(() => {
    // Stored values outlive the test module, so what one sign-in leaves behind could reach the
    // next test.
    localStorage.clear();
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideRouter([{ path: '**', component: PageComponent }]),
        provideTranslateService(),
      ],
    });
    loader = TestbedHarnessEnvironment.documentRootLoader(TestBed.createComponent(PageComponent));
    http = TestBed.inject(HttpTestingController);
  });

  // Fails a test that leaves a request unclaimed, which also covers the empty form that must send
  // nothing.
  afterEach(() => http.verify());

  // Keeps the promise instead of awaiting it, because it settles after the form has been filled in
  // and answered. Each call replaces result.
  const open = (data: LoginDialogData = {}) => {
    result = openDialog(TestBed.inject(Injector), LoginDialogComponent, data);
  };
  const submit = async () => (await loader.getHarness(MatButtonHarness.with({ selector: '[type=submit]' }))).click();
  const type = async (id: string, text: string) =>
    (await loader.getHarness(MatInputHarness.with({ selector: `#${id}` }))).setValue(text);
  /** Waits, because the password is encrypted before the request is sent. */
  const request = () => vi.waitFor(() => http.expectOne(({ url }) => url.endsWith('/auth/localEncrypt/token')));
  const answer = async (user: Me) => (await request()).flush({ token: 'secret', user, userPermissions: {} });
  const shown = async () => (await loader.getHarness(MatDialogHarness)).getText();
  const hasCloseMark = async () =>
    !!(await loader.getHarnessOrNull(MatButtonHarness.with({ selector: '[aria-label="global.common.close"]' })));

  it('asks for both fields before it sends anything', async () => {
    open();
    await submit();
    expect((await shown()).match(/global\.validator\.required/g)).toHaveLength(2);
  });

  it('sends the fixed name and no club while none is chosen, and hands back who signed in', async () => {
    open({ dataQuery: { username: 'ana' } });
    expect(await (await loader.getHarness(MatInputHarness.with({ selector: '#username' }))).isDisabled()).toBe(true);
    await type('password', 'club1234');
    await submit();
    const sent = await request();
    // The password goes out as an object of salt, iv and ciphertext, whose values the test does
    // not predict. A clubId with a value would fail this comparison.
    expect(sent.request.body).toEqual({
      credentials: {
        username: 'ana',
        password: { salt: expect.any(String), iv: expect.any(String), ciphertext: expect.any(String) },
      },
    });
    sent.flush({ token: 'secret', user: ana, userPermissions: {} });
    expect(await result).toMatchObject({ signedIn: true, user: { id: '7' } });
    expect(JSON.stringify(await result)).not.toContain('club1234');
  });

  it('cannot be closed while it sends, tells a refusal, and forgets it at the next attempt', async () => {
    TestBed.inject(ClubsService).setClubId('3');
    open();
    await type('username', 'ana');
    await type('password', 'wrong');
    await submit();
    // Checked before the request is answered, while the attempt is still pending.
    expect(await hasCloseMark()).toBe(false);
    const sent = await request();
    expect(sent.request.body.clubId).toBe('3');
    sent.flush({}, { status: 401, statusText: 'Unauthorized' });
    expect(await shown()).toContain('global.alert.incorrect-data');
    expect(await hasCloseMark()).toBe(true);
    // The fields still hold their text, so submitting again is enough to start the second attempt.
    await submit();
    expect(await shown()).not.toContain('global.alert.incorrect-data');
    // A network failure carries no 401 status, so a general message appears in place of the one
    // about incorrect data.
    (await request()).error(new ProgressEvent('error'));
    expect(await shown()).toContain('module.club_settings.general_save_error');
  });

  it('closes for people who must go elsewhere first, also where nobody can close it by hand', async () => {
    // Each entry overrides part of ana: without accepted data protection the dialog still reports
    // a sign-in, and without roles it hands back undefined.
    const outcomes: [Partial<Me>, object | undefined][] = [
      [{ dataProtection: false }, { signedIn: true }],
      [{ roles: [] }, undefined],
    ];
    for (const [lack, expected] of outcomes) {
      open({ isRolRequest: true });
      expect(await hasCloseMark()).toBe(false);
      await type('username', 'ana');
      await type('password', 'club1234');
      await submit();
      await answer({ ...ana, ...lack });
      // toMatchObject needs an object, so the undefined outcome has its own check.
      if (expected) expect(await result).toMatchObject(expected);
      else expect(await result).toBeUndefined();
    }
  });

  it.each([
    ['/games?day=2', '/es/games?day=2'],
    ['https://example.org/games', '/'],
    ['//example.org', '/'],
    [null, '/'],
  ])('after signing in to a named club, the address %s leads to %s', async (url, expected) => {
    // A path within the site gets /es in front, so /games?day=2 becomes /es/games?day=2. A full
    // address, one starting with two slashes, which a browser would read as another host, and a
    // missing one leave the router at /, which is also its url before any navigation.
    open({ clubId: '1', isRedirect: true, dataQuery: { username: 'ana', url } });
    await type('password', 'club1234');
    await submit();
    await answer(ana);
    await result;
    // The navigation may still be running when the dialog has closed, so the url is read after the
    // application has settled.
    await TestBed.inject(ApplicationRef).whenStable();
    expect(TestBed.inject(Router).url).toBe(expected);
  });
});
