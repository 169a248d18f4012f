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

/** Where a category is put: next to another one of the same level, or among the sub-categories of one. */
export interface Place {
  target: Id;
  side: 'before' | 'after' | 'into';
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

export const findRow = (tree: readonly CategoryRow[], id: Id): CategoryRow | undefined =>
  tree.flatMap((row) => [row, ...row.children]).find((row) => row.id === id);

const parentOf = (tree: readonly CategoryRow[], id: Id): CategoryRow | undefined =>
  tree.find(({ children }) => children.some((child) => child.id === id));

export const withVisibility = (tree: readonly CategoryRow[], ids: readonly Id[], show: boolean): CategoryRow[] =>
  tree.map((row) => ({
    ...row,
    show: ids.includes(row.id) ? show : row.show,
    children: withVisibility(row.children, ids, show),
  }));

export const without = (tree: readonly CategoryRow[], ids: readonly Id[]): CategoryRow[] =>
  tree.filter(({ id }) => !ids.includes(id)).map((row) => ({ ...row, children: without(row.children, ids) }));

/** Of the chosen rows, those that can be removed: a category goes only with all its sub-categories. */
export function removable(chosen: readonly CategoryRow[]): Id[] {
  const ids = chosen.map(({ id }) => id);
  return chosen.filter(({ children }) => children.every(({ id }) => ids.includes(id))).map(({ id }) => id);
}

/**
 * Where a category that is dragged over another one would land. `depth`: how far down the pointer is within the other
 * one's own line, from 0 to 1.
 */
export function placeOver(tree: readonly CategoryRow[], dragged: Id, over: Id, depth: number): Place | null {
  const parent = parentOf(tree, over);
  const hasChildren = !!findRow(tree, dragged)?.children.length;
  if (over === dragged || (hasChildren && parent?.id === dragged)) return null;
  // A category with sub-categories stays on the upper level.
  if (hasChildren) return { target: parent?.id ?? over, side: !parent && depth < 0.5 ? 'before' : 'after' };
  if (parent) return { target: over, side: depth < 0.5 ? 'before' : 'after' };
  if (depth < 0.3) return { target: over, side: 'before' };
  return { target: over, side: depth > 0.7 && !findRow(tree, over)?.children.length ? 'after' : 'into' };
}

/** The place to which an arrow key moves a category; none where it can go no further. */
export function placeBy(key: string, tree: readonly CategoryRow[], id: Id): Place | null {
  const parent = parentOf(tree, id);
  const siblings = parent?.children ?? tree;
  const index = siblings.findIndex((row) => row.id === id);
  const [previous, next] = [siblings[index - 1]?.id, siblings[index + 1]?.id];
  switch (key) {
    case 'ArrowUp':
      return previous ? { target: previous, side: 'before' } : null;
    case 'ArrowDown':
      return next ? { target: next, side: 'after' } : null;
    case 'ArrowLeft':
      return parent ? { target: parent.id, side: 'after' } : null;
    case 'ArrowRight':
      return previous && !parent && !siblings[index].children.length ? { target: previous, side: 'into' } : null;
    default:
      return null;
  }
}

export function moved(tree: readonly CategoryRow[], id: Id, { target, side }: Place): CategoryRow[] {
  const row = findRow(tree, id)!;
  const put = (list: readonly CategoryRow[]): CategoryRow[] =>
    list.flatMap((other) => {
      if (other.id !== target) return { ...other, children: put(other.children) };
      if (side === 'into') return { ...other, children: [...other.children, row] };
      return side === 'before' ? [row, other] : [other, row];
    });
  return put(without(tree, [id]));
}
