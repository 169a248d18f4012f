import type { Injector } from '@angular/core';
import { catchError, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { errorCode, Refused } from '@core/requests/api-error';
import { RecordChanges } from '@core/requests/record-changes';
import type { ApplicantData, Id, Json, TeamAssignmentBody } from '@core/records';
import { openTeamMembersAddDialog } from '@features/teams/shared/open-dialogs';
import type { TeamMembersAddDialogResult } from '@features/teams/shared/open-dialogs';
import type { TableTab } from '@layout/table-tabs/table-tab';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { whoIs } from '@shared/people/who';
import { storedBirthdate } from '../admin/validation/people/candidates';
import { RequestIdComponent } from '../admin/requests/request-id.component';
import { rejectPending } from './reject-pending';
import type { RequestRef } from './reject-pending';

export const receivedRequestsPage = '/admin/registrations/requests';

export function requestTab(id: Id, title: string, page: 'request' | 'validation', data?: object | null): TableTab {
  const url = page === 'validation' ? `./request/${id}/validate` : `./request/${id}`;
  return {
    title,
    type: 'request',
    iconType: page,
    fixed: false,
    url,
    lastUrl: url,
    data: { ...data, id },
    renderComponent: RequestIdComponent,
  };
}

export function teamAssignment(choice: TeamMembersAddDialogResult, userId?: Id | null): TeamAssignmentBody {
  const { team: teamId, playerForm = {}, number } = choice;
  return { userId, teamId, playerForm, ...(number !== undefined && { number }) };
}

/**
 * Passes the assignment of a team on. Who is in that team already has got what they asked for: the platform refuses the role,
 * but their request is done. No successful write announces that, so this does. A colleague may also have decided on it, and
 * the list does not show yet how.
 */
export const orInTeam = (injector: Injector, sending: Observable<Json>, note?: () => void): Observable<Json> =>
  sending.pipe(
    catchError((error: unknown) => {
      const changes = injector.get(RecordChanges);
      if (errorCode(error) === 'EREQUESTCLOSED') {
        changes.announce(['request', 'task']);
        return throwError(() => new Refused('module.registrations.accepted_meanwhile'));
      }
      if (errorCode(error) !== 'EROLENOTCREATED') return throwError(() => error);
      changes.announce(['request', 'task']);
      note?.();
      return of({});
    }),
  );

/** Asks for a team and puts the applicant into it. Returns whether that happened. */
export async function assignTeam(
  injector: Injector,
  request: RequestRef & { userId: Id | null; seasonId: Id; fullName: string },
): Promise<boolean> {
  const { id, inscriptionId, userId, seasonId: season, fullName: applicant } = request;
  const api = injector.get(ApiInscriptionsService);
  const param = { inscription: true, applicant, isTable: true, data: { id }, season, userId };
  const assign = (choice: TeamMembersAddDialogResult) =>
    orInTeam(injector, api.validateTeamInscriptionRequest(inscriptionId, id, teamAssignment(choice, userId)));
  return !!(await openTeamMembersAddDialog(injector, { param, assign }));
}

/** A rejection is final, and two people of one name may have sent the same registration. */
export function confirmRejection(injector: Injector, applicant: ApplicantData, registration = ''): Promise<boolean> {
  const { birthdate } = applicant;
  const name = whoIs(injector, { ...applicant, birthdate: birthdate && storedBirthdate(birthdate) });
  const subject = [name, registration].filter(Boolean).join(', ');
  return openConfirmDialog(injector, { type: 'delete-request-inscription', subject });
}

/** Returns whether the request is rejected now. A failure is shown in the page alert. */
export function rejectRequest(injector: Injector, request: RequestRef): Promise<boolean> {
  return attempt(injector, rejectPending(injector, request), 'module.registrations.not_deleted');
}
