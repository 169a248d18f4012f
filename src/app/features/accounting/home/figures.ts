import { sumOf } from '@core/money';
import type { CategoryBalance, Money, SeasonRecord } from '@core/records';

export interface ChartPoint {
  /** A catalogue key or a text. */
  name: string;
  value: Money;
}

export interface SeasonFigures {
  revenues: ChartPoint[];
  costs: ChartPoint[];
  totalRevenues: Money;
  totalCosts: Money;
  totalBalance: Money;
}

export function figuresOf(rows: readonly CategoryBalance[]): SeasonFigures {
  const points = (side: 'revenue' | 'cost') =>
    // Sums from a database often arrive as texts.
    rows.map((row) => ({ name: row.category_name || 'module.accounting.other', value: Number(row[side] ?? 0) }));
  const total = (side: 'revenue' | 'cost') => sumOf(points(side).map(({ value }) => value));
  return {
    revenues: points('revenue').filter(({ value }) => value > 0),
    costs: points('cost').filter(({ value }) => value > 0),
    totalRevenues: total('revenue'),
    totalCosts: total('cost'),
    totalBalance: total('revenue') - total('cost'),
  };
}

/** A month counted from the year 0, so that the next one is always one more. */
export type MonthNumber = number;

const monthOf = (instant: number): MonthNumber => {
  const date = new Date(instant);
  return date.getUTCFullYear() * 12 + date.getUTCMonth();
};

/** A season that ends with the first instant of July has June as its last month. */
export function monthsOf({ start, end }: Pick<SeasonRecord, 'start' | 'end'>) {
  return { first: monthOf(Date.parse(start)), last: monthOf(Date.parse(end) - 1) };
}

/**
 * Tells the years of a series' months, which come in order but without them. Most belong to the season; a movement that
 * was booked into the season of another date adds one outside it.
 */
export function monthsWithYears(months: readonly number[], season: Pick<SeasonRecord, 'start' | 'end'>): MonthNumber[] {
  const { first, last } = monthsOf(season);
  const counted: MonthNumber[] = [];
  for (const month of months) {
    const previous = counted.at(-1) ?? -1;
    counted.push(month + 12 * (Math.floor((previous - month) / 12) + 1));
  }
  const firstYear = Math.floor(first / 12);
  const candidates = [firstYear, firstYear - 1, firstYear + 1].map((year) => counted.map((month) => month + 12 * year));
  const within = (all: MonthNumber[]) => all.filter((month) => month >= first && month <= last).length;
  return candidates.reduce((best, other) => (within(other) > within(best) ? other : best));
}

const monthKeys = [
  'global.months.january',
  'global.months.february',
  'global.months.march',
  'global.months.april',
  'global.months.may',
  'global.months.june',
  'global.months.july',
  'global.months.august',
  'global.months.september',
  'global.months.october',
  'global.months.november',
  'global.months.december',
];

export const monthKey = (month: MonthNumber): string => monthKeys[month % 12];
