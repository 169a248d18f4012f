import type { Id, PriceOption, ShopProductRecord } from '@core/records';
import { optionTitle } from './products';

/** Lists every price of a product with the names of its group and its option. */
export function pricesOf({ productGroup }: Pick<ShopProductRecord, 'productGroup'>) {
  return (productGroup ?? []).flatMap((group) =>
    group.productGroupSub.flatMap((option) =>
      option.productGroupSubPrice.map((price) => ({
        groupId: group.id,
        group: group.name,
        option: optionTitle(option),
        price,
      })),
    ),
  );
}

export type NamedPrice = ReturnType<typeof pricesOf>[number];

export function findPrice(product: Pick<ShopProductRecord, 'productGroup'>, priceId: Id): NamedPrice | undefined {
  return pricesOf(product).find(({ price }) => price.id === priceId);
}

/** Joins the names that a price and, optionally, one of its payments have. */
export function conceptOf({ group, option, price }: NamedPrice, payment?: Pick<PriceOption, 'name'>): string {
  return [group, option, price.name, payment?.name].filter(Boolean).join(' - ');
}
