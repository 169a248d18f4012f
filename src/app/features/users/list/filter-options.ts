/*
 * Builds the options of the user tables' filters, each a shown name with the value to search for.
 * Verification, status and role names are catalogue keys, while season and team names are finished
 * texts. Nothing is requested here: callers pass in the records they have loaded.
 */
import type { Role, SeasonRecord, SportSectionRecord, TeamListEntry, TeamRecord } from '@core/records';
import { acceptedRoles } from '@core/rights';
import type { FilterOption } from '@shared/zaldek-table/table-settings';
import { userStatuses } from '../user-status';

export const verifiedOptions: FilterOption[] = [
  { nameValue: 'global.common.verified', searchValue: true },
  { nameValue: 'global.common.not_verified', searchValue: false },
];

export const statusOptions: FilterOption[] = Object.entries(userStatuses).map(([code, { text }]) => ({
  nameValue: text,
  searchValue: code,
}));

export const roleOptions = (roles: readonly Role[]): FilterOption[] =>
  roles
    .filter(({ code }) => code !== 'SDM' && acceptedRoles.includes(code))
    .map(({ code }) => ({ nameValue: `global.roles.${code}`, searchValue: code }));

export const seasonOptions = (seasons: readonly SeasonRecord[]): FilterOption[] =>
  seasons.map(({ title }) => ({ nameValue: title, searchValue: title }));

/** Offers the teams of the club's own sections. The section is named only if the club has several. */
export function teamOptions(
  entries: readonly TeamListEntry[],
  sections: readonly SportSectionRecord[],
  nameOf: (team: TeamRecord) => string | undefined,
): FilterOption[] {
  // A team whose section is not in `sections` gives an empty array, which `flatMap` drops. With
  // two sections a name reads like "U12  (2026/27)  (Football)"; with one, the last part is
  // missing.
  return entries.flatMap(({ team, sectionId }) => {
    const section = sections.find(({ id }) => id === sectionId);
    if (!section) return [];
    const suffix = sections.length > 1 ? `  (${section.name})` : '';
    return { nameValue: `${nameOf(team)}  (${team.season?.title})${suffix}`, searchValue: team.id };
  });
}
