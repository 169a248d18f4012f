/*
 * Drives the form that creates a member through its rendered template and a real submit event,
 * with the API calls of one service replaced by spies. Each test calls open() with a URL fragment,
 * the answer to the confirmation and the page's user, then send() with form values, and checks the
 * text shown and the calls made. The guardian link fails throughout, so no test here reaches the
 * end of a successful creation.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { ActivatedRoute, provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { UserRecord } from '@core/records';
import { UserService } from '@core/services/user.service';
import { dialogThatClosesWith } from '@shared/dialogs/testing/open-dialog-ref';
import type { Submission } from '@shared/forms/submission';
import TeamMembersAddNewSharedComponent from './team-members-add-new-shared.component';

const child = { id: '7', username: 'leo' } as UserRecord;

async function open(fragment: string, agrees = true, pageUser = child) {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideRouter([]),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { fragment: of(fragment), snapshot: { data: {} } } },
    ],
  });
  TestBed.inject(UserService).setData(pageUser);
  const api = TestBed.inject(ApiUsersService);
  // The first entry's username merely begins like "leo", so a lookup that took the first result or
  // a partial match would link user 8 instead of 7.
  vi.spyOn(api, 'getPublicUserInfo').mockReturnValue(of([{ ...child, id: '8', username: 'leonor' }, pageUser]));
  const importUsers = vi.spyOn(api, 'importUsers').mockReturnValue(of({ usersCorrect: [{ id: '9' } as UserRecord] }));
  // Errors at every subscription, so the second try in the first test fails like the first one.
  const addTutor = vi.spyOn(api, 'addTutor').mockReturnValue(throwError(() => new Error()));
  vi.spyOn(api, 'getTutors').mockReturnValue(of([]));
  vi.spyOn(api, 'getClubUsersById').mockReturnValue(of([]));
  const question = vi.spyOn(TestBed.inject(MatDialog), 'open').mockReturnValue(dialogThatClosesWith(of(agrees)));
  const fixture = TestBed.createComponent(TeamMembersAddNewSharedComponent);
  await fixture.whenStable();
  const host: HTMLElement = fixture.nativeElement;
  const { form, sending } = fixture.componentInstance as unknown as {
    form: { patchValue(values: object): void };
    sending: Submission;
  };
  // Fills in the two required names unless a test overrides them. The submit runs asynchronously,
  // so the text is read only once the submission is idle and the view has settled.
  const send = async (values: object) => {
    form.patchValue({ firstName: 'Ana', lastName: 'Ruiz', ...values });
    host.querySelector('form')!.dispatchEvent(new Event('submit'));
    await vi.waitFor(() => expect(sending.busy()).toBe(false));
    await fixture.whenStable();
    return host.textContent;
  };
  return { send, importUsers, addTutor, question };
}

it('reports a failed guardian link, and does not create the user again at the next try', async () => {
  const { send, importUsers, addTutor } = await open('tutor');
  expect(await send({})).toContain('global.state.action_failed');
  await send({});
  // The id 9 from the first try is kept when the link fails. The second try therefore goes
  // straight to linking tutor 9 with child 7.
  expect(importUsers).toHaveBeenCalledTimes(1);
  expect(addTutor.mock.calls).toEqual([
    ['9', '7'],
    ['9', '7'],
  ]);
});

it('creates no tutor unless the office agrees to what they will see', async () => {
  const { send, importUsers, question } = await open('tutor', false);
  await send({});
  expect(question).toHaveBeenCalledTimes(1);
  expect(importUsers).not.toHaveBeenCalled();
});

it('creates no tutor for an adult', async () => {
  const { send, importUsers } = await open('tutor', true, { ...child, birthdate: '1990-01-01' });
  expect(await send({})).toContain('module.shared.request.supervised_of_age');
  expect(importUsers).not.toHaveBeenCalled();
});

// Each row stops at a different stage: the first at the validator for an empty birthdate, the
// second at the age check in onSubmit(), the third while the user is being encoded.
it.each([
  ['tutelado', {}, 'global.validator.required'],
  ['tutelado', { birthdate: '1990-01-01' }, 'module.teams.supervised_too_old'],
  ['members', { firstName: 'Łucja' }, 'module.teams.unsupported_character'],
])('sends nothing for the role "%s" with %j', async (role, values, message) => {
  const { send, importUsers } = await open(role);
  expect(await send(values)).toContain(message);
  expect(importUsers).not.toHaveBeenCalled();
});
