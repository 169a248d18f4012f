/*
 * Checks how club messages are counted, sent and read, with requests made as an administrator, a
 * coach and a player.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs } from '../core/harness.ts';

test('a count stores nothing, and a coach reaches only their own team', async () => {
  const sent = async () => (await callAs('adm1', 'GET', '/clubs/1/messagesSended')).answer.length;
  const before = await sent();
  // Without `force` the request just reports whom it would reach, which the unchanged number of
  // sent messages confirms at the end.
  const count = (teams: string[], roles: string[]) =>
    callAs('coa1', 'POST', '/clubs/1/messages', { teams, roles, channel: ['email'] });
  assert.ok((await count(['11'], ['PLA'])).answer.userMail.length > 0);
  assert.deepEqual((await count([], ['PLA'])).answer, { userMail: [], userPush: [] });
  // Another team is refused, and so is a role outside the coach's reach even for their own team.
  assert.equal((await count(['12'], ['PLA'])).status, 403);
  assert.equal((await count(['11'], ['MEM'])).status, 403);
  assert.equal(await sent(), before);
});

test('a receiver reads a message without its list of receivers', async () => {
  const { answer } = await callAs('pla1', 'GET', '/clubs/1/messagesSended?id=951');
  assert.deepEqual(Object.keys(answer[0]), ['id', 'data']);
  assert.deepEqual((await callAs('pla1', 'GET', '/clubs/1/messagesSended')).answer, []);
});

test('the sender sees who has read a message', async () => {
  // Here `force` makes the request send, so the player has a notification to mark as read.
  const audience = { teams: ['11'], roles: ['PLA'], channel: ['push'], force: true };
  await callAs('coa1', 'POST', '/clubs/1/messages', { ...audience, link: '', push: { title: 'Hola', body: 'Hoy' } });
  await callAs('pla1', 'POST', '/clubs/1/in_app_notifications/read', { state: true });
  assert.deepEqual((await callAs('coa1', 'GET', '/clubs/1/messagesSended')).answer[0].read, ['1006']);
});
