import type { AccountingCategory } from '@core/records';

/** Lets a child that shares its name with another category also name its parent, so that lists tell them apart. */
export function distinctCategories(tree: readonly AccountingCategory[]): AccountingCategory[] {
  const names = tree.flatMap((parent) => [parent, ...(parent.children ?? [])]).map(({ name }) => name);
  const isShared = (name: string) => names.indexOf(name) !== names.lastIndexOf(name);
  return tree.map((parent) => ({
    ...parent,
    children: parent.children?.map((child) =>
      isShared(child.name) ? { ...child, name: `${child.name} (${parent.name})` } : child,
    ),
  }));
}
