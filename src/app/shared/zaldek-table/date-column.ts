import type { TableRowConfig } from './table-settings';

/** A column of days or, with another format of the date library, of times. It can be sorted and filtered. */
export const dateColumn = (title: string, dateFormat?: string) =>
  ({
    title,
    type: 'date',
    dateFormat,
    sort: true,
    filter: true,
    filterType: { type: 'date' },
  }) as const satisfies TableRowConfig;
