import assert from 'node:assert/strict';
import { test } from 'node:test';
import { readAsVisitor } from '../core/harness.ts';

test('a visitor scrolls through the whole feed without meeting a post twice', async () => {
  const feeds = ['', '&teamLabel=12', '&categoryLabel=101', '&images=true'];
  for (const filter of feeds) {
    const path = `/clubs/1/publications?expand=user&languageId=11&languageCode=ES${filter}`;
    const all: { id: string }[] = await readAsVisitor(path);
    const seen = await readAsVisitor(`${path}&limit=5`);
    for (let page = seen; page.length; seen.push(...page)) {
      // Requests for a category's next page do not send `isSet=false`.
      const pinned = filter.includes('category') ? '' : '&isSet=false';
      page = await readAsVisitor(`${path}&from=${seen.at(-1).date}&desc=true${pinned}&limit=5`);
    }
    const ids = (list: { id: string }[]) => list.map(({ id }) => id).sort();
    assert.deepEqual(ids(seen), ids(all), filter);
    assert.ok(all.length, filter);
  }
});
