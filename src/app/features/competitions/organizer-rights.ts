import { inject } from '@angular/core';
import type { Id, OrganizationRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';

export interface Viewer {
  clubId: Id;
  isSuper: boolean;
  /** An administrator or editor of that club. */
  isManager: boolean;
}

type Organizer = Pick<OrganizationRecord, 'type' | 'ownerClubId'>;

/** A community organizer is shared, so the club that created it does not own it in this sense. */
export const isOwner = ({ type, ownerClubId }: Organizer, { clubId }: Viewer): boolean =>
  type === 'private' && ownerClubId === clubId;

/** Returns whether the viewer may change the organizer and everything below it. */
export const canEdit = (organizer: Organizer, viewer: Viewer): boolean =>
  viewer.isSuper || (viewer.isManager && isOwner(organizer, viewer));

export function injectViewer(): Viewer {
  const authService = inject(AuthService);
  return {
    clubId: inject(ClubsService).getClubId(),
    isSuper: authService.isSuperAdmin(),
    isManager: authService.isAdministrator() || authService.isEditor(),
  };
}
