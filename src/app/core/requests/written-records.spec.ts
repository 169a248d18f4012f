/*
 * Checks that the URL patterns cover the platform's writes and that their order gives the right
 * kinds. One test goes through the table of the API and reports each write that yields no kind,
 * unless `changeNothing` excuses it. The other pins single paths to their exact kinds. Both go
 * through `kindsOf`, which puts the API's base URL in front, because `writtenRecords` cuts off
 * that length.
 */
import { environment } from '@environments/environment';
import table from '@communications/platform-api.tsv';
import { writtenRecords } from './written-records';

const kindsOf = (path: string) => writtenRecords(environment.api.URL + path).join(' ');

/** These writes change nothing that a screen lists. */
const changeNothing = [
  /^\/(auth|reset_password_token|users\/device_tokens)/,
  /^\/(games\/map|publication_images)$/,
  /\/likes$/,
  /^\{/,
  /\/(filter|teams\/all|menu\/word|messages\/advanced|injury\/treatment)/,
  /\/injury\/.*image/,
];

it('knows what each write of the platform changes', () => {
  const writes = table
    .trimEnd()
    .split('\n')
    .map((line) => line.split('\t'))
    .filter(([, , , verb]) => ['POST', 'PUT', 'PATCH', 'DELETE'].includes(verb))
    .map(([, , , , path]) => path)
    .filter((path) => !changeNothing.some((pattern) => pattern.test(path)));
  // An empty list would pass the next check, so a table that is no longer read properly has to
  // fail here.
  expect(writes.length).toBeGreaterThan(200);
  // Placeholders become a plain number, as in a real URL: `/clubs/{id}/teams` is tested as
  // `/clubs/7/teams`. A failure lists the paths that have no kind.
  expect(writes.filter((path) => !kindsOf(path.replace(/\{\w+\}/g, '7')))).toEqual([]);
});

// Several paths match more than one pattern and so depend on the order.
// `/clubs/1/payment/stripe/accounts/link/5` gives `person` only because the pattern for payment
// accounts stands before the general one for payments, which would give `accounting`. A path that
// nothing matches gives an empty string.
it.each([
  ['/clubs/1/teams/12', 'team'],
  ['/clubs/1/teams/12/players/5', 'team person'],
  ['/clubs/1/teams/12/fans', 'game person'],
  ['/clubs/1/inscription/3/request/4,5/user', 'request person team movement task'],
  ['/clubs/1/inscriptions/request', 'request person team movement task'],
  ['/clubs/1/inscription/3', 'registration'],
  ['/clubs/1/shop/inscriptions/requests', 'request person team movement task'],
  ['/clubs/1/request/9', 'person task'],
  ['/users/5', 'person'],
  ['/clubs/1/users_categories/link', 'person-category person'],
  ['/clubs/1/accounting/transaction/pay/8', 'movement remittance'],
  ['/clubs/1/accounting/savings/8', 'accounting'],
  ['/clubs/1/payment/dom/config', 'accounting'],
  ['/clubs/1/payment/stripe/accounts/link/5', 'person'],
  ['/organizations/4', 'organizer competition game'],
  ['/clubs/1/maps/creation', 'venue game'],
  ['/competitions/1/phases/2/groups/3/associated_teams', 'competition team game'],
  ['/clubs/1/publications/categories/3', 'news-category'],
  ['/new/clubs/1/publications/3/comments', 'comment'],
  ['/clubs/1/team/3/training/8', 'training task'],
  ['/clubs/1', 'club'],
  ['/clubs/1/config/language/7', 'club'],
  ['/clubs/1/request', 'person task'],
  ['/clubs/1/something/new', ''],
])('%s changes: %s', (path, kinds) => {
  expect(kindsOf(path)).toBe(kinds);
});
