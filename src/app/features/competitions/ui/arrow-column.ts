import type { TableRowConfig } from '@shared/zaldek-table/table-settings';

/** The last column of a table whose rows open a page, and the value of its cells. */
export const arrowColumn: TableRowConfig = {
  type: 'html',
  class: 'right decoration',
  configTitle: 'icon',
  noExport: true,
};
export const arrow = '<i class="fas fa-chevron-right" aria-hidden="true"></i>';
