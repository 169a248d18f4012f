import { DestroyRef, inject, Injectable, Injector } from '@angular/core';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id } from '@core/records';
import { openTeamMembersAddDialog } from '@features/teams/shared/open-dialogs';
import type { TeamMembersAddDialogResult } from '@features/teams/shared/open-dialogs';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { showFailure, showOutcome, showSuccess } from '@shared/feedback/attempt';
import type { Outcome } from '@shared/feedback/attempt';
import { rejectPending } from '../../../requests/reject-pending';
import { orInTeam, teamAssignment } from '../../../requests/request-actions';
import { ValidationRecord } from '../validation-record';

/** What follows once the platform has accepted the requests: the team, the rejection of the others, and the end of the tab. */
@Injectable()
export class ValidationEnd {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly record = inject(ValidationRecord);
  private readonly tab = injectRecordTab();

  /**
   * `userId` is the user whom the applicant has become. The request cannot be read from the record here, which is empty if the
   * office has left the page meanwhile.
   */
  async start(userId: Id | null, awaitsTeam: boolean, mensaje: string): Promise<void> {
    if (!awaitsTeam) return this.finish({ type: 'success', mensaje });
    // After a change of tab, the dialog would lie over somebody else's request.
    if (!this.destroyRef.destroyed) await this.placeInTeam(userId);
  }

  /** Returns whether all of the requests that were left out are rejected, which the page alert tells too. */
  async rejectOthers(): Promise<boolean> {
    const rejections = this.record.choice.rejected.map((request) => rejectPending(this.injector, request));
    const hasFailed = (await Promise.allSettled(rejections)).some(({ status }) => status === 'rejected');
    if (hasFailed) showFailure(this.injector, 'module.registrations.rejection_failed');
    else if (rejections.length === 1) showSuccess(this.injector, 'module.registrations.inscription_remove_success');
    else if (rejections.length) showSuccess(this.injector);
    return !hasFailed;
  }

  private async finish(outcome: Outcome): Promise<void> {
    if (!(await this.rejectOthers())) return;
    showOutcome(this.injector, outcome);
    this.tab.close();
  }

  private async placeInTeam(userId: Id | null): Promise<void> {
    const request = this.record.request()!;
    const name = this.record.nameOf(this.record.applicant(), request.userData);
    // The dialog reads no id of a record that is not a table row, and its form takes a list of them.
    const data: object = { ...request, userId };
    const param = {
      inscription: true,
      applicant: name,
      data,
      userId: userId ?? undefined,
      season: request.teamSeason,
    };
    let isInTeam = false;
    const assign = (choice: TeamMembersAddDialogResult) => {
      const sending = this.apiInscriptionsService.validateTeamInscriptionRequest(
        request.inscriptionIds,
        request.id,
        teamAssignment(choice, userId),
      );
      return orInTeam(this.injector, sending, () => (isInTeam = true));
    };
    if (await openTeamMembersAddDialog(this.injector, { param, assign }))
      return this.finish(
        isInTeam
          ? { type: 'warning', mensaje: { text: 'module.registrations.already_in_team', values: { name } } }
          : { type: 'success', mensaje: 'module.registrations.request_success' },
      );
    // A rejection cannot be undone, and nobody expects one from "Cancel". So what was marked for it stays pending.
    if (this.record.choice.rejected.length)
      showOutcome(this.injector, { type: 'warning', mensaje: 'module.registrations.rejection_failed' });
    else showSuccess(this.injector, 'module.registrations.success_validating');
    this.tab.close();
  }
}
