/*
 * Renders dialog contents in `TestBed` and plays the server through `HttpTestingController`.
 * `show` sets up the providers and stubs, creates the component and returns helpers that wait for
 * a request, fill in a field or submit the form. A spec answers requests in the order in which the
 * component sends them, since a later step often starts only after an earlier answer. Outcomes are
 * read from request bodies, the rendered text and the `close` spy.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { Provider, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialog } from '@angular/material/dialog';
import { MatSelectHarness } from '@angular/material/select/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of, Subject } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiUserCategoryService } from '@communications/api-user-category.service';
import type { ClubRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { dialogThatClosesWith, provideOpenDialog } from '@shared/dialogs/testing/open-dialog-ref';
import { UserCategoryAddUserDialogComponent } from './categories/user-category-add-user-dialog.component';
import { UserCreateDialogComponent } from './pick/user-create-dialog.component';
import { UsersTableInfoNotificationsComponent } from './recipients/users-table-info-notifications.component';
import { UsersTableInfoComponent } from './recipients/users-table-info.component';
import { UserListRolAsignDialogComponent } from './roles/user-list-rol-asign-dialog.component';
import { UserPlayerInfoDialogComponent } from './sports-data/user-player-info-dialog.component';

/** Shows a dialog's component. Every confirmation and notice that it opens is accepted at once. */
function show(component: Type<unknown>, data: unknown, ...providers: Provider[]) {
  const close = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      ...[provideHttpClient(), provideHttpClientTesting(), provideRouter([]), provideTranslateService()],
      provideOpenDialog(close),
      { provide: MAT_DIALOG_DATA, useValue: data },
      ...providers,
    ],
  });
  // The spies go in before `createComponent`, because a component's field initialisers already run
  // during creation. `of(true)` emits on subscription, so a confirmation needs no further step in
  // the spec.
  vi.spyOn(TestBed.inject(MatDialog), 'open').mockReturnValue(dialogThatClosesWith(of(true)));
  vi.spyOn(TestBed.inject(AuthService), 'isCoordinatorOf').mockReturnValue(true);
  // Gives the ids `s0` and `s1`, which the team spec looks for as `sectionId=s0` and
  // `sectionId=s1`.
  const section = ['Baloncesto', 'Fútbol'].map((name, index) => ({ id: `s${index}`, name }));
  vi.spyOn(TestBed.inject(ClubsService), 'getClubData').mockReturnValue({ section } as ClubRecord);
  const fixture = TestBed.createComponent(component);
  const element: HTMLElement = fixture.nativeElement;
  const http = TestBed.inject(HttpTestingController);
  // Each try first runs change detection and effects, then the check. `vi.waitFor` tries again
  // only when the check throws, so a check that returns false or undefined ends the wait.
  const until = <T>(check: () => T) => vi.waitFor(() => (TestBed.tick(), check()));
  // While the field is not rendered yet, `find` gives undefined and the next `querySelector`
  // throws, which makes `until` try again. No translations are loaded, so labels are found by
  // their translation keys.
  const field = (label: string) =>
    until(() =>
      [...element.querySelectorAll('mat-form-field')]
        .find((one) => one.textContent.includes(label))!
        .querySelector('input')!,
    );
  return {
    close,
    element,
    http,
    until,
    fixture,
    // `expectOne` throws unless exactly one open request matches, and takes the match off the open
    // list. The same pattern can therefore be awaited again for a later request, as the specs do
    // when a save reads the data anew.
    request: (path: RegExp) => until(() => http.expectOne(({ url }) => path.test(url))),
    // Dispatching the event reaches the form's handler even if the submit button is disabled, so
    // the specs test the handler's own refusal.
    submit: () => element.querySelector('form')!.dispatchEvent(new Event('submit')),
    async type(label: string, text: string) {
      const input = await field(label);
      input.value = text;
      input.dispatchEvent(new Event('input'));
      TestBed.tick();
    },
  };
}

it('creates a user only from valid fields, and stays open if the platform refuses the line', async () => {
  const { close, element, http, request, submit, type, until } = show(UserCreateDialogComponent, { selectUser: true });
  // The dialog asks for existing users first. With none found, the spec goes on through the button
  // that creates one.
  (await request(/\/users\?/)).flush([]);
  const isCreation = (button: Element) => button.textContent.includes('create-user');
  await until(() => [...element.querySelectorAll('button')].find(isCreation)!.click());
  await type('inscription.name', 'Gianna');
  await type('placeholder.surname', 'Rossi');
  // Eight digits bring up the phone error, and the nine of `061234567` below pass.
  await type('placeholder.phone', '06123456');
  expect(element.textContent).toContain('global.validator.phone');
  submit();
  // `expectNone` looks only at this moment and does not wait.
  http.expectNone(({ method }) => method === 'POST');

  await type('placeholder.phone', '061234567');
  submit();
  const refused = await request(/registrationcsv/);
  // The upload is base64 text with a header line, so index 1 is the user. Of its nine columns, the
  // name, surname and phone are filled, and the phone keeps its leading zero.
  expect(atob(refused.request.body.csv).split('\n')[1]).toBe('Gianna;Rossi;;;;061234567;;;');
  // The refusal comes in a successful response, so the dialog has to read `failed` and cannot rely
  // on an HTTP error.
  refused.flush({ usersCorrect: [], failed: [{ error: 'Ya existe' }] });
  await until(() => expect(element.textContent).toContain('Ya existe'));
  expect(close).not.toHaveBeenCalled();

  await type('placeholder.email', 'g@correo.example');
  element.querySelector<HTMLElement>('mat-checkbox input')!.click();
  submit();
  (await request(/registrationcsv/)).flush({ usersCorrect: [{ id: '7' }] });
  // The mail request is left unanswered, yet `close` is expected right after it: the dialog does
  // not wait for the mail.
  expect((await request(/registration\/mail/)).request.body).toEqual({ ids: ['7'] });
  expect(close).toHaveBeenCalledWith({ status: true, userId: '7', user: { id: '7' } });
});

it("saves a player's height without losing hidden positions, or what another team has changed", async () => {
  // The position is set, but the team has no section in the answer below, so the form has no
  // positions to show. The value `3` must still come back in the saved body.
  const playerOne = { teamId: '11', number: 4, position: '3', sportsName: '' };
  const info = { id: '7', playerOne, userDataSeason: [{ weight: 0, equipment: { sizeShirt: 'M' } }] };
  const { close, http, request, submit, type, until } = show(UserPlayerInfoDialogComponent, { info });
  (await request(/teams\/11$/)).flush({ sectionId: null });
  (await request(/teams\/11\/players$/)).flush([info]);
  // A negative height and one typed in metres are both refused, so neither submit may lead to a
  // PUT.
  for (const height of ['-3', '1.80']) {
    await type('common.height', height);
    submit();
  }
  http.expectNone(({ method }) => method === 'PUT');

  await type('common.height', '180.5');
  await type('common.weight', '62.5');
  await type('common.dorsal', '');
  submit();
  // Stands for a change made elsewhere while the dialog was open: the shirt went from M to L and a
  // wingspan of 185 was added. The save has to start from this record and not from `info`.
  const stored = { ...info, userDataSeason: [{ weight: 0, wingspan: 185, equipment: { sizeShirt: 'L' } }] };
  (await request(/teams\/11\/players$/)).flush([stored]);
  const saving = await request(/teams\/11\/players\/7$/);
  // Typed values are converted: height 180.5 is sent as 180 and weight 62.5 as 62500. The emptied
  // number and the empty `sportsName` become null, while wingspan and shirt size come from the
  // fresh record. The season data arrives as an array and is sent as a single object.
  expect(saving.request.body).toMatchObject({
    playerOne: { number: null, position: '3', secondPosition: null, sportsName: null },
    userDataSeason: {
      ...{ height: 180, weight: 62500, wingspan: 185, laterality: null },
      equipment: { sizeShirt: 'L', sizeTrouser: null },
    },
  });
  // Unlike `of(true)`, a subject keeps the notice open until the spec emits. It must replace the
  // stub before the PUT is answered, because that answer opens the notice.
  const notice = new Subject<true>();
  const { open } = TestBed.inject(MatDialog);
  vi.mocked(open).mockReturnValue(dialogThatClosesWith(notice));
  saving.flush({});
  await until(() => expect(open).toHaveBeenCalled());
  // The dialog is still behind the notice, where a second click must not save again.
  submit();
  http.expectNone(({ method }) => method === 'PUT');
  notice.next(true);
  await until(() => expect(close).toHaveBeenCalledWith({ saved: true }));
});

it('puts players on a team of the section chosen last, and leaves the current team alone', async () => {
  const season = { id: '2', title: '26/27' };
  const shown = {
    getCurrentSeason: async () => season,
    getSeasonToShow: async () => season,
    getOwnSeasons: async () => [season],
  };
  const seasons = { provide: ApiSeasonsService, useValue: { getSeasons: () => of([season]), ...shown } };
  const data = { users: [{ id: '7' }, { id: '8' }], onlyPlayer: true };
  const { close, element, request, submit, until } = show(UserListRolAsignDialogComponent, data, seasons);
  // Left unanswered on purpose, so that it is still running when the other section is chosen.
  const slow = await request(/sectionId=s0/);
  element.querySelector<HTMLElement>('mat-select')!.click();
  // Material renders the options in an overlay outside the component, hence `document` and not
  // `element`. Index 1 is the section `s1`.
  await until(() => document.querySelectorAll<HTMLElement>('mat-option')[1].click());
  const teams = [{ ClubId: '-1', team: { id: '16', editableName: 'Sala', febName: 'FS' } }];
  (await request(/sectionId=s1/)).flush(teams);
  // Without the cancellation, a late answer for `s0` could replace the teams of `s1`.
  expect(slow.cancelled).toBe(true);

  await until(() => expect(element.textContent).toContain('Sala'));
  submit();
  // Submitting reads the section's teams once more before anything is saved.
  (await request(/sectionId=s1/)).flush(teams);
  const saving = await request(/teams\/16\/players$/);
  // Both users go in one request.
  expect(saving.request.body).toEqual({ id: ['7', '8'] });
  saving.flush({});
  await until(() => expect(close).toHaveBeenCalledWith(true));
  // The players went to team 16, and the current team id must still read `-1`.
  expect(TestBed.inject(TeamService).getTeamId()).toBe('-1');
});

it('offers a user the categories that they lack, and closes with the linked one', async () => {
  const [bar, board] = [
    { id: '1', name: 'Bar' },
    { id: '2', name: 'Junta' },
  ];
  const api = { getUserCategories: () => of([bar, board]), linkUserToCategory: vi.fn(() => of({})) };
  // The user already has category 1, so only `Junta` is left to offer, after the entry for adding
  // a new one.
  const data = { user: { id: '7' }, categories: [{ id: '1' }] };
  const { close, fixture, submit, until } = show(UserCategoryAddUserDialogComponent, data, {
    provide: ApiUserCategoryService,
    useValue: api,
  });
  const select = await TestbedHarnessEnvironment.loader(fixture).getHarness(MatSelectHarness);
  await select.open();
  const options = await select.getOptions();
  expect(await Promise.all(options.map((option) => option.getText()))).toEqual(['module.user.add_tag', 'Junta']);
  await options[1].click();
  submit();
  await until(() => expect(close).toHaveBeenCalledWith(board));
  expect(api.linkUserToCategory).toHaveBeenCalledWith('7', '2');
});

it('asks for nobody when there are no recipients', async () => {
  const { element, http, until } = show(UsersTableInfoComponent, { users: [] });
  // Waiting for the table gives the component time to send a request, so that `verify`, which
  // fails on an open one, proves something.
  await until(() => expect(element.querySelector('app-zaldek-table')).not.toBeNull());
  http.verify();
});

it('marks how a notification reached each user', async () => {
  const data = { users: ['7', '8'], pushUsers: ['7'], mailUsers: ['7', '8'] };
  const { element, request, until } = show(UsersTableInfoNotificationsComponent, data);
  (await request(/users\?id=7,8$/)).flush([{ id: '7' }, { id: '8' }]);
  // Reads the last part of each title's key, after the final underscore. User 7 is in both lists
  // and gets `push` and `mail`, user 8 only `mail`.
  const marksOf = (cell: Element) => [...cell.children].map((mark) => mark.getAttribute('title')?.split('_').at(-1));
  await until(() =>
    expect([...element.querySelectorAll('app-delivery-marks')].map(marksOf)).toEqual([['push', 'mail'], ['mail']]),
  );
});
