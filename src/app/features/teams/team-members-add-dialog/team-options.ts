/*
 * Turns the teams of a response into options for a picker, limits them to the given sections, and
 * then groups them by section or leaves out those a user already has.
 */
import type { Id, SportSectionRecord, TeamListEntry, TeamRecord } from '@core/records';

export type TeamOption = TeamRecord & { disabled: boolean };

export interface TeamGroup extends Pick<SportSectionRecord, 'id' | 'name' | 'sportId'> {
  teams: TeamOption[];
}

/** Returns the teams that belong to one of the sections, in the order of the response. */
export function teamOptions(entries: TeamListEntry[], sections: SportSectionRecord[], disabledIds: Id[]): TeamOption[] {
  return entries
    .filter(({ team }) => sections.some(({ id }) => id === team.sectionId))
    .map(({ team }) => ({ ...team, disabled: disabledIds.includes(team.id) }));
}

/**
 * A section without teams still gets a group with an empty list, and a team whose section is not
 * in `sections` lands in no group.
 */
export function groupBySection(teams: TeamOption[], sections: SportSectionRecord[]): TeamGroup[] {
  return sections.map(({ id, name, sportId }) => ({
    id,
    name,
    sportId,
    teams: teams.filter(({ sectionId }) => sectionId === id),
  }));
}

export const freeTeams = (teams: TeamOption[], userTeams: Id[]): TeamOption[] =>
  teams.filter(({ id }) => !userTeams.includes(id));
