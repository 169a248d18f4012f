/*
 * Checks that outcomeOf treats an empty, undefined or null list of created users alike: zero
 * users, one failed line and an error.
 */
import type { UserImportResult } from '@communications/api-users.service';
import { outcomeOf } from './import-outcome';

it.each([[[]], [undefined], [null]])('reports the refused lines of a file that created nobody: %j', (usersCorrect) => {
  const failed = [{ userAct: {}, error: 'email', csv: {} }];
  const outcome = outcomeOf({ usersCorrect, failed } as unknown as UserImportResult);
  expect(outcome).toMatchObject({ error: true, numUsers: 0, numUsersFailed: 1 });
});
