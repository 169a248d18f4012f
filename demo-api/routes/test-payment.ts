/*
 * Runs a trial purchase in two steps: the first call records an id for the club, and the second
 * must name that id before a card is charged. Both share the purchases list, so paying depends on
 * an earlier buy.
 */
import { post, Refusal } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { idSequence, perWorld } from '../core/store.ts';
import { paymentMethodsOf, treasurers } from '../domain/accounting.ts';
import { cardWithId, chargeCard } from '../domain/cards.ts';

// The purchase with which an administrator tries the card processor's keys. It is not entered in the books.

const newId = idSequence(70_001);
const purchases = perWorld((): { id: string; clubId: string }[] => []);

post('/clubs/:club/shop/buy', treasurers, ({ club, body }) => {
  // A missing or empty purchases list falls back to an empty object, which the next line refuses.
  const [{ priceId, paymentMethod, amount } = {} as Record<string, unknown>] = body.purchases ?? [];
  if (!priceId || paymentMethod !== 'STR') throw new Refusal(400, 'EINVALIDPURCHASE');
  const id = newId();
  purchases().push({ id, clubId: club.id });
  return { purchase: { id }, stripeOperations: [{ purchaseId: id, amount }], paymentMethod: { STR: [priceId] } };
});

post('/clubs/:club/shop/payment/pay', treasurers, ({ club, body }) => {
  findOr404(purchases(), ({ id, clubId }) => id === body.purchaseId && clubId === club.id, 'EPURCHASENOTEXISTS');
  const cardId = /"id":"(\w+)"/.exec(Buffer.from(String(body.data), 'base64').toString())?.[1] ?? '';
  if (!cardWithId(cardId)) throw new Refusal(400, 'EINVALIDCARD');
  const [{ stripeSecretKey }] = paymentMethodsOf(club.id);
  // This failure and a declined card come back as an ordinary answer with a code, not as a
  // Refusal.
  if (!stripeSecretKey || /bad/i.test(stripeSecretKey)) return { error: true, code: 'BADSTRIPE' };
  const { error, errorType } = chargeCard(cardId);
  return error ? { error, code: errorType } : {};
});
