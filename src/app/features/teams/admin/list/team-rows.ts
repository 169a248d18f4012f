/*
 * Turns the entries of the team table into flat rows and sorts finished rows into blocks by
 * section. The two steps meet only in the row's sectionId, which teamRow copies and bySection
 * compares with the ids of the sections.
 */
import type { Html, Id, ListedMember, SportSectionRecord, TeamTableEntry } from '@core/records';
import type { HeldTeam } from '@core/services/team.service';
import { cleanHtml } from '@shared/text/clean-html';

export interface TeamListRow {
  id: Id;
  name: string;
  description: Html;
  imageId: Id | null;
  owner: boolean;
  visibility: boolean;
  numPlayers: number;
  numCoaches: number;
  players: ListedMember[];
  coaches: ListedMember[];
  seasonId: Id;
  sectionId: Id | null;
  team: HeldTeam;
}

export type SectionRows = Pick<SportSectionRecord, 'name' | 'visibility'> & { id: Id | null; rows: TeamListRow[] };

/**
 * The team's own copy gets visibility and owner from the entry, which replace fields of the same
 * name in the team. The empty defaults for players and coaches stand in for undefined only, not
 * for null.
 */
export function teamRow(entry: TeamTableEntry, name: string, seasonId: Id): TeamListRow {
  const { team, teamId: id, sectionId, visibility, owner } = entry;
  const { description, imageId, numPlayers, numCoaches, players = [], coaches = [] } = team;
  const fields = { description: cleanHtml(description), imageId, numPlayers, numCoaches, players, coaches };
  return { id, name, owner, visibility, seasonId, sectionId, ...fields, team: { ...team, visibility, owner } };
}

/**
 * Returns one block per section that has rows, in the order of the sections. The teams of none of them come last, so that
 * they can be given a section.
 */
export function bySection(rows: TeamListRow[], sections: SportSectionRecord[], nameOfRest: string): SectionRows[] {
  // A row with no section, or with one that is not in the list, counts as unknown, so no row is
  // lost. With sections 1 and 2 and rows in 1, 7 and null, block 1 gets one row, block 2 is
  // dropped as empty and the last block gets two.
  const isKnown = ({ sectionId }: TeamListRow) => sections.some(({ id }) => id === sectionId);
  return [
    ...sections.map(({ id, name, visibility }) => ({
      ...{ id, name, visibility },
      rows: rows.filter((row) => row.sectionId === id),
    })),
    { id: null, name: nameOfRest, visibility: true, rows: rows.filter((row) => !isKnown(row)) },
  ].filter((section) => section.rows.length);
}
