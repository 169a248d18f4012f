import type { Id } from '@core/records';
import type { PublicationCategoryRecord } from '../../publication';

/** A category as the desk lists it, with its sub-categories. There are two levels. */
export interface CategoryRow {
  id: Id;
  name: string;
  description: string | null;
  slug: string;
  /** Visitors see it. */
  show: boolean;
  numPublications: number;
  children: CategoryRow[];
}

export const categoryRow = (category: PublicationCategoryRecord): CategoryRow => ({
  id: category.id,
  name: category.name,
  description: category.description,
  slug: category.lastSlug,
  show: category.active,
  numPublications: category.publicationlabel?.length ?? 0,
  children: (category.publicationCategory ?? []).map(categoryRow),
});

/** One below the other, sub-categories behind a dash. */
export const flatList = (tree: readonly CategoryRow[]): CategoryRow[] =>
  tree.flatMap((row) => [row, ...row.children.map((child) => ({ ...child, name: `— ${child.name}` }))]);

/** As the platform takes the order. */
export const orderOf = (tree: readonly CategoryRow[]): { id: Id; categoryParent?: Id }[] =>
  tree.flatMap(({ id, children }) => [{ id }, ...children.map((child) => ({ id: child.id, categoryParent: id }))]);

/** Of the chosen rows, those that can be removed: a category goes only with all its sub-categories. */
export function removable(chosen: readonly CategoryRow[]): Id[] {
  const ids = chosen.map(({ id }) => id);
  return chosen.filter(({ children }) => children.every(({ id }) => ids.includes(id))).map(({ id }) => id);
}
