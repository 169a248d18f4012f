import { valueOf } from './table-settings';
import type { TableConfigPrototype, TableRowConfig } from './table-settings';

/** A column as the column chooser lists it. */
export type ColumnChoice = Pick<TableRowConfig, 'configTitle' | 'dontTranslateTitle' | 'titleVariables'> & {
  name: string;
  /** The column is shown. */
  active: boolean;
};

/** A column as the table draws it. */
export interface ShownColumn<Row extends object> {
  key: string;
  settings: TableRowConfig<Row>;
  /** Classes of its header, filter and cells. */
  classes: string;
  /** Where the column stands still while the table is scrolled sideways; the places are measured. */
  left: string | null;
  right: string | null;
}

/** Those shown first, in their order; the others follow as they were declared. */
export function columnChoices<Row extends object>({
  columns,
  columnsVisible,
}: TableConfigPrototype<Row>): ColumnChoice[] {
  const offered = Object.keys(columns).filter((key) => !columns[key].hidden);
  const shown = columnsVisible?.filter((key) => offered.includes(key)) ?? offered;
  return [...new Set([...shown, ...offered])].map((name) => {
    const { configTitle, dontTranslateTitle, titleVariables } = columns[name];
    return { name, active: shown.includes(name), configTitle, dontTranslateTitle, titleVariables };
  });
}

export function shownColumns<Row extends object>(
  { columns }: TableConfigPrototype<Row>,
  choices: readonly ColumnChoice[],
): ShownColumn<Row>[] {
  return choices
    .filter(({ active }) => active)
    .map(({ name }, i) => {
      const settings = columns[name];
      const { type, stickedBack, stickedFront } = settings;
      const pin = stickedBack ? 'end' : stickedFront ? 'start' : null;
      const isAmount = type === 'number' || type === 'money';
      return {
        key: name,
        settings,
        classes: [isAmount && 'right', settings.class, pin && `pinned-${pin}`].filter(Boolean).join(' '),
        left: pin === 'start' ? `var(--left-${i})` : null,
        right: pin === 'end' ? `var(--right-${i})` : null,
      };
    });
}

export const opensPanels = ({ expansionPanel }: Pick<TableConfigPrototype, 'expansionPanel'>): boolean =>
  !!expansionPanel && expansionPanel.showExpansion !== false;

/** What takes the most room among the texts and numbers of a column. */
export function longestText<Row extends object>(rows: readonly Row[], { key, settings }: ShownColumn<Row>): string {
  if (settings.type && !['text', 'string', 'number'].includes(settings.type)) return '';
  let longest = '';
  for (const row of rows) {
    const value = valueOf(row, key);
    const text = typeof value === 'number' ? String(value) : value;
    if (typeof text === 'string' && text.length > longest.length) longest = text;
  }
  return longest;
}
