import type { Id } from '@core/records';

/** An entry of a select. */
export interface Option {
  id: Id;
  name: string;
  /** Entries under the same heading follow each other. */
  heading?: string;
}

/** Names phases and groups after their titles. */
export const byTitle = <T extends { id: Id; title: string }>(records: readonly T[]): (T & Option)[] =>
  records.map((record) => ({ ...record, name: record.title }));
