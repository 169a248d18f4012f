import type { PaginatorSettings } from './table-settings';

/** Rows per page, or per step of a list that grows. */
export const pageSize = (paginator?: PaginatorSettings): number => paginator?.size ?? 10;

/** Each page goes below the ones before it; otherwise one page shows at a time. */
export const grows = (paginator?: PaginatorSettings): boolean => paginator?.paginatorType === 'vertical';

/** The rows to list on a page, counted from 0. */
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
