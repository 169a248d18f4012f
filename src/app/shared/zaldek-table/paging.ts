import type { PaginatorSettings } from './table-settings';

/** Returns the number of rows per page or per "show more" step. */
export const pageSize = (paginator?: PaginatorSettings): number => paginator?.size ?? 10;

/** Whether each page is appended to the previous ones, rather than replacing them. */
export const grows = (paginator?: PaginatorSettings): boolean => paginator?.paginatorType === 'vertical';

/** Returns the rows to list for a page, counted from 0. */
export function pageOf<Row>(
  rows: readonly Row[],
  paginator: PaginatorSettings | undefined,
  page: number,
  size: number,
) {
  if (!paginator) return rows;
  return rows.slice(grows(paginator) ? 0 : page * size, (page + 1) * size);
}

export const lastPage = (count: number, size: number): number => Math.max(Math.ceil(count / size) - 1, 0);
