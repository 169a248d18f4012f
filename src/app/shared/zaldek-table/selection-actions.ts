/**
 * Returns why an action does not apply to a row, as a catalogue key, or null if it does. A row's own menu asks the same
 * function. A few rules depend on what else is selected.
 */
export type Refusal<Row extends object> = (row: Row, selected: readonly Row[]) => string | null;

export interface MultipleSelectAction<Row extends object = object> {
  type?: 'custom';
  text?: string;
  icon?: string;
  tooltip?: string;
  broadcastKey: string;
  condition?: () => boolean;
  /** Without it, the action applies to every row that can be selected. */
  refusalOf?: Refusal<Row>;
}

/** What is chosen for the selected rows. */
export interface SelectionAction<Row> {
  key: string;
  /** The rows that the action applies to. There is at least one. */
  rows: readonly Row[];
  /** The other selected rows. The question and the outcome name them. */
  leftOut: LeftOut;
  /** All of them, for an action that reports on each row itself. */
  selected: readonly Row[];
}

/** The selected rows that an action does not apply to. */
export interface LeftOut {
  count: number;
  /** The catalogue key of a sentence that gives the reason, or the sentences themselves. */
  why: string;
}

/** Refuses the rows that an action would leave as they are. */
export const unless =
  <Row extends object>(isSo: (row: Row) => boolean): ((row: Row) => string | null) =>
  (row) =>
    isSo(row) ? 'global.state.already_so' : null;

/** Hiding and showing rows. */
export const visibilityRules = <Row extends object>(isShown: (row: Row) => boolean) => ({
  hide: unless((row: Row) => !isShown(row)),
  show: unless(isShown),
});

type CommonKey = 'hide' | 'show' | 'remove' | 'move';

/** Returns common actions on the selected rows, each with its rule. Each sends its own name as the key. */
export const selectionActions = <Row extends object>(
  rules: Partial<Record<CommonKey, Refusal<Row> | null>>,
): MultipleSelectAction<Row>[] =>
  Object.entries(rules).map(([key, refusalOf]) => ({
    type: 'custom',
    text: `global.common.${key}`,
    broadcastKey: key,
    refusalOf: refusalOf ?? undefined,
  }));

/** Groups the rows that an action does not apply to by the reason. */
export function refusedBy<Row extends object>(
  { refusalOf }: Pick<MultipleSelectAction<Row>, 'refusalOf'>,
  selected: readonly Row[],
): Map<string, Row[]> {
  const refused = new Map<string, Row[]>();
  for (const row of refusalOf ? selected : []) {
    const why = refusalOf!(row, selected);
    const others = why && refused.get(why);
    if (others) others.push(row);
    else if (why) refused.set(why, [row]);
  }
  return refused;
}
