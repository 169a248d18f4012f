import type { Signal, Type } from '@angular/core';
import type { Observable } from 'rxjs';
import type { ImageKind } from '@globals/globals.variable';
import type { Id } from '@core/records';
import type { Ranges } from '@core/services/ranges';
import type { MultipleSelectAction } from './selection-actions';

/**
 * Describes a table: its columns, how they are shown, filtered and sorted, its toolbar buttons, and where its rows come
 * from. The table does not copy this record: it removes a column's `defaultValue` once applied, and writes pins into it.
 */
export interface TableConfigPrototype<Row extends object = object> {
  /** The suffix of the text key "global.table.titles." and of the storage key of the column choice. */
  title?: string;
  /** "full-height-zaldek-table" fills the window; "full-height-padding-zaldek-table" too, less a margin. */
  class?: string;
  /** The columns in display order, keyed by the row field that each shows. */
  columns: Record<string, TableRowConfig<Row>>;
  /** The columns shown, in order, until the person saves a choice of their own. Defaults to all. */
  columnsVisible?: readonly string[] | null;
  /** Columns that are added after a saved choice that lacks them. */
  columnsRequired?: readonly string[];
  /** The columns are compared with each other, so a phone scrolls them sideways instead of stacking each row. */
  grid?: boolean;
  /** Leaves the ids to the first table of the page. */
  isFurtherTable?: boolean;
  /** Shows a pin button in each header. */
  showSticky?: boolean;
  /** If false, the filter row starts collapsed. */
  showFilters?: boolean;
  showTotalResults?: boolean;
  showOrderColumn?: boolean;
  /** The text of an empty list: a suffix of "global.table.not_found_messages.", or a sentence. */
  noDataMessage?: string;
  /** Emits `onRowClicked` when a row is clicked. */
  rowClickEvent?: boolean;
  /** The server filters, sorts and pages the rows of `serverModel`; otherwise the screen hands over all of them. */
  serverFiltered?: boolean;
  serverModel?: string;
  /** External filters that apply from the first query. */
  initialFilters?: ExternalFilters;
  /** Without a paginator, client mode lists all rows and server mode sends no query. */
  paginator?: PaginatorSettings;
  expansionPanel?: ExpansionPanelSettings;
  multipleSelect?: MultipleSelectSettings<Row>;
  /** Classes for all cells of a row. */
  conditionalDataClass?: ConditionalDataClass[];
  buttonsDesktop?: TableButton[];
  /** Defaults to `buttonsDesktop`. */
  buttonsMobile?: TableButton[];
}

/** Extra column fields for custom cells. A screen adds its own by augmenting this interface. */
export interface CellOptions {
  languageId?: Id;
  types?: unknown;
  width?: string;
}

export interface TableRowConfig<Row extends object = object> extends CellOptions {
  /** The suffix of the text key "global.table.headers.". */
  title?: string;
  /** Shows `title` and `configTitle` untranslated. */
  dontTranslateTitle?: boolean;
  titleVariables?: Record<string, unknown>;
  /** Icon font classes. The header shows the icon with the title as its tooltip, to keep the column narrow. */
  titleIcon?: string;
  /** Names the column in the column chooser and in exports. */
  configTitle?: string;
  type?: CellType;
  /**
   * "long-text" lets the cells wrap, and "full-name" or "short-name" makes a wrapping column narrower; "column-button"
   * suits cells of one icon button; "clipped" cuts texts that would take the room of other columns; "right" and "center"
   * align the cells. In a table of many columns, "tight" lets the heading and long states wrap, too, and makes a wrapping
   * column narrower still. "one-line" cuts its texts after one line wherever the table is wide.
   *
   * In stacked rows, "decoration" leaves the column out, "later" shows it only in an unfolded row, and "exceptions" does
   * so with good states; "beneath" puts a wide state into the quiet line, and "versus" a dash before the second name.
   */
  class?: string;
  /** Cells show at most this many characters of a text. Filters and exports use all of it. */
  longest?: number;
  /** Needed only where the table's own guess is wrong (see `rolesOf`). */
  role?: ColumnRole;
  /** Several rows may have the same name, so the row's checkbox and menu also name this column to screen readers. */
  tellsApart?: boolean;

  sort?: boolean;
  /** The comparator receives the direction and must apply it itself. */
  customSortFunction?: (direction: 'asc' | 'desc', a: unknown, b: unknown) => number;

  filter?: boolean;
  filterType?: FilterTypeConfig;
  /** The placeholder of a selector filter whose column has no title. */
  filterPlaceholder?: string;
  /** The initial filter value. It is applied once. */
  defaultValue?: FilterValue;
  /** Returns 0 to drop the row. Selected options are passed as a list of their `searchValue`s. */
  customFilterFunction?: (row: Row, value: WantedValue) => number;
  /** A fixed value for the server lookup. The column then shows no filter input. */
  customFilter?: WantedValue;
  /** A range that is sent with every server query. */
  customRange?: Ranges[string];

  /** Hides the column from the table, the column chooser and the export. Its filter still applies. */
  hidden?: boolean;
  noExport?: boolean;
  /** Exports include the column, even if it is not shown, as soon as this holds for one of the rows. */
  exportWhen?: (row: Row) => boolean;
  /** The exported text in place of the cell's value. */
  customExportFunction?: (row: Row) => unknown;

  /** The component for cells of type "custom". */
  renderComponent?: Type<TableCell>;
  /** For cells of type "composite": the row properties to join. */
  keys?: readonly string[];
  /** For cells of type "date": a format string of the date library. */
  dateFormat?: string;
  /** Shows only the day if the time is midnight. */
  ignoreMidDay?: boolean;
  /** The kind of image in cells of type "image". */
  imageType?: ImageKind | 'privateUser';
  /** Cells of type "text-translate": the prefix of their text keys. */
  translationModule?: string;
  /** If false, the date filter emits a calendar day; otherwise that day's midnight in UTC. */
  timezone?: boolean;

  stickedFront?: boolean;
  stickedBack?: boolean;
  /** Hides the column's pin button. */
  hideSticky?: boolean;

  /** Emits `onCellClicked` when one of its cells is clicked. */
  cellClickEvent?: boolean;
  /** Classes that depend on the cell's value. */
  conditionalClass?: ConditionalClass[];
  /** The column's key. The table sets it. */
  columnName?: string;
}

/**
 * What a column is to its row, which decides its place where a phone stacks the cells. "name" stands in bold on the first
 * line and may be given to several columns (first name, surname); "key" stands at its right, such as an amount or a
 * state; "line" belongs to the quiet line beneath; "detail" shows once the row is unfolded; "icon" is a picture or a
 * mark; "menu" holds the actions.
 */
export type ColumnRole = 'name' | 'key' | 'line' | 'detail' | 'icon' | 'menu';

export type CellType =
  | 'text'
  /** Phone numbers and e-mail addresses, shown as links. */
  | 'contact'
  | 'string'
  | 'text-translate'
  | 'html'
  | 'custom'
  | 'date'
  | 'money'
  | 'number'
  | 'composite'
  | 'image'
  | 'bool';

/** The inputs passed to a custom cell or panel component, which declares only those it needs. */
export interface TableCell {
  /** The row's value of this column, or the whole row when it has none. Panels get none. */
  value?: Signal<unknown>;
  rowData?: Signal<unknown>;
  /** The settings of the column, or of the panel. */
  header?: Signal<unknown>;
}

export interface FilterTypeConfig {
  type?: 'text' | 'string' | 'number' | 'money' | 'date' | 'selector' | 'selector-small';
  /** If a table holds all its rows, a selector without options offers the texts found in them. */
  options?: FilterOption[];
  /** Loads the options once the filter is opened, for lists that would hold up the table. */
  loadOptions?: () => Observable<FilterOption[]>;
  /** The options' `searchValue`s are what the server compares, so they need no lookup. Names may be those of several records. */
  optionsAreValues?: boolean;
  /** The server's lookup, such as "User_slug". */
  filterName?: string;
  /** The key under which the values found go into the query. */
  filterServerName?: string;
  /** The field that the lookup returns for each matching record. Defaults to "id". */
  filterServerColumn?: string;
  filterTypeValue?: string;
}

export interface FilterOption {
  /** A translation key or plain text. */
  nameValue: string;
  /** A record is passed to the column's `customFilterFunction` as it is. */
  searchValue: string | number | boolean | object;
}

/** The value of a column's filter: a typed text or number, a date, or the selected options. */
export type FilterValue = string | number | boolean | FilterOption[] | null;

/** A filter value as rows are compared with it: a date becomes a day, options become their `searchValue`s. */
export type WantedValue = string | number | boolean | FilterOption['searchValue'][];

/** A screen's own filters, which override those of the columns. */
export interface ExternalFilters {
  queries?: Record<string, unknown[]>;
  ranges?: Ranges;
}

export interface PaginatorSettings {
  size?: number;
  sizeOptions?: number[];
  /** "vertical" adds each page below the others, "horizontal" shows one at a time. */
  paginatorType?: 'horizontal' | 'vertical';
  /** A button adds the next page; otherwise scrolling to the end does. */
  verticalButton?: boolean;
}

export interface ExpansionPanelSettings {
  renderComponent?: Type<TableCell>;
  showExpansion?: boolean;
}

export interface MultipleSelectSettings<Row extends object = object> {
  showMultipleSelect?: boolean;
  selectAllMessage?: string;
  sections?: MultipleSelectSection<Row>[];
  /** Returns true for rows that cannot be selected. */
  disableCondition?: (row: Row) => boolean;
}

export interface MultipleSelectSection<Row extends object = object> {
  title?: string;
  actions: MultipleSelectAction<Row>[];
}

export interface ConditionalClass {
  operator: '==' | '>';
  value: unknown;
  trueClass?: string;
  falseClass?: string;
}

export interface ConditionalDataClass extends ConditionalClass {
  /** The row property that is compared. */
  columnName: string;
}

interface ButtonLook {
  text?: string;
  tooltip?: string;
  icon?: string;
  class?: string;
  /** The button is shown only while this returns true. */
  condition?: () => boolean;
}

export interface PressButton extends ButtonLook {
  type: 'primary' | 'custom' | 'custom-icon';
  broadcastKey: string;
  /** The icon follows the text. */
  iconEnd?: boolean;
}

/** "filter" toggles the filter row, "configuration" opens the column chooser. */
export interface OwnButton extends ButtonLook {
  type: 'filter' | 'configuration';
}

export interface ListButton extends ButtonLook {
  type: 'list';
  broadcastKey?: string;
  options: (Omit<PressButton, 'type'> & { type?: PressButton['type'] })[];
}

export interface SelectorButton extends ButtonLook {
  type: 'selector';
  broadcastKey: string;
  placeholder?: string;
  options: { name: string; value: unknown }[];
  /** The value selected at first. */
  default?: unknown;
}

export type TableButton = PressButton | OwnButton | ListButton | SelectorButton;

/** Returns a row's value for a column key. */
export const valueOf = (row: object, key: string): unknown => (row as Record<string, unknown>)[key];
