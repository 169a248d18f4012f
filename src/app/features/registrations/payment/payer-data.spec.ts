/*
 * Checks which parts of an account `wholeAccount` takes over from the known ones. Each row holds a
 * title, the given part, the account sent with the request, the stored one and the expected whole.
 */
import { wholeAccount } from './payer-data.service';

/**
 * The space matters: the first row gives the same IBAN without it and must still find this holder.
 */
const ana = { owner: 'Ana', ownerIdentificationDocument: '12345678Z', IBAN: 'ES91 2100' };
const pau = { owner: 'Pau', ownerIdentificationDocument: '87654321X', IBAN: 'ES792100' };
const { owner, IBAN } = ana;
const nothing = undefined;

describe('an account that a form has asked for in part', () => {
  it.each([
    ['only the IBAN, as it is stored', { IBAN: 'ES912100' }, nothing, ana, { ...ana, IBAN: 'ES912100' }],
    ['only the IBAN, as the request tells it, too', { IBAN }, ana, pau, ana],
    ['only the IBAN, which the office has taken from the record', { IBAN }, pau, ana, ana],
    ['only a new IBAN', { IBAN: 'ES17' }, { IBAN: 'ES17' }, ana, { ...ana, IBAN: 'ES17' }],
    ['only a new IBAN of somebody who has no account', { IBAN }, { IBAN }, nothing, { IBAN }],
    ['a new holder without a document', { owner: 'Pau', IBAN }, nothing, ana, { owner: 'Pau', IBAN }],
    ['the same holder without a document', { owner, IBAN }, nothing, ana, ana],
    ['a holder that was left empty', { owner: '', IBAN }, nothing, ana, ana],
    [
      'only the document',
      { ownerIdentificationDocument: 'PA1' },
      nothing,
      ana,
      { ...ana, ownerIdentificationDocument: 'PA1' },
    ],
    ['only the holder', { owner: 'Pau' }, { owner: 'Pau' }, ana, { owner: 'Pau', IBAN }],
    ['all of it', pau, ana, ana, pau],
  ])('%s', (_, given, sent, stored, whole) => {
    // The sent account goes first, so it wins unless the IBAN points to the stored one, as in the
    // third row.
    expect(wholeAccount(given, [sent, stored])).toEqual(whole);
  });
});
