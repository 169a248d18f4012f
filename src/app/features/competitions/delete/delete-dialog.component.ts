import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { submission } from '@shared/forms/submission';
import { escapeHtml } from '@shared/text/escape-html';

export type Removal =
  | { type: 'delete-organization'; organizationId: Id }
  | { type: 'delete-competition'; competitionId: Id }
  | { type: 'delete-phase'; competitionId: Id; phaseId: Id }
  | { type: 'delete-group'; competitionId: Id; phaseId: Id; groupId: Id };

export type DeleteDialogData = Removal & {
  /** The name of the record. */
  subject: string;
  /** The word that the user must type. */
  validationValue: string;
};

/** Deletes a record with everything below it. Closes with `true` only once the record is gone. */
@Component({
  selector: 'app-delete-dialog',
  imports: [DialogFrameComponent, FormFields, SpinnerComponent, TranslatePipe],
  templateUrl: './delete-dialog.component.html',
  styles: `
    :host {
      --dialog-icon-color: var(--bad);
    }

    .subject {
      margin-bottom: var(--space-2);
      padding: var(--space-2) var(--space-3);
      border-radius: var(--radius-s);
      background: var(--ground);
      font-weight: 600;
    }

    .waiting {
      text-align: center;
    }
  `,
})
export class DeleteDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  protected readonly data = inject<DeleteDialogData>(MAT_DIALOG_DATA);

  protected readonly markedUpWord = { validationWord: escapeHtml(this.data.validationValue) };
  protected readonly form = new FormGroup({
    validationValue: new FormControl('', [Validators.required, FormValidators.equal(this.data.validationValue)]),
  });
  protected readonly sending = submission(this.form);

  protected async onConfirm(): Promise<void> {
    if (await this.sending.run(() => this.removal(), 'global.state.delete_failed')) this.dialogRef.close(true);
  }

  private removal(): Observable<unknown> {
    const { data } = this;
    switch (data.type) {
      case 'delete-organization':
        return this.apiOrganizationsService.removeOrganization(data.organizationId);
      case 'delete-competition':
        return this.apiCompetitionsService.removeCompetition(data.competitionId);
      case 'delete-phase':
        return this.apiCompetitionsService.removeCompetitionPhase(data.competitionId, data.phaseId);
      case 'delete-group':
        return this.apiCompetitionsService.removeGroup(data.competitionId, data.phaseId, data.groupId);
    }
  }
}
