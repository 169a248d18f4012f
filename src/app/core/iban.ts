/**
 * Returns an IBAN as banks exchange it: in capitals, without the blanks and marks between its groups, and without the
 * invisible marks that come along with copied text.
 */
export const plainIban = (typed: string | null | undefined): string =>
  (typed ?? '').replace(/[\s.\p{Pd}\p{Cf}]/gu, '').toUpperCase();

/** Returns a typed account without the blanks around its texts. */
export const plainAccount = (typed: { owner: string; ownerIdentificationDocument: string; iban: string }) => ({
  owner: typed.owner.trim(),
  ownerIdentificationDocument: typed.ownerIdentificationDocument.trim(),
  iban: plainIban(typed.iban),
});

/** How long the name of an account's holder may be. Direct debits carry 70 letters. */
export const ownerLength = { minlength: 3, maxlength: 70 };
