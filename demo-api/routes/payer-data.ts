/*
 * Reads and saves the bank account and cards with which a person pays a club. The handlers find
 * the person through payerIdOf and keep one account and one card record per club and person,
 * updating an existing one in place. A new card is stored only after chargeCard accepts it.
 */
import { electronicFormatIBAN, isValidIBAN } from 'ibantools';
import { applicantOr, get, post, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import { bankAccountOf } from '../domain/accounting.ts';
import { cardWithId, chargeCard } from '../domain/cards.ts';
import { findPerson } from '../domain/people.ts';

// The bank account and the cards with which a person pays a club.

const payerOrOffice = applicantOr('user', 'ADM', 'ACC');
const payerIdOf = ({ params }: Call) => findPerson(params['user'])!.id;
/**
 * Gives undefined if the person has no card record in this club, which the callers handle.
 */
const cardsOf = (call: Call) =>
  db.storedCards.find(({ clubId, userId }) => clubId === call.club.id && userId === payerIdOf(call));

get('/clubs/:club/users/:user/iban', payerOrOffice, (call) => {
  const account = bankAccountOf(call.club.id, payerIdOf(call));
  if (!account) return {};
  return { owner: account.owner, iban: account.IBAN, ownerIdentificationDocument: account.ownerIdentificationDocument };
});

post('/clubs/:club/users/:user/iban', payerOrOffice, (call) => {
  const { owner, iban, ownerIdentificationDocument } = call.body;
  // Spaces and dashes are removed and letters made upper case, so 'es12 3456' becomes 'ES123456'
  // before the check, and this form is what gets stored.
  const IBAN = electronicFormatIBAN(iban) ?? '';
  if (!owner || !ownerIdentificationDocument || !isValidIBAN(IBAN)) throw new Refusal(400, 'EINVALIDIBAN');
  const data = { owner, IBAN, ownerIdentificationDocument };
  const account = bankAccountOf(call.club.id, payerIdOf(call));
  // An update leaves paperMandate as it was; a new account starts without one.
  if (account) Object.assign(account, data);
  else db.bankAccounts.push({ clubId: call.club.id, userId: payerIdOf(call), ...data, paperMandate: false });
  return data;
});

get('/clubs/:club/payment/stripe/accounts/:user', payerOrOffice, (call) => ({
  paymentMethod: cardWithId(cardsOf(call)?.cardId ?? ''),
}));

get('/clubs/:club/payment/stripe/accountsFromCode/:code', roles('ADM', 'ACC'), ({ params }) => {
  const paymentMethod = cardWithId(params['code']);
  if (!paymentMethod) throw notFound('ECARDNOTEXISTS');
  return { paymentMethod };
});

/** The card processor checks the card first. Its refusal comes with status 200. */
post('/clubs/:club/payment/stripe/accounts/link/:user', payerOrOffice, (call) => {
  const cardId = String(call.body.data?.id);
  const { error, errorType } = chargeCard(cardId);
  // Returning here keeps the earlier card when the new one is refused.
  if (error) return { error, code: errorType };
  const cards = cardsOf(call);
  // Just the card id changes, so a token already held in the record survives.
  if (cards) cards.cardId = cardId;
  else db.storedCards.push({ clubId: call.club.id, userId: payerIdOf(call), cardId, token: null });
  return { error: false };
});

// Tells whether a token exists without sending the token itself.
get('/clubs/:club/payment/redsys/user/:user', payerOrOffice, (call) => ({ hasToken: !!cardsOf(call)?.token }));
