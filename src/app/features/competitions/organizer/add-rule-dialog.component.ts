import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { ScoringRuleRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { editedRecord } from '@shared/forms/edited-record';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import type { RuleDialogData } from '../open-dialogs';
import { fillRuleForm, ruleForm, ruleValues } from './rule-form';

/** Creates or edits a scoring rule, and closes with `true` after a save. */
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
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  protected readonly data = inject<RuleDialogData>(MAT_DIALOG_DATA);

  protected readonly form = ruleForm();
  protected readonly rule = editedRecord('organizer', {
    load: () => {
      const { organizationId, id } = this.data;
      return id ? this.apiOrganizationsService.getOrganizationRule(organizationId, id) : null;
    },
    fill: (rule) => fillRuleForm(this.form, rule),
    body: () => this.form.getRawValue(),
  });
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
    await this.sending.run(async () => {
      await firstValueFrom(await this.request());
      this.dialogRef.close(true);
    });
  }

  /** The platform takes the numbers all together, and refuses them for a rule in use. */
  private async request(): Promise<Observable<ScoringRuleRecord>> {
    const { organizationId, id } = this.data;
    const changes = this.rule.changes();
    if (!id) return this.apiOrganizationsService.addOrganizationRule(changes, organizationId);
    const { name, ...numbers } = this.rule.onTopOf(ruleValues(await this.rule.present()));
    const hasNumbers = Object.keys(changes).some((field) => field in numbers);
    return this.apiOrganizationsService.editOrganizationRule(organizationId, id, { name, ...(hasNumbers && numbers) });
  }
}
