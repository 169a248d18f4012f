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

const hasChildren = ({ children }: Pick<CategoryNode, 'children'>) =>
  children.length ? 'global.state.has_subcategories' : null;

/**
 * What the menus of categories allow. One with sub-categories is neither hidden nor shown, and it is only removed together
 * with all of them.
 */
export const categoryRules = {
  hide: (row: CategoryNode & { show: boolean }) => hasChildren(row) ?? (row.show ? null : 'global.state.already_so'),
  show: (row: CategoryNode & { show: boolean }) => hasChildren(row) ?? (row.show ? 'global.state.already_so' : null),
  remove: ({ children }: CategoryNode, selected: readonly CategoryNode[] = []) =>
    hasChildren({ children: children.filter((child) => !selected.some(({ id }) => id === child.id)) }),
};
