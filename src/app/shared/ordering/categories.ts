import type { Id } from '@core/records';

/** A category with its sub-categories. There are two levels. */
export interface CategoryNode {
  id: Id;
  name: string;
  children: readonly this[];
}

/** Lists the categories one below the other, with sub-categories behind a dash. */
export const flatList = <Row extends CategoryNode>(tree: readonly Row[]): Row[] =>
  tree.flatMap((row) => [row, ...row.children.map((child) => ({ ...child, name: `— ${child.name}` }))]);

/** Returns the order as the platform takes it. */
export const orderOf = (
  tree: readonly { id: Id; children?: readonly { id: Id }[] | null }[],
): { id: Id; categoryParent?: Id }[] =>
  tree.flatMap(({ id, children }) => [
    { id },
    ...(children ?? []).map((child) => ({ id: child.id, categoryParent: id })),
  ]);

/** Returns those of the chosen rows that can be removed: a category goes only with all its sub-categories. */
export function removable(chosen: readonly CategoryNode[]): Id[] {
  const ids = chosen.map(({ id }) => id);
  return chosen.filter(({ children }) => children.every(({ id }) => ids.includes(id))).map(({ id }) => id);
}
