/*
 * Plays the browser's way through linking an Instagram account, from the consent page to the
 * return address, and checks when the platform accepts it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs, origin } from '../core/harness.ts';
import { apiAddress } from '../settings.ts';

/** Consents on the stand-in page and returns the status with which the platform answers the returning browser. */
async function consent(clubId: number): Promise<number> {
  // The return route accepts the state in exactly this form, with no spaces or further keys.
  const query = new URLSearchParams({
    redirect_uri: apiAddress('/clubs/instagram/auth'),
    state: `{"clubId":${clubId}}`,
  });
  const html = await (await fetch(`${origin}/oauth/authorize?${query}`)).text();
  // Only path and query are kept, so the request goes to the test server whatever host the link
  // names.
  const { pathname, search } = new URL(/href="(.*?)"/.exec(html)![1]);
  return (await fetch(origin + pathname + search)).status;
}

test('a link is accepted once, and only for the club whose administrator began it', async () => {
  // No administrator has read the link state yet, so consent alone is not enough.
  assert.equal(await consent(1), 403);
  await callAs('adm1', 'GET', '/clubs/1/instagram');
  assert.equal(await consent(2), 403);
  assert.equal(await consent(1), 200);
  // The accepted link used up the beginning, so another consent fails.
  assert.equal(await consent(1), 403);
  assert.equal((await callAs('adm1', 'GET', '/clubs/1/instagram')).answer.isVinculated, true);
  assert.equal((await callAs('adm2', 'GET', '/clubs/2/instagram')).answer.isVinculated, false);
});
