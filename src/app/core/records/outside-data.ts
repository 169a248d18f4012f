import type { Id } from './base';
import type { TeamRecord } from './teams';

/** A competition, phase or group that can be given the name under which outside data knows it. */
export type ScraperNameEntry = { id: Id; name: string; competitionName?: string; phaseName?: string };
/** A team met in outside data that belongs to no club yet. */
export type ScraperTeamLink = { name: string; competitionName: string; scraperId: Id; scraperCompetition: string };
export type OwClubRecord = {
  owId: Id;
  owOrganizerId: Id;
  name: string;
  owOrganizer?: { organizer?: { name: string } };
};
export type FederatioClubRecord = { federatioId: Id; name: string };
/** Ties an outside club to the club `id`. Without an id the platform creates a club for it. */
export type ClubLinkEntry = { id?: Id } & ({ owId: Id; owOrganizerId: Id } | { federatioId: Id });
/** The integration from which teams were created. */
export type MergeSource = 'owTeam' | 'teamScraper' | 'federatioTeam';
export type TeamsForMerge = { srcTeams: TeamRecord[]; dstTeams: TeamRecord[] };
export type TeamMergeChoice = { dstId: Id; srcId: Id };
