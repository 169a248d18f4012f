/*
 * Loads one phase of a competition into a form with its title and type, and sends the edited
 * values back. The form is rendered once `phase.isReady()`, and its submit event leads to `save`,
 * which passes the values to the API together with a callback that closes the dialog without a
 * result.
 */
import { Component, inject } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { CompetitionPhaseRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import type { EditPhaseData } from '../open-dialogs';
import { phaseTypes } from './phase-types';

@Component({
  selector: 'app-edit-competition-phase-dialog',
  imports: [DialogFrameComponent, FormFields, SelectFieldComponent],
  template: `
    <app-dialog-frame
      icon="fas fa-trophy"
      verb="global.button.save_changes"
      [heading]="'module.competition.edit_phase_competition' | translate"
      [record]="phase"
    >
      @if (phase.isReady()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
          <app-text-field
            label="module.competition.phase_name"
            placeholder="global.common.name"
            [control]="form.controls.title"
          />
          <app-select-field
            label="module.competition.competition_type"
            [control]="form.controls.type"
            [options]="types"
          />
        </form>
      }
    </app-dialog-frame>
  `,
})
export class EditCompetitionPhaseDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, void>>(MatDialogRef);
  private readonly data = inject<EditPhaseData>(MAT_DIALOG_DATA);

  protected readonly types = phaseTypes;
  protected readonly form = new FormGroup({
    title: requiredText(),
    type: requiredText<Required<CompetitionPhaseRecord>['type']>(),
  });
  /**
   * The phases are read as a whole list and searched for the id from the dialog data, so the
   * loaded record is undefined when the list does not hold that phase.
   */
  protected readonly phase = recordForm('competition', {
    load: () =>
      this.apiCompetitionsService
        .getCompetitionPhases(this.data.competitionId)
        .pipe(map((phases) => phases.find(({ id }) => id === this.data.id))),
    form: this.form,
    // A phase without a type gives the control an empty string, which matches neither option in
    // `phaseTypes`. The cast only satisfies the compiler.
    values: ({ title, type }) => ({ title, type: type ?? ('' as 'league') }),
  });

  protected save(): Promise<void> {
    const { competitionId, id } = this.data;
    // The API takes a list, so the edit goes out as a list of one, with the id added because the
    // form has no control for it.
    return this.phase.submit(
      (values) => this.apiCompetitionsService.editCompetitionPhase([{ id, ...values }], competitionId),
      () => this.dialogRef.close(),
    );
  }
}
