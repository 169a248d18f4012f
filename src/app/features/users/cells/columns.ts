import type { Type } from '@angular/core';
import type { Observable } from 'rxjs';
import { dateColumn as plainDateColumn } from '@shared/zaldek-table/date-column';
import type { FilterOption, TableCell, TableRowConfig } from '@shared/zaldek-table/table-settings';

/** The kinds of column that the user tables are made of. `title` also names the column in the chooser and in exports. */

type Column = Omit<TableRowConfig, 'customFilterFunction' | 'customExportFunction'>;

export const textColumn = (title: string): Column => ({
  title,
  configTitle: title,
  type: 'text',
  sort: true,
  filter: true,
  filterType: { type: 'text' },
});

/** A part of the name that a row is known by, also on a phone. Name and surname share the width of one column. */
export const nameColumn = (title: string): Column => ({
  ...textColumn(title),
  role: 'name',
  class: 'long-text tight one-line',
});

export const emailColumn = (): Column => ({ ...textColumn('email'), type: 'contact' });

export const dateColumn = (title: string, dateFormat?: string): Column => ({
  ...plainDateColumn(title, dateFormat),
  configTitle: title,
});

export const numberColumn = (title: string): Column => ({
  ...textColumn(title),
  type: 'number',
  filterType: { type: 'number' },
});

/** Unlike a count, a phone is found by any part of it. */
export const phoneColumn = <Row extends object>(title: string, phoneOf: (row: Row) => string): TableRowConfig<Row> => ({
  ...numberColumn(title),
  type: 'contact',
  customFilterFunction: (row, digits) => Number(String(phoneOf(row)).includes(String(digits))),
});

/** The options of a filter, or what loads them when it is first opened. */
export type Choices = FilterOption[] | (() => Observable<FilterOption[]>);

export const selectorColumn = (title: string, renderComponent: Type<TableCell>, choices: Choices): Column => ({
  title,
  configTitle: title,
  type: 'custom',
  renderComponent,
  filter: true,
  filterType: { type: 'selector', ...(Array.isArray(choices) ? { options: choices } : { loadOptions: choices }) },
});

export const actionsColumn = (renderComponent: Type<TableCell>): Column => ({
  configTitle: 'actions',
  type: 'custom',
  role: 'menu',
  stickedFront: true,
  hideSticky: true,
  noExport: true,
  renderComponent,
});

export const idColumn = (): Column => ({
  title: 'id',
  dontTranslateTitle: true,
  stickedFront: true,
  hideSticky: true,
  role: 'detail',
});
