/*
 * Checks what `UserCreation` does on a second try with the same text after the first has failed.
 * The import fails once with the status of the case and is refused from then on, so a returned
 * user can only come from the search among the listed users.
 */
import { HttpErrorResponse, provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { ListedUser } from '@core/records';
import { UserCreation } from './user-creation.service';
import { UserImportCsv } from './user-import-csv';

/**
 * The name has a curly apostrophe here and a straight one in `stored`, so the first case also
 * depends on the encoder's replacement of it.
 */
const csv = UserImportCsv.encodeUser('user', { firstName: 'Zoë', lastName: 'D’Amico', birthdate: '1990-05-03' });
const stored = { id: '9', firstName: 'Zoë', lastName: "D'Amico", secondSurname: null, birthdate: '1990-05-03' };
const consents = { clubNotificationsResponsibleAll: false, dataPrivacyAll: false };
const refused = of({ usersCorrect: [], failed: [{ userAct: {}, error: 'Exists', csv: {} }] });

// The last case lists the same user as the first. Only the status differs, which shows that 400
// leads to no search.
it.each<[string, status: number, users: object[], outcome: object]>([
  ['goes on with whom a lost request created', 0, [stored], { user: stored }],
  ['takes nobody who has signed in before', 0, [{ ...stored, lastLogin: '2026-01-01' }], { refusal: 'Exists' }],
  ['chooses none of two namesakes', 504, [stored, { ...stored, id: '10' }], { refusal: 'Exists' }],
  ['looks for nobody after a plain refusal', 400, [stored], { refusal: 'Exists' }],
])('%s', async (_, status, users, outcome) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  const api = TestBed.inject(ApiUsersService);
  vi.spyOn(api, 'getUsersAndListRoles').mockReturnValue(of(users as ListedUser[]));
  vi.spyOn(api, 'importUsers')
    .mockReturnValueOnce(throwError(() => new HttpErrorResponse({ status })))
    .mockReturnValue(refused);
  const creation = TestBed.inject(UserCreation);
  // Both calls need the same instance and arguments, since the service remembers an unanswered
  // request by its text.
  await expect(creation.create(csv, consents)).rejects.toThrow();
  expect(await creation.create(csv, consents)).toEqual(outcome);
});
