import { outcomeAt } from '@core/requests/api-error';
import { isPlaceholderEmail } from '@core/people';
import type { AccountState, Id, StateColumns } from '@core/records';
import type { Status } from '@shared/zaldek-table/cells/status-chip.component';

/** Lists carry the state in plain fields, in prefixed columns, or in both. */
export type StatusSource = { id: Id } & Partial<AccountState> & StateColumns;

export const Registration = { notActivated: 2, activated: 3 } as const;
export const Lock = { neverUnlocked: 1, unlocked: 2, byClub: 3, byTutor: 4 } as const;

/** The keys are the server's filter codes, in the order in which the filters offer them. */
export const userStatuses = {
  NOMAIL: { text: 'module.user.no_mail_user', tone: 'warning', icon: 'fas fa-envelope' },
  SENDKEY: { text: 'module.user.send_key', tone: 'warning', icon: 'fas fa-paper-plane' },
  PENDING: { text: 'module.user.pending', tone: 'info', icon: 'fas fa-clock' },
  TUTORPENDING: { text: 'module.user.tutor_pending', tone: 'info', icon: 'fas fa-circle-xmark' },
  BLOCKED: { text: 'module.user.blocked', tone: 'danger', icon: 'fas fa-circle-xmark' },
  ACTIVE: { text: 'module.user.active', tone: 'success', icon: 'fas fa-circle-check' },
  BLOCKEDBYTUTOR: { text: 'module.user.blocked_by_tutor', tone: 'danger', icon: 'fas fa-circle-xmark' },
  DATAPROTECTION: { text: 'module.user.pending_data_protection', tone: 'info', icon: 'fas fa-clock' },
} satisfies Record<string, Status>;

export type StatusCode = keyof typeof userStatuses;

/** The status of each user in the list tells whether an activation mail went out. */
export const keyErrors = { default: 'module.user.error_sending_key', unanswered: outcomeAt('/admin/users/database') };

/** What an activation mail makes of the state. */
export const mailedState = {
  registrationStatus: Registration.notActivated,
  state_registrationStatus: Registration.notActivated,
  lockedStatus: Lock.neverUnlocked,
  state_lockedStatus: Lock.neverUnlocked,
  tokenActive: true,
  state_tokenActive: true,
};

type State = Omit<StatusSource, 'id'>;

const has = (user: State, flag: 'minor' | 'password' | 'tokenActive' | 'dataProtection') =>
  [user[flag], user[`state_${flag}`]].some((value) => value === true || value === 1);

export const hasNoEmail = (user: State): boolean => [user.email, user.state_email].some(isPlaceholderEmail);

export const isNotActivated = (user: State): boolean => Number(user.registrationStatus) < Registration.activated;

/** Returns null for a combination that has no meaning. */
export function statusOf(user: State): StatusCode | null {
  const { registrationStatus, lockedStatus } = user;
  if (registrationStatus !== Registration.notActivated && registrationStatus !== Registration.activated) return null;
  if (lockedStatus === Lock.byClub) return 'BLOCKED';
  if (lockedStatus === Lock.byTutor) return 'BLOCKEDBYTUTOR';
  if (registrationStatus === Registration.activated) {
    if (lockedStatus !== Lock.unlocked) return null;
    return has(user, 'dataProtection') ? 'ACTIVE' : 'DATAPROTECTION';
  }
  if (lockedStatus !== Lock.neverUnlocked && lockedStatus !== Lock.unlocked) return null;
  if (hasNoEmail(user)) return 'NOMAIL';
  if (has(user, 'minor') && has(user, 'password')) return 'TUTORPENDING';
  return has(user, 'tokenActive') ? 'PENDING' : 'SENDKEY';
}
