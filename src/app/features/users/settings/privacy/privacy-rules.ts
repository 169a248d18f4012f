import { FormControl, FormGroup } from '@angular/forms';
import type { SupervisedInfo, UserRecord } from '@core/records';
import { Lock, Registration } from '../../user-status';

/** Returns what a tutor is offered for somebody in their care. */
export function tutorAccess(user: Partial<UserRecord>, link: Omit<SupervisedInfo, 'locked'>) {
  const isWaiting =
    Number(user.registrationStatus) <= Registration.notActivated && Number(user.lockedStatus) <= Lock.unlocked;
  return {
    // A child whose link has no state yet is not blocked.
    isAllowed: !(link.lockedStatus >= Lock.byClub),
    mayPublish: link.publicationPermissions,
    /** Only the club lifts its own block. */
    isFrozen: user.lockedStatus === Lock.byClub,
    label: link.lockedStatus === Lock.byClub ? 'module.user.user_blocked' : 'module.user.login',
    activatesOnSave: isWaiting && !!link.password,
    cannotActivate: isWaiting && !link.password,
  };
}

const flag = () => new FormControl(false, { nonNullable: true });

/** Only a tutor is offered the last two. */
export const privacyForm = () => new FormGroup({ isPrivate: flag(), maySignIn: flag(), mayPublish: flag() });
export type PrivacyForm = ReturnType<typeof privacyForm>;
