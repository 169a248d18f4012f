/*
 * Creates or edits a scoring rule, depending on whether the dialog data carries an id.
 * `recordForm` brings the stored rule into the form, an effect locks the number fields while that
 * rule is in use, and `save` picks the request from the record that `submit` hands over as
 * `present`. A change of numbers that is not allowed ends in a thrown `Refused` before any edit
 * request is made.
 */
import { Component, computed, effect, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { Refused } from '@core/requests/api-error';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { isSame } from '@shared/forms/changes';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import type { RuleDialogData } from '../open-dialogs';
import { lockNumbers, ruleForm, ruleValues } from './rule-form';

/** Creates or edits a scoring rule, and closes with `true` after a save. */
@Component({
  selector: 'app-add-rule-dialog',
  imports: [AlertsComponent, DialogFrameComponent, FormFields],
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
  protected readonly rule = recordForm('organizer', {
    load: () => {
      const { organizationId, id } = this.data;
      // Null instead of a request, because a new rule has nothing to load.
      return id ? this.apiOrganizationsService.getOrganizationRule(organizationId, id) : null;
    },
    form: this.form,
    values: ruleValues,
  });
  /**
   * Without a stored rule the fallback counts as deleteable, so the numbers of a new rule, or of
   * one still loading, are not treated as in use.
   */
  protected readonly isInUse = computed(() => !(this.rule.stored() ?? { deleteable: true }).deleteable);
  protected readonly numbers = [
    { name: 'winPoints', label: 'module.competition.winned_game_points' },
    { name: 'drawPoints', label: 'module.competition.tied_game_points' },
    { name: 'losePoints', label: 'module.competition.loss_game_points' },
    { name: 'notShowedPoints', label: 'module.competition.absent_game_points' },
    { name: 'showedScore', label: 'module.competition.present_team' },
    { name: 'notShowedScore', label: 'module.competition.absent_team' },
  ];

  constructor() {
    // Has to be an effect: at construction the rule has not loaded yet, and a single call would
    // only see the fallback of `isInUse`.
    effect(() => lockNumbers(this.form, this.isInUse()));
  }

  protected save(): Promise<void> {
    const { organizationId, id } = this.data;
    const api = this.apiOrganizationsService;
    return this.rule.submit(
      ({ name, ...numbers }, present) => {
        if (!present) return api.addOrganizationRule({ name, ...numbers }, organizationId);
        if (present.deleteable) return api.editOrganizationRule(organizationId, id!, { name, ...numbers });
        // The platform refuses the numbers for a rule in use.
        const stored = ruleValues(present);
        // Laying the submitted numbers over the stored ones makes a missing number count as
        // unchanged. With 3 stored as `winPoints`, an empty `numbers` compares equal and the name
        // is saved, while a submitted 2 differs and is refused.
        if (!isSame({ ...stored, ...numbers }, stored)) throw new Refused('module.competition.rule_in_use');
        return api.editOrganizationRule(organizationId, id!, { name });
      },
      () => this.dialogRef.close(true),
    );
  }
}
