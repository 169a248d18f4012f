/*
 * Checks how a page is chosen from an id and a language, and that drafts and other clubs' records
 * answer with 404.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, callAs, readAsVisitor } from '../core/harness.ts';

test('a page is read by its own id, or by its master in the language asked for', async () => {
  const idAt = async (path: string) => (await readAsVisitor(`/clubs/1/page/word/${path}`)).page.ID;
  assert.equal(await idAt('native/102'), 102);
  // Page 102 leads to its master, and from there to the version in language 11.
  assert.equal(await idAt('102?languageId=11'), 101);
  assert.equal(await idAt('52?languageId=12'), 103);
});

test('hidden pages and the records of another club are out of reach', async () => {
  assert.equal((await call('GET', '/clubs/1/page/word/native/106')).status, 404);
  // The first path mixes a page of club 2 with one of club 1.
  for (const path of ['page/word/201,101', 'banners/11', 'sponsor/822']) {
    assert.equal((await callAs('adm2', 'DELETE', `/clubs/2/${path}`)).status, 404, path);
  }
  // Page 201 is still there, so the mixed list deleted nothing.
  assert.equal((await call('GET', '/clubs/2/page/word/native/201')).status, 200);
  assert.equal((await callAs('edi1', 'DELETE', '/clubs/1/sponsor/822')).status, 403);
});
