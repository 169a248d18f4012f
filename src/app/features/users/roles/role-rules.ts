import { fullNameOf } from '@core/people';
import type { Id, UserRecord, UserRole } from '@core/records';
import { addableRoles, rosterOf, staffRoles } from '@core/rights';
import type { ConfirmDialogData } from '@shared/dialogs/confirm-dialog/confirm-questions';
import type { ConfirmType } from '@shared/dialogs/confirm-dialog/confirm-types';

export type RoleItem = NonNullable<UserRole['info']>[number];
export type RoleTeam = Exclude<RoleItem, UserRecord>;
export type RoleAction = 'view' | 'edit' | 'remove';

export const isPersonItem = (item: RoleItem): item is UserRecord => 'username' in item;

export const itemName = (item: RoleItem): string =>
  isPersonItem(item) ? fullNameOf(item) : item.editableName || item.name || (item.febName ?? '');

const roleOrder = ['ADM', 'ACC', 'EDI', 'COO', 'COA', 'PLA', 'TUT', 'MEM', 'SUP', 'TFN'];

/** Leaves out FAN. Codes outside the order come first, in the order received. */
export const shownRoles = (held: readonly UserRole[]): UserRole[] =>
  held
    .filter(({ code }) => code !== 'FAN')
    .map((entry) => ({ ...entry, description: entry.description?.replace(/,\s*/g, ', ') }))
    .sort((one, other) => roleOrder.indexOf(one.code) - roleOrder.indexOf(other.code));

export const itemsOf = <Item extends RoleItem>(held: readonly UserRole[], code: string): Item[] =>
  held.flatMap((entry) => (entry.code === code ? (entry.info ?? []) : [])) as Item[];

/** The roles of the summary: a team role counts only with a team of one of these seasons. */
export const currentRoles = (held: readonly UserRole[], seasonIds: readonly Id[]): UserRole[] =>
  shownRoles(held).filter(
    ({ code }) =>
      code !== 'TFN' &&
      (!rosterOf[code] || itemsOf<RoleTeam>(held, code).some((item) => seasonIds.includes(item.seasonId))),
  );

/**
 * The offices that the summary leaves out because all their teams are of other seasons. They still open the admin area.
 */
export function formerOffices(held: readonly UserRole[], seasonIds: readonly Id[]) {
  const current = currentRoles(held, seasonIds).map(({ code }) => code);
  return shownRoles(held)
    .filter(({ code }) => rosterOf[code] && staffRoles.includes(code) && !current.includes(code))
    .flatMap(({ code }) => itemsOf<RoleTeam>(held, code).map((team) => ({ code, team })));
}

export interface RoleViewer {
  isAdmin: boolean;
  isSuperAdmin: boolean;
  isMe: boolean;
}

/** Nobody takes away the role with which they administer the club. */
export const isOwnOffice = (code: string, { isMe, isSuperAdmin }: RoleViewer): boolean =>
  isMe && (code === 'ADM' || (code === 'SDM' && isSuperAdmin));

const actions: Record<string, RoleAction[]> = {
  PLA: ['view', 'edit', 'remove'],
  COA: ['view', 'remove'],
  COO: ['view', 'remove'],
  TUT: ['view'],
  SUP: ['view', 'remove'],
  TFN: ['remove'],
  MEM: ['edit', 'remove'],
  ADM: ['remove'],
  SDM: ['remove'],
  EDI: ['remove'],
};

export function actionsOf(code: string, viewer: RoleViewer): RoleAction[] {
  // The platform removes a favourite team from whoever is signed in.
  const isKept = isOwnOffice(code, viewer) || (code === 'TFN' && !viewer.isMe);
  return (actions[code] ?? []).filter(
    (action) => action === 'view' || (viewer.isAdmin && !(action === 'remove' && isKept)),
  );
}

const removals: Record<string, ConfirmType> = {
  PLA: 'delete-player',
  COA: 'delete-coach',
  COO: 'delete-coordinator',
  TUT: 'delete-tutor',
  EDI: 'delete-editor',
  MEM: 'delete-member',
  TFN: 'delete-team-fan',
  ACC: 'delete-accounting',
  SUP: 'delete-superviser',
};

/** A role without a question of its own is named under the dialog's title. */
export const removalQuestion = (code: string, typeData: string, roleName: string): ConfirmDialogData =>
  removals[code] ? { type: removals[code], typeData } : { type: 'delete-', subject: roleName };

/** Returns the roles that the dialog offers. One that is held already, and not per team or person, is blocked. */
export function roleChoices(isAdmin: boolean, hasSections: boolean, held: readonly UserRole[]) {
  return addableRoles(isAdmin)
    .filter((code) => hasSections || !rosterOf[code])
    .map((code) => ({ code, blocked: held.some((entry) => entry.code === code && !entry.info) }));
}
