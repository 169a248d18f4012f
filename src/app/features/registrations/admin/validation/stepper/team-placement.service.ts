import { inject, Injectable, Injector } from '@angular/core';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id } from '@core/records';
import { openTeamMembersAddDialog } from '@features/teams/shared/open-dialogs';
import type { TeamMembersAddDialogResult } from '@features/teams/shared/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { RequestReview } from '../answers/request-review.service';
import { orInTeam, teamAssignment } from '../../../requests/request-actions';
import type { ValidationData } from './validation-data';

/** The end of a validation for a team: asks for the team, puts the applicant into it, and closes the tab. */
@Injectable()
export class TeamPlacement {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly injector = inject(Injector);
  private readonly review = inject(RequestReview);

  async start(request: ValidationData, userId?: Id | null): Promise<void> {
    // The dialog reads no id of a record that is not a table row, and its form takes a list of them.
    const data: object = { ...request, userId };
    const param = { inscription: true, data, userId, season: request.inscriptions[0].seasonId };
    let isInTeam = false;
    const assign = (choice: TeamMembersAddDialogResult) => {
      const body = teamAssignment(choice, userId);
      const sending = this.apiInscriptionsService.validateTeamInscriptionRequest(
        request.inscriptionIds,
        request.id,
        body,
      );
      return orInTeam(this.injector, sending, () => (isInTeam = true));
    };
    if (!(await openTeamMembersAddDialog(this.injector, { param, assign }))) return this.closeWithoutRejecting();
    return this.review.finish(
      isInTeam
        ? { type: 'warning', mensaje: 'module.registrations.team_assign_reapet' }
        : { type: 'success', mensaje: 'module.registrations.request_success' },
    );
  }

  /** The requests that were marked for rejection stay pending. */
  private closeWithoutRejecting(): void {
    showSuccess(this.injector, 'module.registrations.success_validating');
    this.review.closeTab();
  }
}
