import { valueOf } from './table-settings';
import type { ColumnRole, TableConfigPrototype, TableRowConfig } from './table-settings';

/** A column as the column chooser lists it. */
export type ColumnChoice = Pick<TableRowConfig, 'configTitle' | 'dontTranslateTitle' | 'titleVariables'> & {
  name: string;
  /** The column is shown. */
  active: boolean;
};

/** A column as the table renders it. */
export interface ShownColumn<Row extends object> {
  key: string;
  settings: TableRowConfig<Row>;
  role: ColumnRole;
  /** Cells of the column may take several lines. */
  wraps: boolean;
  /** Classes of the column's header, filter and cells. */
  classes: string;
  /** The CSS offsets of a pinned column. `PinnedColumnsDirective` measures the values. */
  left: string | null;
  right: string | null;
}

/** Returns the visible columns first, in their order, then the others as declared. */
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
  const keys = choices.filter(({ active }) => active).map(({ name }) => name);
  const roles = rolesOf(keys.map((key) => [key, columns[key]]));
  const name = roles.indexOf('name');
  const lead = roles.slice(0, Math.max(name, 0)).indexOf('icon');
  return keys.map((key, i) => {
    const settings = columns[key];
    const role = roles[i];
    const { type, stickedBack, stickedFront = i === name } = settings;
    const pin = stickedBack ? 'end' : stickedFront ? 'start' : null;
    const wraps = i === name || !!settings.class?.includes('long-text');
    const classes = [
      `role-${role}`,
      i === lead && 'lead',
      wraps && 'wraps',
      !wraps && (role === 'icon' || role === 'menu' || !isText(settings)) && 'column-fit',
      (type === 'number' || type === 'money') && 'right',
      settings.class,
      pin && `pinned-${pin}`,
    ];
    return {
      key,
      settings,
      role,
      wraps,
      classes: classes.filter(Boolean).join(' '),
      left: pin === 'start' ? `var(--left-${i})` : null,
      right: pin === 'end' ? `var(--right-${i})` : null,
    };
  });
}

const isText = ({ type = 'text' }: Pick<TableRowConfig, 'type'>) =>
  ['text', 'string', 'contact', 'text-translate', 'composite'].includes(type);

/** The quiet line of a stacked row holds this many columns, unless the screen chooses them itself. */
const lineLength = 2;

/**
 * Guesses the roles that the settings leave out. An untitled custom column is the menu if it is pinned or keyed
 * "actions"; otherwise it is an icon, like pictures and untitled markup. The first other column of text or markup
 * names the row, the first amount or else the first state is its key value, and the next plain columns form its line.
 */
function rolesOf<Row extends object>(columns: [string, TableRowConfig<Row>][]): ColumnRole[] {
  const roles = columns.map(([key, column]): ColumnRole | null => {
    const { role, title, type, stickedFront, stickedBack } = column;
    if (role) return role;
    if (type === 'image') return 'icon';
    if (title || (type !== 'custom' && type !== 'html')) return null;
    return type === 'custom' && (stickedFront || stickedBack || /actions$/i.test(key)) ? 'menu' : 'icon';
  });
  /** Gives a role that no column has to the first free columns that suit it. */
  const assign = (role: ColumnRole, suits: (column: TableRowConfig<Row>) => boolean, count = 1) => {
    if (roles.includes(role)) return;
    const free = columns.flatMap(([, column], i) => (roles[i] || !suits(column) ? [] : i));
    for (const i of free.slice(0, count)) roles[i] = role;
  };
  assign('name', (column) => isText(column) || column.type === 'html');
  assign('name', () => true);
  assign('key', ({ type }) => type === 'money');
  assign('key', (column) => 'statusOf' in column);
  assign('line', (column) => column.type !== 'custom' || 'statusOf' in column, lineLength);
  return roles.map((role) => role ?? 'detail');
}

export const opensPanels = ({ expansionPanel }: Pick<TableConfigPrototype, 'expansionPanel'>): boolean =>
  !!expansionPanel && expansionPanel.showExpansion !== false;

/** Returns the longest text or number of a column whose cells stay on one line. */
export function longestText<Row extends object>(
  rows: readonly Row[],
  { key, settings, wraps }: ShownColumn<Row>,
): string {
  if (wraps || !['text', 'string', 'contact', 'number'].includes(settings.type ?? 'text')) return '';
  let longest = '';
  for (const row of rows) {
    const value = valueOf(row, key);
    const text = typeof value === 'number' ? String(value) : value;
    if (typeof text === 'string' && text.length > longest.length) longest = text;
  }
  return longest;
}
