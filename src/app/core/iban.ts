/** Returns an IBAN as banks exchange it: in capitals, without the blanks and marks between its groups. */
export const plainIban = (typed: string | null | undefined): string =>
  (typed ?? '').replace(/[\s.-]/g, '').toUpperCase();
