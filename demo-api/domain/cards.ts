import type { CardProcessorResult } from '../../src/app/core/records/accounting.ts';
import { apiAddress } from '../settings.ts';

// The server's side of the stand-in card processor. The browser's side is `outside/card-kit.js`.

/** Returns the card that the kit made with this id. The id holds its brand and last four digits. */
export function cardWithId(id: string) {
  const [, brand, last4] = /^pm_([a-z]+)_(\d{4})_\w+$/.exec(id) ?? [];
  return last4 ? { id, card: { brand, last4 } } : undefined;
}

const refusals: Record<string, CardProcessorResult> = {
  '0341': { error: true, errorType: 'card_declined', message: 'Your card was declined.' },
  '0069': { error: true, errorType: 'expired_card', message: 'Your card has expired.' },
};

/** Returns what a movement stores about an attempt to charge the card. */
export function chargeCard(id: string): CardProcessorResult {
  const last4 = cardWithId(id)?.card.last4 ?? '0341';
  return refusals[last4] ?? { stripeRecipe: apiAddress('/assets/receipt') };
}
