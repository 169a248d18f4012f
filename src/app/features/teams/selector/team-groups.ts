import type { CompetitionRecord, Id, SportSectionRecord, TeamRecord } from '@core/records';

/** The value of the choices "all sections" and "all competitions". */
export const all: Id = '-1';

export interface Choice {
  seasonId: Id;
  sectionId: Id;
  competitionId: Id;
}

type Section = Pick<SportSectionRecord, 'id' | 'name'>;

export interface TeamCards extends Section {
  teams: TeamRecord[];
}

/**
 * Returns the id of the section that a URL selects. Every choice writes the season into the query, so a later URL with a
 * season and no section means "all", while a bare one is the page as it was first opened: it leaves the choice to us.
 */
export function sectionIn(
  query: { seasonId?: Id; sectionId?: Id },
  sections: Section[],
  isOpening: boolean,
): Id | undefined {
  if (!isOpening && query.seasonId && !query.sectionId) return all;
  return sections.find(({ id }) => id === query.sectionId)?.id;
}

/** Returns the first section that has teams, or else the first. */
export const firstInUse = <S extends Section>(sections: S[], teams: Pick<TeamRecord, 'sectionId'>[]): S | undefined =>
  sections.find(({ id }) => teams.some(({ sectionId }) => sectionId === id)) ?? sections.at(0);

export function seasonGroups(teams: TeamRecord[], sections: Section[]): TeamCards[] {
  return groupsOf(sections, (id) => teams.filter(({ sectionId }) => sectionId === id));
}

/** Teams without a section count for a single section. Among several they form a last group without a name. */
export function competitionGroups(teams: TeamRecord[], sections: Section[]): TeamCards[] {
  const unbound = { id: all, name: '' };
  const home = sections.length === 1 ? sections[0] : unbound;
  return groupsOf([...sections, unbound], (id) =>
    teams.filter(({ teamClub }) => (teamClub?.sectionId ?? home.id) === id),
  );
}

/** Returns the name of the first competition that lists the team. */
export function categoryOf(teamId: Id, competitions: CompetitionRecord[]): string {
  const lists = ({ competitionZaldekClubTeam: entries }: CompetitionRecord) =>
    entries?.some(({ team_id }) => team_id === teamId);
  return competitions.find(lists)?.name ?? '';
}

function groupsOf(sections: Section[], teamsOf: (sectionId: Id) => TeamRecord[]): TeamCards[] {
  return sections.map(({ id, name }) => ({ id, name, teams: teamsOf(id) })).filter(({ teams }) => teams.length);
}
