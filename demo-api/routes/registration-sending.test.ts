/*
 * Tests the sign-up in its two calls, from the creation of a request to the reading of an uploaded
 * file. `schoolSignUp` makes the first call and returns a complete body for the second; the tests
 * send that body unchanged, with one part spoilt, or as the wrong user.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, callAs, origin, readAsVisitor, tokenOf } from '../core/harness.ts';
import { db } from '../core/store.ts';
import { inscriptionIds } from '../data/registrations.ts';

const create = '/clubs/1/inscriptions/request';
const send = '/clubs/1/shop/inscriptions/requests';

/**
 * Each call stores a new request for user 1007, sent by `tut1`. The product and price ids are read
 * from the public product, so they need not be fixed here; the price belongs to the second option
 * of the first group.
 */
async function schoolSignUp() {
  const { answer } = await callAs('tut1', 'POST', create, { userId: '1007', inscriptionIds: [inscriptionIds.school] });
  const [product] = await readAsVisitor(`/clubs/1/shop/products/${inscriptionIds.school}`);
  const priceId = product.productGroup[0].productGroupSub[1].productGroupSubPrice[0].id;
  return {
    inscriptionData: {
      zaldekForm: { UserClub: { phone1: '600000000', userPhoto: 'data:image/jpeg;base64,/9j/' } },
      tutorData: [{ userId: '1008', owner: true }],
      checkForms: [{ inscriptionCheckFormId: '1', checked: true }],
      inscriptionRequestIds: [answer[0].id],
      conditionsAccepted: true,
    },
    purchaseData: { purchases: [{ productId: product.id, prices: [{ priceId, paymentMethod: ['CAS'] }] }] },
  };
}

test('a sign-up that is sent twice takes one place, and only its family and the office read its files', async () => {
  const body = await schoolSignUp();
  for (let time = 0; time < 2; time++) assert.equal((await callAs('tut1', 'PATCH', send, body)).status, 200);

  const [product] = await readAsVisitor(`/clubs/1/shop/products/${inscriptionIds.school}`);
  // The stock is 7 after both sends; if the repeat took a place of its own, it would be 6.
  assert.equal(product.productGroup[0].productGroupSub[1].stock, 7);
  // The request created by `schoolSignUp` is the last one pushed. Its owner comes from the tutor
  // marked `owner` in the body.
  const { status, ownerId, data } = db.inscriptionRequests.at(-1)!;
  assert.deepEqual({ status, ownerId }, { status: 2, ownerId: '1008' });

  // The photo was sent as a data URL, but the stored answer holds a file name, which has to be
  // encoded to fit in a path.
  const file = `${origin}/clubs/1/inscriptionData/${encodeURIComponent((data['UserClub'] as { userPhoto: string }).userPhoto)}`;
  // The empty name sends no `Authorization` header, hence 401. `mem1` is signed in but is neither
  // family, sender nor office, hence 403.
  for (const [user, expected] of [
    ['tut1', 200],
    ['adm1', 200],
    ['mem1', 403],
    ['', 401],
  ] as const) {
    assert.equal((await fetch(file, { headers: user ? { Authorization: tokenOf(user) } : {} })).status, expected, user);
  }
});

test('an incomplete sign-up is refused', async () => {
  const { inscriptionData, purchaseData } = await schoolSignUp();
  // Each row spoils one part of a body that is otherwise complete, so the code can only come from
  // that part. The fourth names as payer someone other than the caller, and the last leaves the
  // answers whole but chooses no price.
  for (const [change, purchases, code] of [
    [{ zaldekForm: {} }, purchaseData.purchases, 'EMISSINGFIELD'],
    [{ checkForms: [] }, purchaseData.purchases, 'ECONDITIONSNOTACCEPTED'],
    [{ tutorData: [] }, purchaseData.purchases, 'ETUTORNUMBER'],
    [{ tutorData: [{ userId: '1009', owner: true }] }, purchaseData.purchases, 'EFORBIDDEN'],
    [{}, [{}], 'EMANDATORYPRODUCT'],
  ] as const) {
    const body = { inscriptionData: { ...inscriptionData, ...change }, purchaseData: { purchases } };
    assert.equal((await callAs('tut1', 'PATCH', send, body)).answer.message, code);
  }
});

test("nobody signs up a stranger or fills a stranger's request", async () => {
  const body = { userId: '1007', inscriptionIds: [inscriptionIds.openDay] };
  assert.equal((await call('POST', create, { body })).status, 401);
  assert.equal((await callAs('mem1', 'POST', create, body)).status, 403);
  // The request belongs to `tut1`, and for another sender it counts as not existing: 404, not 403.
  assert.equal((await callAs('mem1', 'PATCH', send, await schoolSignUp())).status, 404);
});
