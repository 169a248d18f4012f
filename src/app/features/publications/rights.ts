import type { AuthService } from '@core/services/auth.service';
import type { PublicationRecord } from './publication';

/**
 * Safe to call from templates: it checks for permissions first, because `hasPermission` ends a session that has none.
 */
export const mayComment = (authService: AuthService): boolean =>
  !!authService.getMe()?.permissions && authService.hasPermission('COM');

/** Administrators and editors of the current club. */
export const isNewsStaff = (authService: AuthService): boolean =>
  authService.isClubAdministrator() || authService.isClubEditor();

/** A post of the club in one language. Posts without a language are shown in all of them. */
export const isTranslatable = ({ userId, languageId }: PublicationRecord): boolean => !userId && !!languageId;

/** What the signed-in person may do with a publication, besides liking, commenting and reporting it. */
export function rightsOn(publication: PublicationRecord, authService: AuthService, currentClub: string) {
  const isStaff = isNewsStaff(authService);
  const isByClub = !publication.userId;
  const isOwn = !isByClub && authService.isThisUser(publication.userId!);
  return {
    canPin: isStaff && isByClub,
    canDelete: isStaff || isOwn,
    /** Another club's publication may be removed from the page, but not edited. */
    canEdit: isOwn || (isStaff && isByClub && publication.clubId === currentClub),
    canTranslate: isStaff && isTranslatable(publication),
  };
}
