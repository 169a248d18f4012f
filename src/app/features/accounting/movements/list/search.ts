import { toMinor } from '@core/money';
import type { Day } from '@core/records';
import type { Coin } from '@core/services/clubs.service';
import type { ExternalFilters } from '@shared/zaldek-table/table-settings';

const remembered = ['savingId', 'seasonId', 'sectionId', 'teamId', 'categoryId', 'userId', 'billId'] as const;
/** Criteria that the dialog has no field for and hands on as it gets them. */
const carried = [...remembered, 'payUserId', 'paymentMethod', 'paymentStatus'] as const;

/** Amounts are signed and in whole currency units. */
export type SearchValues = Partial<
  Record<'valuemin' | 'valuemax', number | null> &
    Record<'datemin' | 'datemax', Day | null> &
    Record<'concept' | (typeof carried)[number], string | null>
>;

export interface TransactionFilterResult {
  filters: ExternalFilters;
  /** What the dialog starts with the next time. */
  dataFromFilter: SearchValues;
}

const largest = Number.MAX_SAFE_INTEGER;

/** A shift of 2000 years keeps a leap day a leap day. */
const yearsAway = (day: Day, years: 2000 | -2000): Day =>
  String(Math.max(Number(day.slice(0, 4)) + years, 0)).padStart(4, '0') + day.slice(4);

/** The server needs both ends of a range, so an open end is filled. `ids` are the movements found by their concept. */
export function searchResult(values: SearchValues, coin: Coin, ids?: unknown[]): TransactionFilterResult {
  const { concept, valuemin = null, valuemax = null, datemin, datemax } = values;
  const queries = {
    ...(ids && { id: ids }),
    ...Object.fromEntries(carried.filter((name) => values[name]).map((name) => [name, [values[name]]])),
  };
  const ranges: ExternalFilters['ranges'] = {};
  if (valuemin !== null || valuemax !== null) {
    ranges['value'] = {
      from: valuemin === null ? -largest : toMinor(valuemin, coin),
      to: valuemax === null ? largest : toMinor(valuemax, coin),
    };
  }
  if (datemin || datemax) {
    ranges['date'] = { from: datemin || yearsAway(datemax!, -2000), to: datemax || yearsAway(datemin!, 2000) };
  }
  return {
    filters: { ...(Object.keys(queries).length && { queries }), ...(Object.keys(ranges).length && { ranges }) },
    dataFromFilter: {
      ...{ concept, valuemin, valuemax, datemin, datemax },
      ...Object.fromEntries(remembered.map((name) => [name, values[name]])),
    },
  };
}
