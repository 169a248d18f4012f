/*
 * Exercises writing publications and uploading photos through the API under several accounts. The
 * first test follows one post and its translation through creation, editing, pinning and tagging.
 * The other two run tables of requests with their expected status, and put the account or body
 * into the failure message. The cases write to the same store, so later requests see what earlier
 * ones created.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs as call } from '../core/harness.ts';
import { db } from '../core/store.ts';

const draft = { asClub: true, title: 'Cena de club', text: '<p>Os esperamos.</p>', languageId: '11' };

test('a post and its translation are written, edited and pinned apart from each other', async () => {
  const tags = { teams: ['11'], categories: ['104'] };
  const { answer: post } = await call('edi1', 'POST', '/new/clubs/1/publications', { ...draft, ...tags });
  const master = post.publicationMasterId;
  // The master id ties this to the first post. Sending the same translation again must give 409,
  // since that language is then taken.
  const translation = { ...draft, title: 'Sopar de club', languageId: '13', publicationMasterId: master };
  assert.equal((await call('edi1', 'POST', '/new/clubs/1/publications', translation)).status, 200);
  assert.equal((await call('edi1', 'POST', '/new/clubs/1/publications', translation)).status, 409);

  // Names only language 13, so the Spanish post must keep its title and stay unpinned. The text is
  // left out and must stay as it was.
  const edit = { title: 'Sopar de gala', isSet: true, languageId: '13', categories: ['104', '106'] };
  await call('edi1', 'PUT', `/clubs/1/publications/${master}`, edit);
  const read = async (languageId: string) =>
    (await call('edi1', 'GET', `/clubs/1/publications/${master}?languageId=${languageId}`)).answer;
  const [spanish, catalan] = [await read('11'), await read('13')];
  assert.deepEqual([spanish.card.title, spanish.isSet], ['Cena de club', false]);
  assert.deepEqual([catalan.card.title, catalan.isSet, catalan.card.text], ['Sopar de gala', true, draft.text]);
  // The pinned translation must lead the list of its language.
  const [first] = (await call('edi1', 'GET', '/clubs/1/publications?languageId=13&limit=5')).answer;
  assert.equal(first.id, catalan.id);

  // Tags are added without duplicates and removed one by one.
  await call('edi1', 'PUT', `/clubs/1/publications/${master}`, { ...tags, languageId: '11' });
  const [team] = (await read('11')).card.teams;
  await call('edi1', 'DELETE', `/clubs/1/publications/${spanish.id}/labels/${team.idLabel}`);
  const { teams, categories } = (await read('11')).card;
  // The Spanish post got team 11 and category 104 twice, yet removing one team label leaves no
  // team and one category. Category 106 went only to the translation, so it must not be counted
  // here.
  assert.deepEqual([teams.length, categories.length], [0, 1]);
});

test('refuses who may not write, and what is no publication', async () => {
  // One post has a personal author and the other was written for the club, which is what decides
  // the editing cases below.
  const own = db.publications.find(({ userId, clubId }) => userId && clubId === '1')!;
  const byClub = db.publications.find(({ userId, clubId }) => !userId && clubId === '1')!;
  const author = db.people.find(({ id }) => id === own.userId)!.username;
  const create = ['POST', '/new/clubs/1/publications'] as const;
  // `coa1` may publish personally but not for the club. An author may retitle an own post but not
  // pin it. `adm2` gets 404 through club 2, because the post belongs to club 1.
  const cases: [username: string, verb: string, path: string, body: object | undefined, status: number][] = [
    ['fan1', ...create, { ...draft, asClub: false }, 403],
    ['coa1', ...create, draft, 403],
    ['coa1', ...create, { ...draft, asClub: false }, 200],
    ['adm2', ...create, draft, 403],
    ['edi1', ...create, { ...draft, title: 'x'.repeat(141) }, 400],
    ['edi1', ...create, { ...draft, video: 'https://videos.example/1' }, 400],
    ['edi1', ...create, { ...draft, publicationMasterId: '9' }, 404],
    [author, 'PUT', `/clubs/1/publications/${own.id}`, { title: 'Otro' }, 200],
    [author, 'PUT', `/clubs/1/publications/${own.id}`, { isSet: true }, 403],
    ['pla1', 'PUT', `/clubs/1/publications/${byClub.id}`, { title: 'Otro' }, 403],
    ['adm2', 'PUT', `/clubs/2/publications/${byClub.id}`, { title: 'Otro' }, 404],
    ['pla1', 'DELETE', `/clubs/1/publications/${byClub.id}`, undefined, 403],
  ];
  for (const [username, verb, path, body, status] of cases) {
    assert.equal((await call(username, verb, path, body)).status, status, `${username} ${verb} ${path}`);
  }
});

test('takes photos up to their largest size, and nothing else', async () => {
  /** Builds only the JPEG header, from which the API reads the size. */
  const photo = (width: number, height: number) => {
    const head = Buffer.from('ffd8ffe000040000ffc0001108', 'hex');
    const size = Buffer.alloc(12);
    // A JPEG frame header stores the height before the width, each as two bytes with the high byte
    // first.
    size.writeUInt16BE(height, 0);
    size.writeUInt16BE(width, 2);
    return { data: Buffer.concat([head, size]).toString('base64') };
  };
  // A width of 5000 still passes and 5001 gives 413. Data that is no JPEG gives 415, and an
  // account without the right to upload gets 403 even for a tiny photo.
  const cases: [username: string, body: object, status: number][] = [
    ['edi1', photo(5000, 3000), 200],
    ['edi1', photo(5001, 3000), 413],
    ['edi1', { data: Buffer.from('GIF89a, and some more').toString('base64') }, 415],
    ['fan1', photo(10, 10), 403],
  ];
  for (const [username, body, status] of cases) {
    assert.equal((await call(username, 'POST', '/publication_images', body)).status, status, JSON.stringify(body));
  }
});
