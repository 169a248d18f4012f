import { inject, Injectable, Injector, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { errorCode } from '@core/api-error';
import type { Id, Json } from '@core/records';
import { AppService } from '@core/services/app.service';
import { openTeamMembersAddDialog } from '@features/teams/shared/open-dialogs';
import type { TeamMembersAddDialogResult } from '@features/teams/shared/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { HttpErrorResponse } from '@angular/common/http';
import { RequestReview } from '../../../form/request-review.service';
import { teamAssignment } from '../../../requests/request-actions';
import type { ValidationData } from './validation-data';

const isAlreadyInTeam = (error: unknown) =>
  [errorCode(error), error instanceof HttpErrorResponse && error.error?.code].includes('EROLENOTCREATED');

/** The end of a validation for a team: asks for the team, puts the applicant into it, and closes the tab. */
@Injectable()
export class TeamPlacement {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly appService = inject(AppService);
  private readonly injector = inject(Injector);
  private readonly review = inject(RequestReview);
  private applicant?: { request: ValidationData; userId?: Id | null };

  readonly hasFailed = signal(false);

  start(request: ValidationData, userId?: Id | null): Promise<void> {
    this.applicant = { request, userId };
    return this.assignTeam();
  }

  async assignTeam(): Promise<void> {
    const { request, userId } = this.applicant!;
    // The dialog reads no id of a record that is not a table row, and its form takes a list of them.
    const data: object = { ...request, userId };
    const param = { inscription: true, data, userId, season: request.inscriptions[0].seasonId };
    const choice = await openTeamMembersAddDialog(this.injector, { param });
    this.hasFailed.set(false);
    if (!choice?.team) return this.closeWithoutRejecting('module.registrations.success_validating');
    try {
      await firstValueFrom(this.send(choice));
    } catch (error) {
      if (!isAlreadyInTeam(error)) return this.hasFailed.set(true);
      return this.review.finish({ type: 'warning', mensaje: 'module.registrations.team_assign_reapet' });
    }
    if (!choice.playerForm) return this.closeWithoutRejecting('module.registrations.request_success');
    await this.review.finish({ type: 'success', mensaje: 'module.registrations.request_success' });
  }

  private send(choice: TeamMembersAddDialogResult): Observable<Json> {
    const { request, userId } = this.applicant!;
    const api = this.apiInscriptionsService;
    return choice.playerForm
      ? api.validateTeamInscriptionRequest(request.inscriptionIds, request.id, teamAssignment(choice, userId))
      : api.validateInscriptionRequest(request.inscriptionIds, request.id, { player: { teamId: choice.team } });
  }

  /** The requests that were marked for rejection stay pending. */
  private closeWithoutRejecting(message: string): void {
    showSuccess(this.injector, message);
    this.appService.broadcast('reloadNavbar', {});
    this.review.closeTab();
  }
}
