/*
 * Renders two components against a simulated HTTP backend: the quick edit dialog and the box of a
 * person's games. In the dialog's test, requests wait until the test answers them, so its steps
 * must follow the order in which the dialog asks. The `close` spy stands for the closing of the
 * dialog.
 */
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { environment } from '@environments/environment';
import { UserTeamsGamesBoxComponent } from '../profile/teams/user-teams-games-box.component';
import { UserEditDialogComponent } from '../settings/user-edit-dialog.component';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideOpenDialog } from '@shared/dialogs/testing/open-dialog-ref';

const close = vi.fn();

beforeEach(() => {
  const user = { id: '7', username: 'vega', firstName: 'Vega', lastName: null, email: environment.placeholderEmail };
  TestBed.configureTestingModule({
    providers: [
      ...[provideHttpClient(), provideHttpClientTesting(), provideRouter([]), provideTranslateService()],
      provideOpenDialog(close),
      { provide: MAT_DIALOG_DATA, useValue: { user } },
    ],
  });
});

it('saves the quick edit, and stays open on a taken name', async () => {
  const element: HTMLElement = TestBed.createComponent(UserEditDialogComponent).nativeElement;
  const http = TestBed.inject(HttpTestingController);
  // `expectOne` throws while the request has not gone out yet, and `waitFor` tries again until it
  // has. The comma expression renders first, so that the query sees the current state.
  const answerRead = async () => {
    (await vi.waitFor(() => http.expectOne(({ method }) => method === 'GET'))).flush([
      { id: '7', username: 'vega', firstName: 'Vega', lastName: null, email: environment.placeholderEmail },
    ]);
    await vi.waitFor(() => expect((TestBed.tick(), element.querySelector('form'))).toBeTruthy());
  };
  // A submission reads the person again before it writes, so the GET has to be answered before the
  // PATCH can appear.
  const submit = async () => {
    TestBed.tick();
    element.querySelector('form')!.dispatchEvent(new Event('submit'));
    await answerRead();
    return vi.waitFor(() => http.expectOne(({ method }) => method === 'PATCH'));
  };
  TestBed.tick();
  await answerRead();
  const username = element.querySelector<HTMLInputElement>('input[placeholder$=write_username]')!;
  username.value = 'vega_7';
  username.dispatchEvent(new Event('input'));
  const refused = await submit();
  // The placeholder address and the empty surname are not sent.
  expect(refused.request.body).toEqual({ firstName: 'Vega', username: 'vega_7', clubId: '-1' });
  refused.flush({}, { status: 409, statusText: 'Conflict' });
  await vi.waitFor(() => expect((TestBed.tick(), element.textContent)).toContain('username_conflict'));
  (await submit()).flush({ id: '7' });
  // Exactly one call also proves that the refused attempt did not close the dialog.
  await vi.waitFor(() => expect(close).toHaveBeenCalledExactlyOnceWith({ id: '7' }));
});

it('lists games by UTC day up to the day before the end', () => {
  const game = (id: string, date: string, more = {}) => ({ id, date, localTeam: {}, visitorTeam: {}, ...more });
  const fixture = TestBed.createComponent(UserTeamsGamesBoxComponent);
  // Games 1 and 2 share 2 March in UTC, hence one heading, though a zone ahead of UTC would split
  // them. Game 3 falls on the end day and is left out. The two remaining games give four scores,
  // and the absent side shows its mark in place of the stored 20.
  const games = [
    game('1', '2026-03-02T23:30:00Z', { status: 'teamNotShowed', localScore: 20, localNotShowed: true }),
    game('2', '2026-03-02T00:30:00Z'),
    game('3', '2026-03-08T10:00:00Z'),
  ];
  for (const [name, value] of Object.entries({
    games,
    fromDate: '2026-03-01T00:00:00Z',
    toDate: '2026-03-08T00:00:00Z',
  }))
    fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  const element: HTMLElement = fixture.nativeElement;
  expect(element.querySelectorAll('h3')).toHaveLength(1);
  expect([...element.querySelectorAll('b')].map((score) => score.textContent)).toEqual([
    'module.games.absent_abv',
    '-',
    '-',
    '-',
  ]);
  expect(element.textContent).toContain('module.games.absent');
});
