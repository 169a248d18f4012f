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

/** Drops the rows that have left the list. "All" ends with its last listed row, so rows that follow are not selected. */
export function keepOnly<Row>({ all, rows }: Selection<Row>, listed: ReadonlySet<Row>): Selection<Row> {
  const kept = new Set([...rows].filter((row) => listed.has(row)));
  return all && kept.size === listed.size ? nothing : { all, rows: kept };
}
