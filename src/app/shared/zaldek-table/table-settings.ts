import type { Signal, Type } from '@angular/core';
import type { ImageKind } from '@globals/globals.variable';
import type { Id } from '@core/records';
import type { Ranges } from '@core/services/ranges';

/**
 * The one record by which a screen describes its list: which columns there are, how they are shown, filtered and
 * sorted, which buttons stand above them, and where the rows come from. The table keeps the screen's own record: it
 * takes a column's `defaultValue` out once it applies, and pins columns in it.
 */
export interface TableConfigPrototype<Row extends object = object> {
  /** Ends the keys of the table's name and of the stored column choice. */
  title?: string;
  /** "full-height-zaldek-table" fills the window; "full-height-padding-zaldek-table" too, less a margin. */
  class?: string;
  /** By the member of the rows that each shows, in the order shown. */
  columns: Record<string, TableRowConfig<Row>>;
  /** The columns shown, in order, until the person saves a choice of their own. Defaults to all. */
  columnsVisible?: readonly string[] | null;
  /** Whether the choice saved under `title` applies. Defaults to true if there is a "configuration" button. */
  useStoredColumns?: boolean;
  /** Headers offer to pin their column. */
  showSticky?: boolean;
  /** False: the filters start folded. */
  showFilters?: boolean;
  showTotalResults?: boolean;
  showOrderColumn?: boolean;
  /** Ends the key of the text for a list without rows; a sentence is shown as it is. */
  noDataMessage?: string;
  /** Clicks on rows are reported. */
  rowClickEvent?: boolean;
  /** The server filters, sorts and pages the rows of `serverModel`; otherwise the screen hands over all of them. */
  serverFiltered?: boolean;
  serverModel?: string;
  /** In force from the first query. */
  initialFilters?: ExternalFilters;
  /** None: all rows are listed, and a server is not asked at all. */
  paginator?: PaginatorSettings;
  expansionPanel?: ExpansionPanelSettings;
  multipleSelect?: MultipleSelectSettings<Row>;
  /** Classes for all cells of a row. */
  conditionalDataClass?: ConditionalDataClass[];
  buttonsDesktop?: TableButton[];
  /** Those of the wide window, unless given. */
  buttonsMobile?: TableButton[];
}

/** What a column may carry for its own cells. A screen declares further members by augmenting this interface. */
export interface CellOptions {
  languageId?: Id;
  types?: unknown;
  width?: string;
}

export interface TableRowConfig<Row extends object = object> extends CellOptions {
  /** Ends the key of the header. */
  title?: string;
  /** `title` and `configTitle` are texts themselves. */
  dontTranslateTitle?: boolean;
  titleVariables?: Record<string, unknown>;
  /** Names the column in the column chooser and in exports. */
  configTitle?: string;
  type?: CellType;
  class?: string;

  sort?: boolean;
  /** Gets the direction and applies it itself. */
  customSortFunction?: (direction: 'asc' | 'desc', a: unknown, b: unknown) => number;

  filter?: boolean;
  filterType?: FilterTypeConfig;
  /** Names a choice whose column has no title. */
  filterPlaceholder?: string;
  /** In force from the start, once. */
  defaultValue?: FilterValue;
  /** 0 drops the row. Chosen options arrive as the list of their values. */
  customFilterFunction?: (row: Row, value: WantedValue) => number;
  /** Looked up on the server whatever people type; the column offers no filter. */
  customFilter?: WantedValue;
  /** Goes with every query to the server. */
  customRange?: Ranges[string];

  /** Not shown, offered or exported, but its filter holds. */
  hidden?: boolean;
  noExport?: boolean;
  /** The exported text in place of the cell's value. */
  customExportFunction?: (row: Row) => unknown;

  /** Cells of type "custom". */
  renderComponent?: Type<TableCell>;
  /** Cells of type "composite": the members of the row to join. */
  keys?: readonly string[];
  /** Cells of type "date": a pattern of the date library. */
  dateFormat?: string;
  /** At midnight only the day is shown. */
  ignoreMidDay?: boolean;
  /** Cells of type "image". */
  imageType?: ImageKind | 'privateUser';
  /** Cells of type "text-translate": the start of their keys. */
  translationModule?: string;
  /** False: the date filter gives a day, otherwise that day's midnight in UTC. */
  timezone?: boolean;

  stickedFront?: boolean;
  stickedBack?: boolean;
  /** The column offers no pin. */
  hideSticky?: boolean;

  /** Clicks on its cells are reported. */
  cellClickEvent?: boolean;
  /** Classes by the cell's own value. */
  conditionalClass?: ConditionalClass[];
  /** The column's key, written by the table. */
  columnName?: string;
}

export type CellType =
  | 'text'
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

/** The inputs that a screen's own cell or panel gets. It declares those that it needs. */
export interface TableCell {
  /** The row's value of this column, or the whole row when it has none. Panels get none. */
  value?: Signal<unknown>;
  rowData?: Signal<unknown>;
  /** The settings of the column, or of the panel. */
  header?: Signal<unknown>;
}

export interface FilterTypeConfig {
  type?: 'text' | 'string' | 'number' | 'money' | 'date' | 'selector' | 'selector-small';
  options?: FilterOption[];
  /** The server's lookup, such as "User_slug". */
  filterName?: string;
  /** The key under which the values found go into the query. */
  filterServerName?: string;
  /** What the lookup gives of the records found; "id" unless given. */
  filterServerColumn?: string;
  filterTypeValue?: string;
  /** False: rows without a value do not match while the column is not filtered. */
  nullable?: boolean;
}

export interface FilterOption {
  /** A key or a text. */
  nameValue: string;
  /** A record is passed to the column's `customFilterFunction` as it is. */
  searchValue: string | number | boolean | object;
}

/** What a column is filtered by: a text or number typed, a date, or the options chosen. */
export type FilterValue = string | number | boolean | FilterOption[] | null;

/** The same as rows are compared with it: a day for a date, the options' own values. */
export type WantedValue = string | number | boolean | FilterOption['searchValue'][];

/** Filters that a screen lays over those of the columns. */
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
  sections?: MultipleSelectSection[];
  /** Rows that cannot be chosen. */
  disableCondition?: (row: Row) => boolean;
}

export interface MultipleSelectSection {
  title?: string;
  actions: MultipleSelectAction[];
}

export interface MultipleSelectAction {
  type?: 'custom';
  text?: string;
  icon?: string;
  tooltip?: string;
  broadcastKey: string;
  condition?: () => boolean;
}

export interface ConditionalClass {
  operator: '==' | '>';
  value: unknown;
  trueClass?: string;
  falseClass?: string;
}

export interface ConditionalDataClass extends ConditionalClass {
  /** The member of the row that is compared. */
  columnName: string;
}

interface ButtonLook {
  text?: string;
  tooltip?: string;
  icon?: string;
  class?: string;
  /** The button is there only while this holds. */
  condition?: () => boolean;
}

export interface PressButton extends ButtonLook {
  type: 'primary' | 'custom' | 'custom-icon';
  broadcastKey: string;
  /** The icon follows the text. */
  iconEnd?: boolean;
}

/** "filter" folds the filters, "configuration" opens the column chooser. */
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
  /** Chosen from the start, in a wide window. */
  default?: unknown;
}

export type TableButton = PressButton | OwnButton | ListButton | SelectorButton;

/** The value of a row under a column's key. */
export const valueOf = (row: object, key: string): unknown => (row as Record<string, unknown>)[key];
