import { inject, Injectable, Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { errorCode } from '@core/api-error';
import type { Id } from '@core/records';
import { openTeamMembersAddDialog } from '@features/teams/shared/open-dialogs';
import type { TeamMembersAddDialogResult } from '@features/teams/shared/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { RequestReview } from '../../../form/request-review.service';
import { teamAssignment } from '../../../requests/request-actions';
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
    const assign = async (choice: TeamMembersAddDialogResult) => {
      const body = teamAssignment(choice, userId);
      const sending = this.apiInscriptionsService.validateTeamInscriptionRequest(
        request.inscriptionIds,
        request.id,
        body,
      );
      await firstValueFrom(sending).catch((error: unknown) => {
        isInTeam = errorCode(error) === 'EROLENOTCREATED';
        throw error;
      });
    };
    if (await openTeamMembersAddDialog(this.injector, { param, assign })) {
      return this.review.finish({ type: 'success', mensaje: 'module.registrations.request_success' });
    }
    if (isInTeam) return this.review.finish({ type: 'warning', mensaje: 'module.registrations.team_assign_reapet' });
    this.closeWithoutRejecting();
  }

  /** The requests that were marked for rejection stay pending. */
  private closeWithoutRejecting(): void {
    showSuccess(this.injector, 'module.registrations.success_validating');
    this.review.closeTab();
  }
}
