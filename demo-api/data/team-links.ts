/*
 * Adds special cases to demo records that already exist, and returns the links between teams and
 * clubs that do not own them. The records are changed in place, so callers see the new teams,
 * squads, section and player details in the objects they passed in. Clubs, teams, people and
 * squads must be filled beforehand: club 2 needs a section to copy, and squad 16 needs three
 * players.
 */
import { seasonIds } from './clubs.ts';
import type { DemoClub } from './clubs.ts';
import type { Person, Squad } from './people.ts';
import { addRivalTeam, blankTeam } from './teams.ts';
import type { OtherClub, Team } from './teams.ts';

/** Lists a team under a club that does not own it. */
export interface TeamLink {
  teamId: string;
  clubId: string;
  sectionId: string | null;
  visibility: boolean;
}

interface Records {
  clubs: DemoClub[];
  teams: Team[];
  otherClubs: OtherClub[];
  people: Person[];
  squads: Record<string, Squad>;
  organizations: { id: string; ownerClubId: string | null }[];
  competitions: { organizationId: string; teamIds: string[] }[];
}

/** Adds the teams that clubs list without owning them, and the unusual teams and players that screens must cope with. */
export function createTeamLinks(_today: Date, records: Records): { teamLinks: TeamLink[] } {
  const { teams, otherClubs, organizations, competitions } = records;
  const partner = addRivalTeam(teams, otherClubs[0], seasonIds.running);
  partner.editableName = 'Filial Benisolana';
  const teamLinks: TeamLink[] = [{ teamId: partner.id, clubId: '1', sectionId: '101', visibility: true }];

  // The federation lists the teams of the competitions that it organizes.
  const own = organizations.filter(({ ownerClubId }) => ownerClubId === '3').map(({ id }) => id);
  // A team entered in several competitions appears here repeatedly, but the loop below runs over
  // teams, so it still gets one link.
  const entered = competitions
    .filter(({ organizationId }) => own.includes(organizationId))
    .flatMap(({ teamIds }) => teamIds);
  for (const team of teams.filter(({ id }) => entered.includes(id))) {
    // Fills the name only where it is empty, so one set earlier, such as the partner's, survives.
    team.editableName ||= team.name;
    teamLinks.push({ teamId: team.id, clubId: '3', sectionId: '301', visibility: true });
  }

  addEmptyTeams(records);
  addUnusualPlayers(records);
  return { teamLinks };
}

function addEmptyTeams({ clubs, teams, squads }: Records): void {
  const { section } = clubs.find(({ id }) => id === '2')!.record;
  // ord is read before the push, so it equals the index that the new section will have.
  const school = { id: '203', sportId: '18', name: 'Escola esportiva', hasCompetition: false, ord: section.length };
  // Later spreads win: the first section supplies the remaining fields, school and the slugs
  // replace its own. The copy is shallow, so nested objects are shared with that first section.
  section.push({ ...section[0], ...school, slug: '203-escola-esportiva', lastSlug: 'escola-esportiva' });
  for (const team of [
    blankTeam('19', '1', seasonIds.running, '102', 'Fútbol Sala Infantil'),
    blankTeam('28', '2', seasonIds.running, school.id, 'Iniciació al bàsquet'),
    // Two groups of the school share their name.
    blankTeam('29', '2', seasonIds.running, school.id, 'Psicomotricitat'),
    blankTeam('30', '2', seasonIds.running, school.id, 'Psicomotricitat'),
  ]) {
    teams.push(team);
    // Each team gets its own empty squad, so a lookup by its id finds empty lists instead of
    // undefined.
    squads[team.id] = { players: [], coaches: [], coordinators: [] };
  }
}

function addUnusualPlayers({ people, squads }: Records): void {
  // Takes the last three players in squad order: from a, b, c, d, zero is b, newcomer is c and
  // oneName is d. With fewer than three, oneName is undefined and setting its birthdate throws.
  const [zero, newcomer, oneName] = squads['16'].players
    .slice(-3)
    .map((id) => people.find((person) => person.id === id)!);
  // Zero is a real number here, unlike the null given to newcomer below, so a plain truthiness
  // test would confuse the two.
  zero.playerIn['16'].number = 0;
  zero.birthdate = '2000-02-29';
  // A month's grid may show both of these birthdays, in different years.
  newcomer.birthdate = '1999-12-30';
  oneName.birthdate = '1998-01-02';
  Object.assign(newcomer.playerIn['16'], { number: null, numberSeasons: 0, position: null, secondPosition: null });
  Object.assign(newcomer, { body: null, lastLogin: null, lockedStatus: 1, registrationStatus: 2, password: null });
  Object.assign(oneName, { lastName: '', secondSurname: null });
  oneName.playerIn['16'].sportsName = null;
  for (const person of [zero, newcomer, oneName]) person.dataPrivacy = false;
}
