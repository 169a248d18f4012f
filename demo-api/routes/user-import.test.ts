/*
 * Checks the import, the limits of staff rights and the refusal of a merge by sending requests as
 * named users. importAs packs lines of text into the body that the import route reads, and the
 * tests compare statuses and answers.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs } from '../core/harness.ts';

/**
 * The text is encoded as Latin-1, so the accented names test the decoding as well.
 */
const importAs = (username: string, lines: string[], more: object = {}) =>
  callAs(username, 'POST', '/clubs/1/registrationcsv', {
    csv: Buffer.from(lines.join('\n'), 'latin1').toString('base64'),
    ...more,
  });

test('creates the good lines of an import on their team, and returns the others', async () => {
  // The second line differs in an accent and in the date format but counts as the same person as
  // the first. The third has a day that does not exist.
  const lines = ['Íñigo;Peña;05/03/2011;7', 'Iñigo;Peña;2011-03-05;8', 'Eva;Sanz;31/02/2011;9'];
  const { answer } = await importAs('adm1', ['firstName;lastName;birthdate;number', ...lines], {
    role: 'PLA',
    teamId: 14,
  });
  assert.deepEqual(
    answer.failed.map(({ error }: { error: string }) => error),
    ['Ya existe en el club', 'La fecha de nacimiento no es válida'],
  );
  const { firstName, birthdate, playerOne } = (await callAs('adm1', 'GET', '/clubs/1/teams/14/players')).answer.at(-1);
  assert.deepEqual([firstName, birthdate, playerOne.number], ['Íñigo', '2011-03-05', 7]);

  // Eva can be created now, because her failed line left no person behind. Without failures, the
  // answer has no failed key at all.
  assert.equal('failed' in (await importAs('adm1', ['firstName;lastName', 'Eva;Sanz'])).answer, false);
  assert.match((await importAs('adm1', ['nombre', 'Eva'])).answer.errorFormat, /nombre/);
});

test('only administrators give the roles that run the club, block, or remove verified users', async () => {
  const refused = await Promise.all([
    callAs('coo1', 'POST', '/clubs/1/users/1006/roles/EDI'),
    callAs('coo1', 'PATCH', '/clubs/1/teams/11/coordinators', { id: ['1006'] }),
    importAs('coo1', ['firstName;lastName', 'Eva;Sanz'], { role: 'COO', teamId: 11 }),
    callAs('coo1', 'POST', '/clubs/1/users', { data: [{ id: '1006', locked: true }] }),
    callAs('coo1', 'PATCH', '/users/1006', { clubId: '1', deletedAt: true }),
    // A coach reaches only the people of their own teams.
    callAs('coa1', 'PATCH', '/clubs/1/teams/11/players', { id: ['1007'] }),
  ]);
  // The Set reduces the answers to their distinct statuses, so a single one other than 403 breaks
  // the test.
  assert.deepEqual(new Set(refused.map(({ status }) => status)), new Set([403]));
});

test('a merge is refused with a list of everything that would be lost', async () => {
  const { answer } = await callAs('adm1', 'POST', '/clubs/1/users/merge', { srcUser: '1018', dstUser: '1002' });
  const codes = answer.map(({ errorCode }: { errorCode: string }) => errorCode);
  // The codes come in the order of the checks, and what follows the first two is left open.
  assert.deepEqual(codes.slice(0, 2), ['NOTONLYFAN', 'HASPUBLICATIONS']);
});
