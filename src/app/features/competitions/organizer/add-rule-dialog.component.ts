import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { ScoringRuleRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import type { RuleDialogData } from '../open-dialogs';
import { ruleForm } from './rule-form';

/** Creates or edits a scoring rule, and closes with the saved record. */
@Component({
  selector: 'app-add-rule-dialog',
  imports: [DialogFrameComponent, FormFields, TranslatePipe],
  templateUrl: './add-rule-dialog.component.html',
  styles: `
    h3 {
      margin-bottom: var(--space-2);
      color: var(--ink);
      font-size: var(--text-m);
    }
  `,
})
export class AddRuleDialogComponent {
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, ScoringRuleRecord>>(MatDialogRef);
  protected readonly data = inject<RuleDialogData>(MAT_DIALOG_DATA);

  protected readonly form = ruleForm(this.data.rule);
  protected readonly sending = submission(this.form);
  protected readonly numbers = [
    { name: 'winPoints', label: 'module.competition.winned_game_points' },
    { name: 'drawPoints', label: 'module.competition.tied_game_points' },
    { name: 'losePoints', label: 'module.competition.loss_game_points' },
    { name: 'notShowedPoints', label: 'module.competition.absent_game_points' },
    { name: 'showedScore', label: 'module.competition.present_team' },
    { name: 'notShowedScore', label: 'module.competition.absent_team' },
  ];

  protected async save(): Promise<void> {
    const { rule, organizationId } = this.data;
    const request = rule
      ? this.apiOrganizationsService.editOrganizationRule(organizationId, rule.id, this.form.value)
      : this.apiOrganizationsService.addOrganizationRule(this.form.value, organizationId);
    await this.sending.run(() => request.pipe(tap((saved) => this.dialogRef.close(saved))));
  }
}
