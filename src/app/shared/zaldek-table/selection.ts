/** The selected rows: exactly `rows`, or with `all` every row except `rows`, loaded or not. */
export interface Selection<Row> {
  readonly all: boolean;
  readonly rows: ReadonlySet<Row>;
}

export const nothing: Selection<never> = { all: false, rows: new Set() };
export const everything: Selection<never> = { all: true, rows: new Set() };

export const isSelected = <Row>({ all, rows }: Selection<Row>, row: Row): boolean => rows.has(row) !== all;

export const countSelected = <Row>({ all, rows }: Selection<Row>, total: number): number =>
  all ? total - rows.size : rows.size;

/**
 * Selects or deselects a row; `total` is the number of selectable rows. Ticking every row never sets `all`, because
 * `all` also covers rows that reach the server later.
 */
export function toggle<Row>({ all, rows }: Selection<Row>, row: Row, total: number): Selection<Row> {
  const toggled = new Set(rows);
  if (!toggled.delete(row)) toggled.add(row);
  return all && toggled.size >= total ? nothing : { all, rows: toggled };
}

/** The rows that can be selected, as far as they are loaded. */
export interface Listed<Row> {
  readonly selectable: ReadonlySet<Row>;
  /** No further rows are to be loaded. */
  readonly isWhole: boolean;
}

/**
 * Carries a selection over to the list as it is now. "All" of a list that was loaded whole means the rows that were ticked
 * there, and no newcomers. Otherwise it ends if none of its rows is still listed, or if a row that was left out may now
 * stand further down.
 */
export function carryOver<Row>(
  selection: Selection<Row>,
  former: Listed<Row>,
  { selectable }: Listed<Row>,
): Selection<Row> {
  const { all, rows } = selection;
  const kept = [...former.selectable].filter((row) => selectable.has(row) && isSelected(selection, row));
  if (!all || former.isWhole) return { all: false, rows: new Set(kept) };
  return kept.length && [...rows].every((row) => selectable.has(row)) ? selection : nothing;
}
