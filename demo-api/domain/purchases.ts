/*
 * Checks and records what a registration request buys, and keeps the stock of the product's
 * options in step. checkPurchase only refuses and changes nothing; storePurchase doesn't repeat
 * those checks, so it relies on being called afterwards. Both do nothing for a registration
 * without a product.
 */
import type { Purchase } from '../../src/app/core/records/registration-forms.ts';
import { nextId } from '../core/records.ts';
import { Refusal } from '../core/refusal.ts';
import { db } from '../core/store.ts';
import type { Product } from '../data/products.ts';
import type { InscriptionRequest } from '../data/registrations.ts';
import { productOf } from './registrations.ts';

type ChosenPrices = NonNullable<Purchase['prices']>;

/** Returns a price with the option and the group that it belongs to. */
export function findPrice({ productGroup }: Product, priceId: string) {
  return productGroup
    .flatMap((group) =>
      group.productGroupSub.flatMap((option) => option.productGroupSubPrice.map((price) => ({ group, option, price }))),
    )
    .find(({ price }) => price.id === String(priceId));
}

/**
 * A request that has bought nothing yet holds an empty list.
 */
const heldBy = (request: InscriptionRequest): ChosenPrices =>
  db.inscriptionPurchases.find(({ id }) => id === request.purchaseId)?.productPrices ?? [];

/** Refuses prices and methods that the product does not offer. The office may skip required groups and oversell. */
export function checkPurchase(
  request: InscriptionRequest,
  { productId, prices = [] }: Purchase,
  byOffice: boolean,
): void {
  const product = productOf(request.inscriptionId);
  if (!product) return;
  if (prices.length && String(productId) !== product.id) throw new Refusal(400, 'EPRODUCTNOTEXISTS');
  const bought = prices.map(({ priceId, paymentMethod }) => {
    const found = findPrice(product, priceId);
    if (!found) throw new Refusal(400, 'EPRICENOTEXISTS');
    // Methods are matched by position: a price with two data entries needs two chosen methods,
    // each offered by its own entry.
    const isOffered = found.price.data.every(({ paymentMethods }, index) =>
      paymentMethods.includes(paymentMethod?.[index]),
    );
    if (!isOffered) throw new Refusal(400, 'EINVALIDPAYMENTMETHOD');
    return found;
  });
  if (byOffice) return;
  const skipped = product.productGroup.some(
    (group) => group.mandatory && !bought.some((entry) => entry.group === group),
  );
  if (skipped || (product.mandatory && !bought.length)) throw new Refusal(400, 'EMANDATORYPRODUCT');
  // An option that the request already holds may be chosen again at stock 0, since storePurchase
  // gives that place back first.
  const held = heldBy(request).map(({ priceId }) => findPrice(product, priceId)?.option);
  if (bought.some(({ option }) => (option.stock ?? 1) <= 0 && !held.includes(option)))
    throw new Refusal(409, 'ENOSTOCK');
}

/** Replaces what the request bought, and moves the places in and out of stock. */
export function storePurchase(request: InscriptionRequest, { prices = [] }: Purchase): void {
  const product = productOf(request.inscriptionId);
  if (!product) return;
  // The old places are returned before the new ones are taken, and before the stored purchase is
  // replaced, because heldBy reads it. Keeping the same option moves its stock from 3 to 4 and
  // back to 3.
  moveStock(product, heldBy(request), 1);
  moveStock(product, prices, -1);
  // A request keeps its purchase id when it changes its choice, so the new entry replaces the old
  // one.
  const id = (request.purchaseId ??= nextId(db.inscriptionPurchases, 8101));
  const others = db.inscriptionPurchases.filter((purchase) => purchase.id !== id);
  db.inscriptionPurchases = [...others, { id, productId: product.id, productPrices: prices }];
}

function moveStock(product: Product, prices: ChosenPrices, change: number): void {
  for (const { priceId } of prices) {
    const option = findPrice(product, priceId)?.option;
    // Options without a numeric stock are unlimited and are not counted.
    if (typeof option?.stock === 'number') option.stock += change;
  }
  const inscription = db.inscriptions.find(({ id }) => id === product.inscriptionId)!;
  // One mandatory group with no places left is enough to mark the registration as out of stock.
  inscription.notStock = product.productGroup.some(
    ({ mandatory, productGroupSub }) => mandatory && productGroupSub.every(({ stock }) => (stock ?? 1) <= 0),
  );
}
