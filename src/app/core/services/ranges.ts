export type Range = { from: string | number; to: string | number };
export type Ranges = Record<string, Range>;

/** Merges two range filters of a table: a column named in both gets the narrower range. Neither input changes. */
export function concatRanges(table: Ranges, extra: Ranges): Ranges {
  const merged = structuredClone({ ...table, ...extra });
  for (const [column, range] of Object.entries(extra)) {
    const own = table[column];
    if (!own) continue;
    if (own.from > range.from) merged[column].from = own.from;
    if (own.to < range.to) merged[column].to = own.to;
  }
  return merged;
}
