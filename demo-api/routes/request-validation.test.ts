/*
 * Sends requests to the validation, team and form routes under a demo user's name, then compares
 * the answers with what `db` holds. Three of the tests validate request 1401, which can be
 * validated once, so each of them needs it open again at its start. New people are found by
 * counting `db.people` beforehand and reading what was added after that.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs } from '../core/harness.ts';
import { db } from '../core/store.ts';
import { taxIds } from '../data/accounting.ts';

const path = '/clubs/1/shop/inscription/1131/request/1401/user';
const person = (firstName: string) => ({ userData: { firstName, lastName: 'Bouzas', birthdate: '2010-01-01' } });
/**
 * The tutor is marked as `owner`, which makes them the payer of the transaction. The value is the
 * one part that varies, so a test can spoil the amount and nothing else.
 */
const body = (value: number) => ({
  inscriptionData: { ...person('Iria'), tutorData: [{ ...person('Sabela'), owner: true }] },
  purchaseData: {
    transactions: [
      {
        ...{ concept: 'Ficha', value, date: '2030-01-01', savingId: '1', purchaseId: '91401' },
        taxName: 'IVA',
        taxValue: 21,
      },
    ],
  },
});

test('a validation creates the family and charges the owner, once and only if all of it is valid', async () => {
  const known = db.people.length;
  // The fraction is what gets this body refused, and the unchanged number of people shows that the
  // check comes before anyone is created.
  assert.equal((await callAs('adm1', 'PUT', path, body(1.5))).status, 400);
  assert.equal(db.people.length, known);

  assert.equal((await callAs('adm1', 'PUT', path, body(120))).status, 200);
  // The same call again meets a request that the first one has closed.
  assert.equal((await callAs('adm1', 'PUT', path, body(120))).status, 409);
  // Relies on the applicant being stored before the tutor.
  const [child, tutor] = db.people.slice(known);
  assert.deepEqual(tutor.supervised, [child.id]);
  const movements = db.movements.filter(({ purchaseId }) => purchaseId === '91401');
  // A single row proves that neither refused call left a movement. Its tax was found by the name
  // IVA together with the rate of 21.
  assert.deepEqual(
    movements.map(({ userId, payUserId, taxId }) => [userId, payUserId, taxId]),
    [[child.id, tutor.id, taxIds.general]],
  );
});

test('an adult can be paid for, but gets no tutor who would read and edit their data', async () => {
  const inscriptionData = {
    ...body(120).inscriptionData,
    userData: { ...person('Brais').userData, birthdate: '1985-01-01' },
  };
  const known = db.people.length;
  assert.equal((await callAs('adm1', 'PUT', path, { ...body(120), inscriptionData })).status, 200);
  const [adult, payer] = db.people.slice(known);
  // The same tutor data made a supervisor in the first test; here the applicant's birthdate of
  // 1985 prevents it, though the payer is still created and charged.
  assert.deepEqual(payer.supervised, []);
  assert.deepEqual(
    db.movements.filter(({ userId }) => userId === adult.id).map(({ payUserId }) => payUserId),
    [payer.id],
  );
});

test('whoever has been deleted gets no team, neither alone nor with others', async () => {
  await callAs('adm1', 'PATCH', '/users/1006', { clubId: '1', deletedAt: true });
  // Not awaited here: both calls are under way before `Promise.all` collects their statuses.
  const alone = callAs('adm1', 'PUT', '/clubs/1/inscription/1133/request/1407/team', { teamId: '12' });
  const together = callAs('adm1', 'PATCH', '/clubs/1/teams/12/players', { id: ['1006', '1010'] });
  assert.deepEqual(
    (await Promise.all([alone, together])).map(({ status }) => status),
    [404, 404],
  );
});

test('applicants read their own requests, but neither those of others nor choose their team', async () => {
  const read = (id: string) => callAs('mem1', 'GET', `/clubs/1/inscriptionData/validation/joinedAll?requestsIds=${id}`);
  assert.equal((await read('1408')).status, 200);
  // The route admits anyone signed in, so this 403 comes from the comparison with the caller's
  // family inside the handler.
  assert.equal((await read('1401')).status, 403);
  assert.equal(
    (await callAs('mem1', 'PUT', '/clubs/1/inscription/1133/request/1408/team', { teamId: '11' })).status,
    403,
  );
});

test('the answers of a validated form reach the record, and an empty one erases nothing', async () => {
  const player = db.people.find(({ username }) => username === 'pla1')!;
  // Read before the call, since afterwards it could no longer show whether the empty answer had
  // erased the number.
  const { phone1 } = player.clubs[0];
  const identification = { identificationDocumentType: 'Pasaporte', identificationDocument: 'AB1234567' };
  const zaldekForm = {
    UserClub: { phone1: '', school: 'CEIP El Faro' },
    UserDocumentation: { identification: { ...identification, imageDocument: 'data:image/jpeg;base64,/9j/' } },
    UserAddress: { address: 'Calle Mayor, 1' },
    UserDataSeason: { weight: '61500' },
    UserMedical: { allergies: 'Polen' },
  };
  // A `userId` instead of `userData` makes the validation update this person rather than create
  // one.
  await callAs('adm1', 'PUT', path, { inscriptionData: { userId: player.id, zaldekForm } });

  // Compares just the listed properties. The weight arrives as text and is kept as a number, and
  // the image is replaced by the name of the private file stored last.
  assert.partialDeepStrictEqual(player, {
    clubs: [{ phone1, school: 'CEIP El Faro' }],
    documents: [{ ...identification, imageDocument: db.privateFiles.at(-1)!.name }],
    addresses: [{ address: 'Calle Mayor, 1' }],
    body: { weight: 61_500 },
  });
  // The next form comes filled with them, instead of empty.
  const asked = { properties: { UserMedical: { properties: { allergies: { type: 'string' } } } } };
  // The schema travels as text. It asks for one property, so that one comes back although the form
  // stored more.
  const schema = JSON.stringify(asked);
  const { answer } = await callAs('adm1', 'POST', `/clubs/1/inscriptionData/user/${player.id}`, { schema });
  assert.deepEqual(answer, { UserMedical: { allergies: 'Polen' } });
  // The office finds them in the advanced table of the users, too.
  const table = await callAs('adm1', 'GET', '/clubs/1/users_table');
  const row = table.answer.rows.find(({ id }: { id: string }) => id === player.id);
  // The column joins section and field: `allergies` of `UserMedical` becomes
  // `userMedical_allergies`.
  assert.equal(row.userMedical_allergies, 'Polen');
});
