import type { AttendanceConfig } from '@communications/api-calendar.service';
import type { Id } from '@core/records';

export interface ActiveLists {
  sectionsActive?: { sectionId: Id }[] | null;
  seasonsActive?: { sectionId: Id; seasonId: Id }[] | null;
  teamsActive?: { teamId: Id }[] | null;
}

export interface PlacedTeam {
  teamId: Id;
  sectionId: Id | null;
  seasonId: Id;
}

type Switches = Pick<AttendanceConfig, 'attendance' | 'attendanceTeams' | 'notifyAttendance'>;

/** Whether a team is listed by itself, through its season or through its section. */
export function isListed(lists: ActiveLists, { teamId, sectionId, seasonId }: PlacedTeam): boolean {
  const { sectionsActive, seasonsActive, teamsActive } = lists;
  return !!(
    sectionsActive?.some((item) => item.sectionId === sectionId) ||
    seasonsActive?.some((item) => item.sectionId === sectionId && item.seasonId === seasonId) ||
    teamsActive?.some((item) => item.teamId === teamId)
  );
}

/**
 * Returns the configuration to save. A section or season whose teams are all on stands for them. The lists are sent even
 * while they do not count, so that the choice of teams is still there when it does again.
 */
export function attendanceConfig(
  switches: Switches,
  { sections, seasons, teams }: Record<'sections' | 'seasons', { id: Id }[]> & { teams: PlacedTeam[] },
  ticked: ReadonlySet<Id>,
): AttendanceConfig {
  const config: AttendanceConfig = {
    ...switches,
    sectionsActive: [],
    sectionsInactive: [],
    seasonsActive: [],
    seasonsInactive: [],
    teamsActive: [],
    teamsInactive: [],
  };
  const isOn = (group: PlacedTeam[]) => group.length > 0 && group.every(({ teamId }) => ticked.has(teamId));
  for (const section of sections) {
    const ofSection = teams.filter(({ sectionId }) => sectionId === section.id);
    config[isOn(ofSection) ? 'sectionsActive' : 'sectionsInactive'].push(section.id);
    if (isOn(ofSection)) continue;
    for (const season of seasons) {
      const ofSeason = ofSection.filter(({ seasonId }) => seasonId === season.id);
      config[isOn(ofSeason) ? 'seasonsActive' : 'seasonsInactive'].push(`${section.id}_${season.id}`);
      if (isOn(ofSeason)) continue;
      for (const { teamId } of ofSeason) config[ticked.has(teamId) ? 'teamsActive' : 'teamsInactive'].push(teamId);
    }
  }
  return config;
}
