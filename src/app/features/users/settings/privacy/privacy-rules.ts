import { FormControl, FormGroup } from '@angular/forms';
import type { SupervisedInfo, UserRecord } from '@core/records';
import { Lock, Registration } from '../../user-status';

/** Returns what a tutor is offered for somebody in their care. */
export function tutorAccess(user: Partial<UserRecord>, link: Pick<SupervisedInfo, 'lockedStatus' | 'password'>) {
  const isWaiting =
    Number(user.registrationStatus) <= Registration.notActivated && Number(user.lockedStatus) <= Lock.unlocked;
  return {
    isAllowed: link.lockedStatus < Lock.byClub,
    /** Only the club lifts its own block. */
    isFrozen: user.lockedStatus === Lock.byClub,
    label: link.lockedStatus === Lock.byClub ? 'module.user.user_blocked' : 'module.user.login',
    activatesOnSave: isWaiting && !!link.password,
    cannotActivate: isWaiting && !link.password,
  };
}

const flag = (value = false) => new FormControl(value, { nonNullable: true });

/** The switches start as the record says. Those of a tutor follow once the link to the person has been read. */
export const privacyForm = ({ dataPrivacy }: Partial<UserRecord>) =>
  new FormGroup({ isPrivate: flag(!!dataPrivacy), maySignIn: flag(), mayPublish: flag() });
export type PrivacyForm = ReturnType<typeof privacyForm>;
