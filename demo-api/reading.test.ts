/*
 * Reads the demo API over HTTP and checks its answers against each other and against the records
 * in the store. The tests cover paging through a feed, the week chosen on a first load, the
 * pictures that records point to, and the counts of waiting items. Plain reads go through one
 * helper that parses JSON; the picture test needs the headers and raw text, so it fetches
 * directly.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { weekOf } from './core/games.ts';
import { callAs, origin } from './core/harness.ts';
import { db } from './core/store.ts';
import { apiUrl } from './settings.ts';

// eslint-disable-next-line @typescript-eslint/no-explicit-any
const read = async (path: string): Promise<any> => (await fetch(origin + path)).json();

test('a visitor scrolls through the whole feed without meeting a post twice', async () => {
  const feeds = ['', '&teamLabel=12', '&categoryLabel=101', '&images=true'];
  for (const filter of feeds) {
    const path = `/clubs/1/publications?expand=user&languageId=11&languageCode=ES${filter}`;
    const all: { id: string }[] = await read(path);
    const seen = await read(`${path}&limit=5`);
    // At first page and seen are the same array. The body replaces page before the update appends
    // it, so the list is never added to itself. An empty page adds nothing and ends the loop.
    for (let page = seen; page.length; seen.push(...page)) {
      // A category's next page does not say that the pinned posts have been shown.
      const pinned = filter.includes('category') ? '' : '&isSet=false';
      page = await read(`${path}&from=${seen.at(-1).date}&desc=true${pinned}&limit=5`);
    }
    // Sorting leaves the order out of the comparison, but a repeated or missing post still makes
    // the lists differ.
    const ids = (list: { id: string }[]) => list.map(({ id }) => id).sort();
    assert.deepEqual(ids(seen), ids(all), filter);
    // Without this, two empty lists would pass.
    assert.ok(all.length, filter);
  }
});

test('a first load without games gives the nearest week that has some', async () => {
  const next = weekOf(new Date(Date.now() + 7 * 86_400_000));
  const window = `/games?clubId=1&from=${next.from.toISOString()}&to=${next.to.toISOString()}`;
  // Establishes that the window has no games, so the second request really has to look elsewhere.
  assert.deepEqual((await read(`${window}&firstLoad=false`)).games, []);
  const { games, from, to } = await read(`${window}&firstLoad=true`);
  assert.ok(games.length);
  // ISO strings in the same format sort by time, so text comparison is enough here.
  assert.ok(from > next.from.toISOString());
  for (const { date } of games) assert.ok(date >= from && date <= to);
});

test('every picture that a record names is drawn', async () => {
  // Optional pictures yield an empty list, which flatMap drops, so records without one add no
  // path.
  const paths = [
    ...db.teams.flatMap(({ shieldUrl }) => shieldUrl?.replace(apiUrl.origin, '') ?? []),
    ...db.teams.flatMap(({ id, clubId, imageId }) =>
      imageId ? `/clubs/${clubId}/teams/${id}/picture/${imageId}.thumbnail.jpg` : [],
    ),
    ...db.people
      .slice(0, 60)
      .flatMap(({ id, playerIn, clubs }) => [
        `/users/${id}/logo/medium.jpg`,
        ...Object.values(playerIn).map(
          ({ teamId, imageId }) =>
            `/clubs/${clubs[0].clubId}/teams/${teamId}/players/${id}/picture/${imageId}.medium.jpg`,
        ),
      ]),
    ...db.publicationImages.map(({ id }) => `/publication_images/${id}.large.jpg`),
    ...db.banners.map(({ id, clubId }) => `/clubs/${clubId}/banners_images/${id}.medium.jpg`),
    ...db.sponsors.map(({ id, clubId }) => `/clubs/${clubId}/sponsor/image/${id}`),
    ...db.organizations.map(({ id }) => `/organizations/${id}/logo/thumbnail.jpg`),
    ...db.inscriptions.flatMap(({ clubId, inscriptionImage }) =>
      inscriptionImage ? `/clubs/${clubId}/inscriptions/image/${inscriptionImage}?format=medium` : [],
    ),
    ...db.clubs.flatMap(({ id, record }) =>
      Object.keys(record.clubImages).map(
        (name) =>
          `/clubs/${id}/images/${name}.${/navbar|Transparent|splash|^team$|favicon/.test(name) ? 'png' : 'jpg'}`,
      ),
    ),
  ];
  for (const path of new Set(paths)) {
    const response = await fetch(origin + path);
    const drawing = await response.text();
    assert.equal(response.headers.get('content-type'), 'image/svg+xml; charset=utf-8', path);
    // A missing or failed value in a template literal would show up as one of these words.
    assert.doesNotMatch(drawing, /NaN|undefined|null/, path);
  }
});

test('three registrations and two messages wait for the offices', async () => {
  assert.equal((await callAs('adm1', 'GET', '/clubs/1/inscriptionRequestCount')).answer, 3);
  assert.equal((await callAs('adm1', 'GET', '/clubs/1/club_messages?active=PENDING')).answer.length, 2);
});
