import type { AccountState, UserTableRow } from '@core/records';
import { entriesOf } from '../cells/cell-texts';
import { statusOf, userStatuses } from '../user-status';

/** Returns the text of a catalogue key. */
export type Translate = (key: string) => string;

export const rolesText = (roles: unknown, translate: Translate): string =>
  entriesOf<UserTableRow['userRole'][number]>(roles)
    .filter(({ role_code }) => role_code && role_code !== 'TFN' && role_code !== 'SDM')
    .map(({ role_code }) => translate(`global.roles.${role_code}`))
    .join('/');

export const teamsText = ({ teams = [] }: Pick<UserTableRow, 'teams'>): string =>
  entriesOf<{ title: string }>(teams)
    .map(({ title }) => title)
    .join('/');

/** A season's title has a slash of its own, as in "2026/27". */
export const seasonsText = ({ seasons }: Pick<UserTableRow, 'seasons'>): string => entriesOf(seasons).join(', ');

/** An export does not tell whether an active user has accepted the data protection terms. */
export function statusText(state: Partial<AccountState>, translate: Translate): string {
  const code = statusOf({ ...state, dataProtection: true });
  return code ? translate(userStatuses[code].text) : '';
}

export const stateColumnsOf = (row: UserTableRow): Partial<AccountState> => ({
  registrationStatus: row.state_registrationStatus,
  lockedStatus: row.state_lockedStatus,
  email: row.state_email,
  minor: row.state_minor,
  password: row.state_password,
  tokenActive: row.state_tokenActive,
});
