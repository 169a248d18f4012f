/*
 * Runs `statusOf` on combinations of registration, lock and flags, with flags given plainly or
 * prefixed, as booleans or as numbers.
 */
import { environment } from '@environments/environment';
import { statusOf } from './user-status';

const { placeholderEmail } = environment;

// Some rows fix precedence: a placeholder address beats a minor's pending tutor, and a club lock
// beats the placeholder.
it.each([
  [2, 1, { email: '', state_email: placeholderEmail, minor: true, password: true }, 'NOMAIL'],
  [2, 2, { minor: 1, state_password: 1, tokenActive: true }, 'TUTORPENDING'],
  [2, 1, { minor: true, state_tokenActive: true }, 'PENDING'],
  [2, 2, { password: true }, 'SENDKEY'],
  [2, 3, { email: placeholderEmail }, 'BLOCKED'],
  [3, 4, {}, 'BLOCKEDBYTUTOR'],
  [3, 2, { state_dataProtection: 1 }, 'ACTIVE'],
  [3, 2, { dataProtection: 0 }, 'DATAPROTECTION'],
  [3, 1, { dataProtection: true }, null],
  [1, 3, {}, null],
])('registration %i with lock %i and %o is %s', (registrationStatus, lockedStatus, flags, status) => {
  expect(statusOf({ registrationStatus, lockedStatus, ...flags })).toBe(status);
});
