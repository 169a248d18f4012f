/** The cards that a person has left with a club: one of the card processor, and a token of the card gateway. */
export interface StoredCard {
  clubId: string;
  userId: string;
  cardId: string | null;
  token: string | null;
}

export function createStoredCards() {
  // The member mem1 has both, and a bank account too.
  const storedCards: StoredCard[] = [{ clubId: '1', userId: '1009', cardId: 'pm_visa_4242_seed', token: 'token1009' }];
  return { storedCards };
}
