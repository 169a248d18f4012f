/*
 * Translates between the platform's records of a club and the values that can be edited. Settings
 * go one way only, with defaults for what is missing. Modules make a round trip: the answer
 * becomes rows in a fixed order, the rows are keyed by column, and the edited set is turned back
 * into changes. That last step needs the original answer and the untouched rows too, since it
 * compares with both.
 */
import type { ModuleChange } from '@communications/api-club-config.service';
import { isSame } from '@shared/forms/changes';
import { coinOf } from '@core/records/clubs';
import type { ClubConfigRecord, ClubModulesRecord, ModulesAnswer } from '@core/records';

/** The value of the season select that lets the platform choose the season by date. */
export const automaticSeason = 'none';

export interface GeneralSettings {
  seasonType: string;
  season: string;
  currency: string;
  registrationPermission: boolean;
  roleRequestPermission: boolean;
  hideClubPubUser: boolean;
}

export interface ClubModuleRow {
  column: keyof ClubModulesRecord;
  status: 'active' | 'blocked';
  config?: Record<string, unknown>;
}

/**
 * The rows come out in this order, and those marked forSuper are left out for anybody but a super
 * administrator.
 */
const orderModules: { name: ClubModuleRow['column']; forSuper: boolean }[] = [
  { name: 'accounting', forSuper: false },
  { name: 'publications', forSuper: true },
  { name: 'achievements', forSuper: true },
  { name: 'calendar', forSuper: false },
  { name: 'competition', forSuper: false },
  { name: 'injuries', forSuper: false },
  { name: 'inscriptions', forSuper: false },
];

/**
 * An empty season type code falls back to the default just as a missing one does, while the season
 * falls back only if its id is null or undefined. Missing permissions count as refused.
 */
export const settingsOf = (config: Partial<ClubConfigRecord>): GeneralSettings => ({
  seasonType: config.seasonTypes?.code || 'SAP',
  season: config.season?.id ?? automaticSeason,
  currency: coinOf(config).iso,
  registrationPermission: !!config.registrationPermission,
  roleRequestPermission: !!config.roleRequestPermission,
  hideClubPubUser: !!config.hideClubPubUser,
});

/** `isOn` tells the state of a module without an entry. */
export const moduleRowsOf = (
  answer: ModulesAnswer | undefined,
  isSuperAdmin: boolean,
  isOn: (name: string) => boolean,
): ClubModuleRow[] =>
  orderModules
    .filter(({ forSuper }) => answer && (isSuperAdmin || !forSuper))
    .map(({ name }) => ({
      column: name,
      status: answer?.clubModules?.[name] ?? (isOn(name) ? 'active' : 'blocked'),
      config: (answer as Partial<Record<string, Record<string, unknown>>>)[`${name}Config`] ?? undefined,
    }));

/**
 * Partial, because the rows of a club administrator lack some columns.
 */
export type ModulesByName = Partial<Record<ClubModuleRow['column'], ClubModuleRow>>;

export const modulesByName = (rows: readonly ClubModuleRow[]): ModulesByName =>
  Object.fromEntries(rows.map((row) => [row.column, row]));

/** The modules as the platform takes them. One without an entry gets none unless somebody has changed it. */
export const modulesBody = (
  modules: ModulesByName,
  { clubModules }: ModulesAnswer,
  stored: ModulesByName,
): ModuleChange[] =>
  Object.values(modules)
    .filter((row) => clubModules?.[row.column] || !isSame(row, stored[row.column]))
    .map(({ column, status, config }) => ({ column, status: status === 'active' ? 'true' : 'false', config }));
