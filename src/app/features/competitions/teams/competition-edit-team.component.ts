import { Component, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { AssociatedTeamRecord, Json } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { injectViewer } from '../organizer-rights';

/** Edits the name under which a team shows. A super administrator edits all three of its names. */
@Component({
  selector: 'app-competition-edit-team',
  imports: [DialogFrameComponent, FormFields, TranslatePipe],
  template: `
    <app-dialog-frame
      verb="global.button.save_changes"
      [heading]="'module.competition.edit_team' | translate"
      [submission]="sending"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
        <mat-form-field>
          <mat-label>{{ 'global.common.name' | translate }}</mat-label>
          <input matInput formControlName="name" />
          <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
        </mat-form-field>
        @if (viewer.isSuper) {
          <mat-form-field>
            <mat-label>{{ 'module.competition.editable_name' | translate }}</mat-label>
            <input matInput formControlName="editableName" />
            <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
          </mat-form-field>
          <mat-form-field>
            <mat-label>{{ 'module.competition.feb_name' | translate }}</mat-label>
            <input matInput formControlName="febName" />
          </mat-form-field>
        }
      </form>
    </app-dialog-frame>
  `,
})
export class CompetitionEditTeamComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, Json>>(MatDialogRef);
  private readonly team = inject<{ team: AssociatedTeamRecord }>(MAT_DIALOG_DATA).team.team!;
  protected readonly viewer = injectViewer();

  protected readonly form = new FormGroup({
    name: requiredText(this.initialName()),
    editableName: requiredText(this.team.editableName),
    febName: new FormControl(this.team.febName),
  });
  protected readonly sending = submission(this.form);

  constructor() {
    if (this.viewer.isSuper) return;
    this.form.controls.editableName.disable();
    this.form.controls.febName.disable();
  }

  protected async save(): Promise<void> {
    const { febName, ...names } = this.form.value;
    const body = { team: { ...names, febName: febName ?? undefined }, teamClub: { visibility: this.team.visibility } };
    if (await this.sending.run(() => this.apiTeamsService.editTeam(this.viewer.clubId, body, this.team.id)))
      this.dialogRef.close({});
  }

  private initialName(): string {
    const { name, editableName, febName, teamClub } = this.team;
    if (this.viewer.isSuper) return name;
    return (teamClub?.clubId === this.viewer.clubId ? editableName : febName) || name;
  }
}
