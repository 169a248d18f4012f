import type { ProductGroup, ProductGroupSub } from '@core/records';

/** Returns the title of an option, or "" for the only option of a single group. */
export function optionTitle({ name }: Pick<ProductGroupSub, 'name'>): string {
  return name && typeof name === 'object' ? (name.title ?? '') : '';
}

/** A single group offers no choice of options: it has exactly one, without a name. */
export function isSingleGroup({ productGroupSub: options }: Pick<ProductGroup, 'productGroupSub'>): boolean {
  return options.length === 1 && !optionTitle(options[0]);
}

export function isSoldOut({ stock }: Pick<ProductGroupSub, 'stock'>): boolean {
  return typeof stock === 'number' && stock <= 0;
}
