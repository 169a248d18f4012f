/** Chosen rows: these, or with `all` every row except these, loaded or not. */
export interface Selection<Row> {
  readonly all: boolean;
  readonly rows: ReadonlySet<Row>;
}

export const nothing: Selection<never> = { all: false, rows: new Set() };
export const everything: Selection<never> = { all: true, rows: new Set() };

export const isChosen = <Row>({ all, rows }: Selection<Row>, row: Row): boolean => rows.has(row) !== all;

export const countChosen = <Row>({ all, rows }: Selection<Row>, total: number): number =>
  all ? total - rows.size : rows.size;

/** Adds a row or takes it out. `total`: how many rows there are to choose from. */
export function toggle<Row>(selection: Selection<Row>, row: Row, total: number): Selection<Row> {
  const rows = new Set(selection.rows);
  if (!rows.delete(row)) rows.add(row);
  return settle({ all: selection.all, rows }, total);
}

/** Forgets the rows that are no longer there. */
export function keepOnly<Row>({ all, rows }: Selection<Row>, present: ReadonlySet<Row>, total: number): Selection<Row> {
  return settle({ all, rows: new Set([...rows].filter((row) => present.has(row))) }, total);
}

/** Every row chosen one by one is "all"; all but every row is nothing. */
function settle<Row>(selection: Selection<Row>, total: number): Selection<Row> {
  if (selection.rows.size < total) return selection;
  return selection.all || !total ? nothing : everything;
}
