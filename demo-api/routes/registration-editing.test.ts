/*
 * Checks how registrations are changed, removed, copied and guarded by role, by sending requests
 * as a chosen user and reading the outcome back through the API. The first three tests go through
 * one helper that acts as `adm1` on club 1; the last one also calls as other users, to see them
 * turned away.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs } from '../core/harness.ts';
import { inscriptionIds } from '../data/registrations.ts';

const { campus, clinic, insurance, openDay, school } = inscriptionIds;
const admin = (verb: string, path: string, body?: object) => callAs('adm1', verb, `/clubs/1${path}`, body);

test('a refused change names its reason and stores nothing', async () => {
  // Four of the five bodies carry a new title beside the part that is refused, so a handler that
  // stored the title before it threw would be caught by the comparison at the end.
  const cases: [id: string, body: object, code: string][] = [
    [clinic, { inscription: { title: 'Otra', finalDate: '2001-01-01' } }, 'EINVALIDTERM'],
    [clinic, { inscription: { title: 'Otra', seasonId: 'none' } }, 'ESEASONNOTEXISTS'],
    [clinic, { inscription: { childInscriptions: [inscriptionIds.football] } }, 'EINVALIDINSCRIPTION'],
    [`${clinic},${campus}`, { inscription: { title: 'Otra' } }, 'EINVALIDINSCRIPTION'],
    [campus, { inscription: { title: 'Otra' }, zaldekForm: { properties: {} } }, 'EINSCRIPTIONREQUESTEXISTS'],
  ];
  const before = await admin('GET', '/inscriptions?status=ALL');
  for (const [id, body, code] of cases)
    assert.equal((await admin('PATCH', `/inscription/${id}`, body)).answer.message, code);
  assert.deepEqual(await admin('GET', '/inscriptions?status=ALL'), before);
});

test('a removed registration leaves the lists of its parents', async () => {
  await admin('DELETE', `/inscription/${insurance}`);
  assert.deepEqual((await admin('GET', `/inscription/${clinic}`)).answer.childInscriptions, []);
});

test('a copy has prices with ids of its own, and no requests', async () => {
  const { answer: copy } = await admin('POST', `/inscription/${school}/duplicate`, { title: 'Escuela de verano' });
  // Collects each id made of digits from the serialized product, at whatever depth it sits, so the
  // groups need not be walked.
  const priceIds = async (id: string) =>
    JSON.stringify((await admin('GET', `/shop/product/${id}`)).answer).match(/"id":"\d+"/g)!;
  const [original, copied] = [await priceIds(school), await priceIds(copy.id)];
  assert.equal(copied.length, original.length);
  // With 3 ids on each side the set must hold 6; one shared id would leave 5.
  assert.equal(new Set([...original, ...copied]).size, original.length * 2);
  assert.equal(copy.inscriptionRequestCount, 0);
});

test('only the office of the club builds its registrations', async () => {
  const hide = { inscription: { active: false } };
  for (const user of ['coa1', 'adm2']) {
    assert.equal((await callAs(user, 'PATCH', `/clubs/1/inscription/${openDay}`, hide)).status, 403);
  }
  // `adm2` passes the role check in club 2, but the registration is looked up within that club,
  // hence 404 and not 403.
  assert.equal((await callAs('adm2', 'PATCH', `/clubs/2/inscription/${openDay}`, hide)).status, 404);
  assert.equal((await admin('GET', '/inscriptionExample')).status, 403);
});
