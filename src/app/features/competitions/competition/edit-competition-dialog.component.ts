import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { CompetitionRecord } from '@core/records';
import { CompetitionService } from '@core/services/competition.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { enableWhile } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { competitionControls, CompetitionFieldsComponent } from './competition-fields.component';

/** Edits a competition and closes with `true` after a save. */
@Component({
  selector: 'app-edit-competition-dialog',
  imports: [CompetitionFieldsComponent, DialogFrameComponent, FormFields, LoadStateComponent, TranslatePipe],
  template: `
    <app-dialog-frame
      icon="fas fa-trophy"
      verb="global.button.save_changes"
      [heading]="'module.competition.edit_general_information' | translate"
      [submission]="sending"
    >
      <form class="form-grid" [formGroup]="form" (ngSubmit)="save()">
        <app-competition-fields [controls]="form.controls" [rules]="rules" />
        @if (rules.error() || games.error()) {
          <app-load-state class="wide" size="small" [of]="[rules, games]" />
        }
      </form>
    </app-dialog-frame>
  `,
})
export class EditCompetitionDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly competitionService = inject(CompetitionService);
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  private readonly competition = inject<{ competition: CompetitionRecord }>(MAT_DIALOG_DATA).competition;

  protected readonly form = new FormGroup(competitionControls(this.competition));
  protected readonly sending = submission(this.form);
  protected readonly rules = rxResource({
    stream: () => this.apiOrganizationsService.getOrganizationRules(this.competition.organizationId),
  });
  protected readonly games = rxResource({
    stream: () => this.apiCompetitionsService.getCompetitionGamesCount(this.competition.id),
  });

  constructor() {
    // Another rule would change the standings of games already played.
    enableWhile(
      this.form.controls.ruleId,
      () => this.rules.hasValue() && this.games.hasValue() && this.games.value().count === 0,
    );
  }

  protected async save(): Promise<void> {
    const request = () => this.apiCompetitionsService.editCompetition(this.competition.id, this.form.getRawValue());
    if (!(await this.sending.run(request))) return;
    // The guard would otherwise open the competition's page with the old record.
    this.competitionService.setCompetition(null);
    this.dialogRef.close(true);
  }
}
