/*
 * Checks the public feed by reading it as a visitor: paging must yield the same posts as one full
 * read, and a deleted game must vanish from the cards that mention it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs, readAsVisitor } from '../core/harness.ts';

test('a visitor scrolls through the whole feed without meeting a post twice', async () => {
  const feeds = ['', '&teamLabel=12', '&categoryLabel=101', '&images=true'];
  for (const filter of feeds) {
    const path = `/clubs/1/publications?expand=user&languageId=11&languageCode=ES${filter}`;
    const all: { id: string }[] = await readAsVisitor(path);
    const seen = await readAsVisitor(`${path}&limit=5`);
    // The body fetches the next page and the update step appends it, until a page comes back
    // empty.
    for (let page = seen; page.length; seen.push(...page)) {
      // Requests for a category's next page do not send `isSet=false`.
      const pinned = filter.includes('category') ? '' : '&isSet=false';
      page = await readAsVisitor(`${path}&from=${seen.at(-1).date}&desc=true${pinned}&limit=5`);
    }
    // Repeats are not removed, so a post met twice makes the comparison fail.
    const ids = (list: { id: string }[]) => list.map(({ id }) => id).sort();
    assert.deepEqual(ids(seen), ids(all), filter);
    assert.ok(all.length, filter);
  }
});

test('the feed opens after a game that a post is about has been deleted', async () => {
  const feed = '/clubs/1/publications?expand=user&languageId=11&languageCode=ES';
  const gamesOf = (posts: { card: { games: { gameId: string }[] } }[]) => posts.flatMap(({ card }) => card.games);
  const before = gamesOf(await readAsVisitor(feed));
  const [{ gameId }] = before;
  assert.equal((await callAs('sdm', 'DELETE', `/games/${gameId}`)).status, 200);
  assert.deepEqual(
    gamesOf(await readAsVisitor(feed)),
    before.filter((game) => game.gameId !== gameId),
  );
});
