import type { CompetitionRecord, Id } from '@core/records';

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

/** Adds the season to a name that several competitions share, because an organizer repeats its names every season. */
export const withSeasons = <T extends Pick<CompetitionRecord, 'name' | 'season'>>(competitions: readonly T[]): T[] =>
  competitions.map((competition) => {
    const { name, season } = competition;
    const isShared = competitions.some((other) => other !== competition && other.name === name);
    return isShared && season ? { ...competition, name: `${name} (${season.title})` } : competition;
  });
