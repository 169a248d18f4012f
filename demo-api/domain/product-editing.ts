/*
 * Validates and stores the product that a registration sells. A product holds groups, groups hold
 * options, and options hold prices, each with its own id. storeProduct doesn't validate prices
 * itself, so checkPrices has to run before it.
 */
import type { ProductGroupBody, ProductPrices } from '../../src/app/core/records/registration-editing.ts';
import type { PriceOption, ProductGroup } from '../../src/app/core/records/registrations.ts';
import { Refusal } from '../core/api.ts';
import { nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { Product } from '../data/products.ts';
import type { Inscription } from '../data/registrations.ts';
import { productOf } from './registrations.ts';

/** Returns the groups and everything in them that has an id. */
const elementsOf = (groups: ProductGroupBody[]): { id?: string }[] =>
  groups.flatMap((group) => [
    group,
    ...group.productGroupAttributes,
    ...group.productGroupSub.flatMap((option) => [option, ...option.productGroupSubPrice]),
  ]);

export function checkPrices(clubId: string, { savingId, productGroup }: ProductPrices): void {
  const isOwn = (records: { id: string; clubId: string }[], id: string) =>
    records.some((record) => record.id === id && record.clubId === clubId);
  // A recurrent price also needs a recurrence rule, and the tax must belong to the same club.
  const isPayable = ({ value, tax, paymentMethods, recurrent, recurrence }: PriceOption) =>
    Number.isInteger(value) && isOwn(db.taxes, tax) && paymentMethods?.length && (!recurrent || recurrence?.rrule);
  const isComplete = ({ name, productGroupSub }: ProductGroupBody) =>
    name &&
    allOf(productGroupSub, (option) => allOf(option.productGroupSubPrice, ({ data }) => allOf(data, isPayable)));
  if (!isOwn(db.savings, savingId) || !allOf(productGroup, isComplete)) throw new Refusal(400, 'EINVALIDPRODUCT');
}

/**
 * Unlike every alone, this fails on a missing or empty list, so a product needs at least one
 * group, option, price and payable entry.
 */
const allOf = <T>(items: T[] | undefined, test: (item: T) => unknown) => !!items?.length && items.every(test);

/** Creates or replaces the product of a registration. An element keeps its id only if this product had it before. */
export function storeProduct(inscription: Inscription, title: string, prices: ProductPrices): Product {
  const stored = productOf(inscription.id);
  const ownIds = new Set(elementsOf(stored?.productGroup ?? []).map(({ id }) => id));
  // Products and their elements share one range of ids, so all of them are collected.
  const takenIds = db.products.flatMap((product) =>
    [product, ...elementsOf(product.productGroup)].map(({ id }) => id!),
  );
  let freeId = Number(nextId(takenIds));
  // Cloned because ids are written into the groups next, which would otherwise change the caller's
  // object.
  const groups = structuredClone(prices.productGroup);
  // Ids that this product didn't have are replaced. If the first free id is 41, two new elements
  // get 41 and 42, and a new product gets 43.
  for (const element of elementsOf(groups)) if (!ownIds.has(element.id)) element.id = String(freeId++);

  const product: Product = {
    ...{ id: stored?.id ?? String(freeId), clubId: inscription.clubId, inscriptionId: inscription.id, title },
    ...{ savingId: prices.savingId, mandatory: !!prices.mandatory, productAdditional: [], productImg: [] },
    productGroup: groups as ProductGroup[],
  };
  db.products = [...db.products.filter((other) => other !== stored), product];
  // An option without a stock number counts as 1, so it is never sold out.
  inscription.notStock = groups.every(({ productGroupSub }) => productGroupSub.every(({ stock }) => (stock ?? 1) <= 0));
  return product;
}
