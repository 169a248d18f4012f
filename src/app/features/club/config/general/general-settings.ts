import type { ModuleChange } from '@communications/api-club-config.service';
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

const orderModules: { name: ClubModuleRow['column']; forSuper: boolean }[] = [
  { name: 'accounting', forSuper: false },
  { name: 'publications', forSuper: true },
  { name: 'achievements', forSuper: true },
  { name: 'calendar', forSuper: false },
  { name: 'competition', forSuper: false },
  { name: 'injuries', forSuper: false },
  { name: 'inscriptions', forSuper: false },
];

export const settingsOf = (config: Partial<ClubConfigRecord>): GeneralSettings => ({
  seasonType: config.seasonTypes?.code || 'SAP',
  season: config.season?.id ?? automaticSeason,
  currency: config.coin?.iso ?? '',
  registrationPermission: !!config.registrationPermission,
  roleRequestPermission: !!config.roleRequestPermission,
  hideClubPubUser: !!config.hideClubPubUser,
});

export const moduleRowsOf = (answer: ModulesAnswer | undefined, isSuperAdmin: boolean): ClubModuleRow[] =>
  orderModules
    .filter(({ forSuper }) => answer && (isSuperAdmin || !forSuper))
    .map(({ name }) => ({
      column: name,
      status: answer?.clubModules?.[name] === 'active' ? 'active' : 'blocked',
      config: (answer as Partial<Record<string, Record<string, unknown>>>)[`${name}Config`],
    }));

/** The settings as the platform takes them. A season belongs to one type, so the two go together. */
export function settingsBody({ season, seasonType, ...settings }: GeneralSettings, isSuperAdmin: boolean) {
  const seasonId = season === automaticSeason ? null : season;
  return { ...settings, season: { seasonId, ...(isSuperAdmin && { seasonType }) } };
}

/** The modules as the platform takes them, by their names. */
export const modulesBody = (rows: readonly ClubModuleRow[]): Record<string, ModuleChange> =>
  Object.fromEntries(
    rows.map(({ column, status, config }) => [
      column,
      { column, status: status === 'active' ? 'true' : 'false', config },
    ]),
  );
