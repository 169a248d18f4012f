/*
 * Exercises the editors' side of publications through `callAs`: category upkeep, the table of
 * posts, access rights and the settling of reports. Requests and direct reads of `db` work on the
 * same store, and nothing is reset between tests, so what one test creates or changes is still
 * there for the next.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs } from '../core/harness.ts';
import { db } from '../core/store.ts';

const categories = '/clubs/1/publications/categories';
/**
 * Flattens each top-level category and its children into one string, such as `Crónicas > Socios`,
 * so that order and nesting are compared together.
 */
const tree = async () => {
  const { answer } = await callAs('edi1', 'GET', `${categories}?languageId=11&languageCode=es`);
  return answer.map(({ name, publicationCategory }: { name: string; publicationCategory: { name: string }[] }) =>
    [name, ...publicationCategory.map((child) => child.name)].join(' > '),
  );
};

test('categories are written in one language, put in order, and leave their posts', async () => {
  const { answer } = await callAs('edi1', 'POST', categories, { name: 'Crónicas' });
  assert.equal(answer.lastSlug, 'cronicas-2');
  const english = { name: 'Reports', languageId: '12', languageCode: 'EN' };
  // Only the English text is written here; the Spanish tree read below must still show `Crónicas`.
  await callAs('edi1', 'PUT', `${categories}/${answer.id}`, english);
  // The position in the list sets the order, and `categoryParent` moves 105 below the new
  // category.
  const order = [{ id: answer.id }, { id: '105', categoryParent: answer.id }, { id: '104' }];
  await callAs('edi1', 'PUT', '/clubs/1/categoriesorder', { categories: order });
  assert.deepEqual((await tree()).slice(0, 2), ['Crónicas > Socios', 'Club']);

  // A category that still has a child cannot be deleted alone, but both can go in one request. The
  // labels for 105 must then be gone from the posts.
  assert.equal((await callAs('edi1', 'DELETE', `${categories}/${answer.id}`)).status, 409);
  assert.equal((await callAs('edi1', 'DELETE', `${categories}/${answer.id},105`)).status, 200);
  assert.ok(!db.publications.some(({ labels }) => labels.some(({ kind, of }) => kind === 'category' && of === '105')));
});

test('the list of posts: one row a version, found by its title, in the language asked', async () => {
  const post = { asClub: true, title: 'Cena <de> gala', languageId: '11' };
  const { answer: first } = await callAs('edi1', 'POST', '/new/clubs/1/publications', post);
  const { publicationMasterId } = first;
  await callAs('edi1', 'POST', '/new/clubs/1/publications', { ...post, publicationMasterId, languageId: '13' });
  // The value decodes to `cena <de`, so the lookup has to match part of a title, ignore case and
  // compare with the unescaped text.
  const lookup = '/clubs/1/table/filters?name=Publication_info&value=cena%20%3Cde&column=id';
  const { answer: found } = await callAs('edi1', 'GET', lookup);
  assert.equal(found.value.length, 2);
  const filter = { queries: { id: found.value, languageId: ['13'] } };
  const table = await callAs('edi1', 'POST', '/clubs/1/filter/tableModel/Publication', {
    limit: 20,
    offset: 0,
    filter,
  });
  assert.equal(table.answer.count, 1);
  // The language filter leaves one row, yet the version it excluded must still be listed as
  // related.
  const [{ info, language_languageCode, relatedPublications }] = table.answer.rows;
  assert.match(info, /Cena &#60;de&#62; gala/);
  assert.deepEqual([language_languageCode, relatedPublications], ['CA', [{ id: first.id, languageId: '11' }]]);
});

test('the desk is for editors, permissions for administrators, each in their own club', async () => {
  // In the two `adm2` deletions and edits the club differs: club 1 answers 403 for lack of a role,
  // while club 2 answers 404 because category 101 is not its own.
  const cases: [username: string, verb: string, path: string, body: object | undefined, status: number][] = [
    ['coa1', 'POST', '/clubs/1/filter/tableModel/Publication', {}, 403],
    ['coa1', 'POST', categories, { name: 'Otra' }, 403],
    ['adm2', 'PUT', `${categories}/101`, { active: false }, 403],
    ['adm2', 'DELETE', '/clubs/2/publications/categories/101', undefined, 404],
    ['edi1', 'POST', categories, { name: ' ' }, 400],
    ['edi1', 'POST', '/clubs/1/permissions/roles', {}, 403],
    ['edi1', 'POST', '/clubs/1/permissions/PUB/user', { userId: '1002', allow: true }, 403],
    ['edi1', 'GET', '/clubs/1/usersToPermit?search=ana', undefined, 403],
    ['adm1', 'GET', '/clubs/1/usersToPermit?search=ana', undefined, 200],
  ];
  for (const [username, verb, path, body, status] of cases) {
    assert.equal((await callAs(username, verb, path, body)).status, status, `${username} ${verb} ${path}`);
  }
});

test('reports are settled in pairs of post and comment', async () => {
  // Keeps the first comment of each post, so the two taken belong to different posts.
  const [one, other] = db.publicationComments.filter(
    ({ publicationId }, place, all) => all.findIndex((entry) => entry.publicationId === publicationId) === place,
  );
  const path = (...posts: string[]) => `/clubs/3/publications/${posts}/comments/${one.id},${other.id}`;
  for (const comment of [one, other]) {
    const publication = db.publications.find(({ id }) => id === comment.publicationId)!;
    // Both posts move to club 3, the one in the path, so that only the pairing can cause the 404
    // below.
    publication.clubId = '3';
    comment.informed = true;
  }
  const crossed = path(other.publicationId, one.publicationId);
  assert.equal((await callAs('adm3', 'PATCH', crossed, { informed: false })).status, 404);
  await callAs('adm3', 'PATCH', path(one.publicationId, other.publicationId), { informed: false });
  assert.deepEqual([one.informed, other.informed], [false, false]);
});
