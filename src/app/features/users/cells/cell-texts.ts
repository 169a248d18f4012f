import { fullNameOf } from '@core/people';
import type { RelativeEntry, RoleCode } from '@core/records';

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
