import type {
  FederatioClubRecord,
  MergeSource,
  OwClubRecord,
  ScraperTeamLink,
} from '../../src/app/core/records/outside-data.ts';
import { seasonIds } from './clubs.ts';
import { blankTeam } from './teams.ts';

/** `clubId` is set once the record has been linked to a club of the platform. */
type Linkable<T> = T & { clubId?: string };

/** Creates what the outside sources of competition data know. */
export function createOutsideData() {
  const scraperTeams: Linkable<ScraperTeamLink>[] = [
    { scraperId: '88101', name: 'C.D. VALMARIN', competitionName: 'Infantil Femenina', scraperCompetition: 'INF-F' },
    { scraperId: '88102', name: 'C.D. VALMARIN', competitionName: 'Infantil Masculina', scraperCompetition: 'INF-M' },
    {
      scraperId: '88103',
      name: 'PUIGSERENA U.E. "B"',
      competitionName: 'Quarta Territorial',
      scraperCompetition: '4T',
    },
  ];
  const owClubs: Linkable<OwClubRecord>[] = [
    ['7101', 'CLUB DEP. VALMARIN', '12', 'Liga de Baloncesto de Levante'],
    ['7102', 'BASQUET CALA SERENA', '12', 'Liga de Baloncesto de Levante'],
    ['7103', 'U.E. PUIGSERENA', '15', 'Handbol Territorial'],
  ].map(([owId, name, owOrganizerId, organizer]) => ({
    owId,
    name,
    owOrganizerId,
    owOrganizer: { organizer: { name: organizer } },
  }));
  const federatioClubs: Linkable<FederatioClubRecord>[] = [
    { federatioId: '5201', name: 'VALMARIN F.S.' },
    { federatioId: '5202', name: 'PUIGSERENA, U.E.' },
    { federatioId: '5203', name: 'C.V. LAS DUNAS' },
  ];

  const brought: [name: string, source: MergeSource][] = [
    ['VALMARIN SENIOR FEM', 'owTeam'],
    ['VALMARIN SENIOR MASC', 'owTeam'],
    ['VALMARIN JUNIOR FEM', 'owTeam'],
    ['VALMARIN CADETE MASC', 'federatioTeam'],
  ];
  /** Teams that a source has created for club 1. They wait here until they are merged into a team of its own. */
  const teamsToMerge = brought.map(([name, source], index) => ({
    source,
    team: { ...blankTeam(String(80_001 + index), '1', seasonIds.running, '101', name), febName: `C.D. ${name}` },
  }));

  return { scraperTeams, owClubs, federatioClubs, teamsToMerge };
}
