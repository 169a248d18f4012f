import type { AccountingCategory } from '@core/records';

/**
 * Lets a category that shares its name with another one also name its parent or, if it has none, its description, so that
 * lists tell them apart.
 */
export function distinctCategories(tree: readonly AccountingCategory[]): AccountingCategory[] {
  const names = tree.flatMap((parent) => [parent, ...(parent.children ?? [])]).map(({ name }) => name);
  const explained = (category: AccountingCategory, by: string | null): AccountingCategory => {
    const { name } = category;
    const isShared = names.indexOf(name) !== names.lastIndexOf(name);
    return isShared && by ? { ...category, name: `${name} (${by})` } : category;
  };
  return tree.map((parent) => ({
    ...explained(parent, parent.description),
    children: parent.children?.map((child) => explained(child, parent.name)),
  }));
}
