import { fullNameOf } from '@core/people';
import type { RelativeEntry, RoleCode, UserTableRow } from '@core/records';

/** An address with the names of its places. */
export interface NamedAddress {
  address?: string;
  country?: string;
  region?: string;
  city?: string;
  postalCodeId?: string;
}

/** A cell gets the whole row when its field is missing. */
export const entriesOf = <Entry>(value: unknown): Entry[] => (Array.isArray(value) ? value : []);

/**
 * Orders a person's seasons and teams. A folded cell shows only the first ones, so they belong to the season that the list
 * is filtered by, or else to the latest.
 */
export function bySeason(
  row: Pick<UserTableRow, 'seasons' | 'teams'>,
  wanted: readonly unknown[] = [],
): Required<Pick<UserTableRow, 'seasons' | 'teams'>> {
  const isWanted = (season: string) => Number(wanted.includes(season));
  const seasons = entriesOf<string>(row.seasons).toSorted((a, b) => isWanted(b) - isWanted(a) || b.localeCompare(a));
  const teams = entriesOf<NonNullable<UserTableRow['teams']>[number]>(row.teams);
  const placeOf = ({ title }: { title: string }) => seasons.findIndex((season) => title.includes(`(${season})`));
  return { seasons, teams: teams.toSorted((a, b) => placeOf(a) - placeOf(b)) };
}

/**
 * The platform adds the season and the section to a team's name, each in brackets, which the row has room for only once it
 * is unfolded. The name may end with brackets of its own, as "Infantil (A)" does.
 */
export const teamName = (title: string): string => title.replace(/( \([^()]*\)){2}$/, '');

export function addressLine(place: NamedAddress, separator = ', ', afterStreet = separator): string {
  const rest = [place.region, place.city, place.postalCodeId].filter(Boolean).map((part) => separator + part);
  return (place.address ? place.address + afterStreet : '') + (place.country ?? '') + rest.join('');
}

export function relativeOf<Prefix extends 'user' | 'supervised'>(prefix: Prefix, entry: RelativeEntry<Prefix>) {
  const part = (name: string) => (entry as Record<string, string | null>)[`${prefix}_${name}`];
  const name = fullNameOf({
    firstName: part('firstName'),
    lastName: part('lastName'),
    secondSurname: part('secondSurname'),
  });
  return { id: part('id'), title: name, link: `/user/${part('username')}/info` };
}

/** What a person is to the club, the most important first. */
const rolesByWeight: RoleCode[] = ['ADM', 'COO', 'COA', 'ACC', 'EDI', 'PLA', 'TUT', 'MEM'];

export const heldRoles = (roles: readonly { role_code: RoleCode }[]): RoleCode[] =>
  rolesByWeight.filter((code) => roles.some((role) => role.role_code === code));

export const positionKey = (kind: 'coach' | 'player', code: string): string =>
  kind === 'coach' ? `global.positions.coach.${code}` : `global.positions.player.${code}`;
