/*
 * Checks the movement routes by sending requests as named people through callAs and comparing the
 * answers with the shared db. The tests cover changes to several movements at once, the purchase
 * that joins a request's movements, and who may read or write what.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { callAs, readAsVisitor } from '../core/harness.ts';
import { db } from '../core/store.ts';

const base = '/clubs/1/accounting';
/**
 * Looks the movement up afresh on each call, so an assertion after a request sees what is stored
 * by then.
 */
const named = (concept: string) => db.movements.find((movement) => movement.concept === concept)!;

test('a change of several movements is applied to all or to none', async () => {
  const [open, paidByCard] = [named('Balones'), named('Equipación de juego')];
  const path = `${base}/transaction/${open.id},${paidByCard.id}`;
  // The first movement could be changed on its own, but the second is locked by its card payment,
  // so both must stay as they were.
  assert.equal((await callAs('adm1', 'PUT', path, [{ value: -1 }, { value: 1 }])).status, 409);
  assert.equal((await callAs('adm1', 'DELETE', path)).status, 409);
  assert.equal(named('Balones').value, -23_595);

  // The value is negative, and a direct debit can't be used for an expense.
  const directDebit = await callAs('adm1', 'PUT', `${base}/transaction/${open.id}`, { paymentMethod: 'DOM' });
  assert.equal(directDebit.answer.message, 'EDOMNOTALLOWED');
});

test('the movements added for a request join one purchase', async () => {
  // Starts from a request without a purchase, so that the first movement has to create one.
  const { id: requestId } = db.inscriptionRequests.find(({ purchaseId, status }) => status === 5 && !purchaseId)!;
  const body = { concept: 'Extra', value: 100, date: '2024-03-05', savingId: '1', forInscription: true, requestId };
  const {
    answer: [first],
  } = await callAs('adm1', 'POST', `${base}/transaction`, body);
  await callAs('adm1', 'POST', `${base}/transaction`, { ...body, purchaseId: first.purchaseId });
  const { answer: rows } = await callAs('adm1', 'GET', `${base}/transaction/request/${requestId}`);
  assert.deepEqual(
    rows.map((row: { purchase_inscriptionRequest: { id: string } }) => row.purchase_inscriptionRequest.id),
    [requestId, requestId],
  );
});

test('accountants write movements, and members read their own and nothing of the club’s bank or keys', async () => {
  const statusOf = async (person: string, verb: string, path: string) => (await callAs(person, verb, path)).status;
  assert.equal(await statusOf('tut1', 'GET', '/clubs/1/user/pla2/accounting/transactions'), 200);
  assert.equal(await statusOf('pla1', 'GET', '/clubs/1/user/pla2/accounting/transactions'), 403);
  assert.equal(await statusOf('acc1', 'PUT', `${base}/transaction/pay/1`), 200);
  assert.equal(await statusOf('acc1', 'POST', `${base}/sepa/confirm/1`), 403);
  // Movement 1 is asked for through another club, whose administrator must not find it.
  assert.equal(await statusOf('adm2', 'GET', '/clubs/2/accounting/transaction/1'), 404);

  const { answer: savings } = await callAs('pla1', 'GET', `${base}/savings?cash=true`);
  assert.deepEqual(savings[0], { id: '1', name: 'Principal', active: true });
  const asAdministrator = (await callAs('adm1', 'GET', '/clubs/1/payment/config')).answer;
  // Joined as text, both answers can be searched for the keys at whatever depth they might appear.
  const configs = JSON.stringify([asAdministrator, await readAsVisitor('/clubs/1/payment/config')]);
  assert.doesNotMatch(configs, /sk_demo|merchant-key/);
});
