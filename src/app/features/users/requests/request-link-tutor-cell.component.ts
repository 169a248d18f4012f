/*
 * Gives each candidate row a link to the person's profile and a button that accepts the tutor
 * request with this person as the supervised one. Linking runs in a fixed order: confirm, clear
 * the old error, send the answer, then announce the result on the club-edit bus. Success closes
 * the surrounding dialog, while a failure leaves it open with a message and the button ready for
 * another try.
 */
import { Component, computed, inject, Injector, input, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';
import { errorKey } from '@core/requests/api-error';
import type { Day, Id } from '@core/records';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { GlobalVars } from '@globals/globals.variable';
import { confirmTutor } from '@shared/people/confirm-tutor';
import type { RoleRequestRow } from '../role-request-row';
import { answerRoleRequests } from '../shared/answer-role-requests';

export interface Candidate {
  id: Id;
  /**
   * The request that a link answers, which is the same in all rows of one dialog.
   */
  requestId: Id;
  username: string;
  firstName: string;
  lastName: string;
  birthdate: Day | null;
  email: string;
}

const errorKeys = {
  ESUPERVISEDAGEMAJORITY: 'module.shared.request.supervised_of_age',
  default: 'module.shared.request.link_tutor_error',
};

/** Opens a candidate's profile in another window, or makes the applicant their tutor. */
@Component({
  selector: 'app-request-link-tutor-cell',
  imports: [MatIconButton, MatTooltip, NamedAfterRowDirective, TranslatePipe],
  template: `
    @let show = 'module.shared.request.show_profile' | translate;
    @let link = 'module.shared.request.link_tutor' | translate;
    <a appNamedAfterRow matIconButton target="_new" [href]="profile()" [matTooltip]="show" [attr.aria-label]="show">
      <i class="fas fa-eye" aria-hidden="true"></i>
    </a>
    <button
      appNamedAfterRow
      matIconButton
      type="button"
      disabledInteractive
      [disabled]="isLinking()"
      [matTooltip]="link"
      [attr.aria-label]="link"
      (click)="linkTutor()"
    >
      <i class="fas fa-user-check" aria-hidden="true"></i>
    </button>
  `,
  styles: ':host { display: inline-flex; }',
})
export class RequestLinkTutorCellComponent {
  private readonly clubEditService = inject(ClubEditService);
  private readonly dialogRef = inject(MatDialogRef);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly request = inject<{ param: RoleRequestRow }>(MAT_DIALOG_DATA).param;

  readonly rowData = input.required<Candidate>();

  protected readonly isLinking = signal(false);
  /**
   * Encoding keeps the username a single query value: `a&b` becomes `a%26b` and does not start
   * another parameter.
   */
  protected readonly profile = computed(() =>
    this.globalVars.setLanguageInUrl(`/admin/users/database/full?user=${encodeURIComponent(this.rowData().username)}`),
  );

  protected async linkTutor(): Promise<void> {
    // With `disabledInteractive` the native button stays enabled, so a click can still arrive
    // while a link is under way. This check stops the second one.
    if (this.isLinking()) return;
    const { requestId, id } = this.rowData();
    this.isLinking.set(true);
    const { applicantId, firstName, lastName, data: described } = this.request;
    // The applicant is the one who gets access, the candidate is the person concerned, and
    // `described` is what the request says about that person, or an empty object if it says
    // nothing.
    const access = {
      viewer: { id: applicantId, firstName, lastName },
      person: this.rowData(),
      described: described ?? {},
    };
    // A refusal sends nothing and frees the button again.
    if (!(await confirmTutor(this.injector, access, true))) return this.isLinking.set(false);
    // The dialog shows errors from this bus, so an event without one removes the message of an
    // earlier try before the new request starts.
    this.clubEditService.broadcast('error', { message: '', error: false });
    try {
      await answerRoleRequests(this.injector, [requestId], { accepted: true, supervised: id });
      this.clubEditService.broadcast('submit', { error: false, message: 'module.shared.request.tutor_linked' });
      this.clubEditService.broadcast('refresh', '');
      // `isLinking` stays true after a success, so the button cannot send a second answer while
      // the dialog closes.
      this.dialogRef.close();
    } catch (error) {
      // The dialog remains open here, because its frame is what shows this message.
      this.clubEditService.broadcast('error', { message: errorKey(error, errorKeys), error: true });
      this.isLinking.set(false);
    }
  }
}
