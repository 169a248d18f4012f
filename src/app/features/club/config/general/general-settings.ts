import type { ClubConfigChanges, ModuleChange } from '@communications/api-club-config.service';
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

// Only what was changed is sent, so that a save never undoes what someone else has saved since the page opened.

export function configChanges(stored: GeneralSettings, edited: GeneralSettings): ClubConfigChanges {
  const changed = Object.entries(edited).filter(([key, value]) => value !== stored[key as keyof GeneralSettings]);
  const { season, ...changes } = Object.fromEntries(changed) as Partial<GeneralSettings>;
  // A season belongs to one type, so a new type always takes its season along.
  if (season === undefined && !changes.seasonType) return changes;
  return { ...changes, seasonId: edited.season === automaticSeason ? null : edited.season };
}

export function moduleChanges(stored: readonly ClubModuleRow[], edited: readonly ClubModuleRow[]): ModuleChange[] {
  return edited
    .filter((row, index) => JSON.stringify(row) !== JSON.stringify(stored[index]))
    .map(({ column, status, config }) => ({ column, status: status === 'active' ? 'true' : 'false', config }));
}
