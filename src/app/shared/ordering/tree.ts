import { linkedSignal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import type { Id } from '@core/records';

/** A row of a list with at most two levels. */
export interface TreeRow {
  id: Id | number;
  children?: readonly this[];
}

type RowId = TreeRow['id'];

/**
 * How rows may change level. "flat": there is one level. "free": a row without children may go to either level.
 * "groups": every row keeps its level, and a child may move to another parent.
 */
export type Nesting = 'flat' | 'free' | 'groups';

/** Where a row is put: next to another row, or at the end of that row's children. */
export interface Place {
  target: RowId;
  side: 'before' | 'after' | 'into';
}

/**
 * For a list that is loaded again: returns the new rows, with the former object in place of each that is as it was. Only
 * what has changed is then drawn again, and if nothing has, the list also keeps its selection and an open menu.
 */
export function keepUnchanged<Row extends object>(rows: Row[], former: Row[] = []): Row[] {
  const known = new Map(former.map((row) => [JSON.stringify(row), row]));
  const merged = rows.map((row) => known.get(JSON.stringify(row)) ?? row);
  const isSame = merged.length === former.length && merged.every((row, place) => row === former[place]);
  return isSame ? former : merged;
}

/** The rows that a list shows: those that `read` returns, and until the next ones, what an action makes of them. */
export const shownRows = <Row extends object>(read: () => Row[] | undefined): WritableSignal<Row[]> =>
  linkedSignal<Row[], Row[]>({
    source: () => read() ?? [],
    computation: (rows, before) => keepUnchanged(rows, before?.value),
  });

export const allRows = <Row extends TreeRow>(tree: readonly Row[]): Row[] =>
  tree.flatMap((row) => [row, ...(row.children ?? [])]);

export const findRow = <Row extends TreeRow>(tree: readonly Row[], id: RowId): Row | undefined =>
  allRows(tree).find((row) => row.id === id);

export const parentOf = <Row extends TreeRow>(tree: readonly Row[], id: RowId): Row | undefined =>
  tree.find(({ children }) => children?.some((child) => child.id === id));

/** Returns a copy of the tree in which `replace` has been applied to the rows of both levels. */
function rebuilt<Row extends TreeRow>(tree: readonly Row[], replace: (row: Row) => Row | Row[]): Row[] {
  return tree.flatMap((row) => replace(row.children ? { ...row, children: rebuilt(row.children, replace) } : row));
}

export const without = <Row extends TreeRow>(tree: readonly Row[], ids: readonly RowId[]): Row[] =>
  rebuilt(tree, (row) => (ids.includes(row.id) ? [] : row));

export const changed = <Row extends TreeRow>(
  tree: readonly Row[],
  ids: readonly RowId[],
  changes: Partial<Row>,
): Row[] => rebuilt(tree, (row) => (ids.includes(row.id) ? { ...row, ...changes } : row));

/** Leaves a tree as it is that has lost the row or the target. */
export function moved<Row extends TreeRow>(tree: readonly Row[], id: RowId, { target, side }: Place): Row[] {
  const row = findRow(tree, id);
  if (!row || !findRow(tree, target)) return [...tree];
  return rebuilt(without(tree, [id]), (other) => {
    if (other.id !== target) return other;
    if (side === 'into') return { ...other, children: [...(other.children ?? []), row] };
    return side === 'before' ? [row, other] : [other, row];
  });
}

/** Returns where a dragged row would land. `depth` is the pointer's height within the other row's line, from 0 to 1. */
export function placeOver(
  tree: readonly TreeRow[],
  nesting: Nesting,
  dragged: RowId,
  over: RowId,
  depth: number,
): Place | null {
  const parent = parentOf(tree, over);
  if (over === dragged || parent?.id === dragged) return null;
  const beside: Place = { target: over, side: depth < 0.5 ? 'before' : 'after' };
  if (staysOnTop(tree, nesting, dragged)) return parent ? { target: parent.id, side: 'after' } : beside;
  if (parent) return beside;
  if (nesting === 'groups') return { target: over, side: 'into' };
  if (depth < 0.3) return beside;
  return depth > 0.7 && !findRow(tree, over)?.children?.length ? beside : { target: over, side: 'into' };
}

/** Returns the first or the last place that a dragged row can take, or null if it is there already. */
export function placeAtEdge(
  tree: readonly TreeRow[],
  nesting: Nesting,
  dragged: RowId,
  side: 'before' | 'after',
): Place | null {
  const outermost = (rows: readonly TreeRow[] | undefined) => rows?.at(side === 'before' ? 0 : -1);
  const row = outermost(tree)!;
  if (nesting !== 'groups' || !parentOf(tree, dragged)) return row.id === dragged ? null : { target: row.id, side };
  const child = outermost(row.children);
  if (!child) return { target: row.id, side: 'into' };
  return child.id === dragged ? null : { target: child.id, side };
}

/** Returns the place to which an arrow key moves a row, or null if it can go no further. */
export function placeBy(key: string, tree: readonly TreeRow[], nesting: Nesting, id: RowId): Place | null {
  const parent = parentOf(tree, id);
  const [previous, next] = neighboursOf(parent?.children ?? tree, id);
  // In fixed groups, a child leaves its group over the first or the last place.
  const [previousGroup, nextGroup] = parent && nesting === 'groups' ? neighboursOf(tree, parent.id) : [];
  const at = (row: TreeRow | undefined, side: Place['side']) => (row ? { target: row.id, side } : null);
  switch (key) {
    case 'ArrowUp':
      return at(previous, 'before') ?? at(previousGroup, 'into');
    case 'ArrowDown':
      return at(next, 'after') ?? at(nextGroup?.children?.[0], 'before') ?? at(nextGroup, 'into');
    case 'ArrowLeft':
      return nesting === 'free' ? at(parent, 'after') : null;
    case 'ArrowRight':
      return parent || staysOnTop(tree, nesting, id) ? null : at(previous, 'into');
    default:
      return null;
  }
}

function staysOnTop(tree: readonly TreeRow[], nesting: Nesting, id: RowId): boolean {
  return nesting === 'free' ? !!findRow(tree, id)?.children?.length : !parentOf(tree, id);
}

function neighboursOf(rows: readonly TreeRow[], id: RowId): (TreeRow | undefined)[] {
  const index = rows.findIndex((row) => row.id === id);
  return [rows[index - 1], rows[index + 1]];
}
