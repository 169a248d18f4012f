/*
 * Holds a small form for two texts and closes with its values. The opener passes the current texts
 * to edit a group or an empty object to start a new one. Nothing is saved here: the opener gets
 * the texts and puts them into its own form.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';

export interface GroupTexts {
  title: string;
  description: string;
}

/**
 * Serves the input, the counter and the error message alike, so the three cannot disagree. The
 * minimum is there only as a parameter of the message.
 */
const limits = { minlength: 0, maxlength: 500 };

/** Asks for the title and the description of a group of optional registrations. */
@Component({
  selector: 'app-registrations-create-group-dialog',
  imports: [DialogFrameComponent, FormFields],
  template: `
    <app-dialog-frame
      verb="global.button.save_changes"
      [heading]="'module.registrations.add_aditional_inscriptions_group' | translate"
      [submission]="sending"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="submit()">
        <app-text-field label="global.placeholder.title" autocomplete="off" [control]="form.controls.title" />
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.description' | translate }}</mat-label>
          <textarea matInput rows="4" formControlName="description" [maxlength]="limits.maxlength"></textarea>
          <mat-hint align="end" [typed]="form.controls.description.value.length" [limit]="limits.maxlength" />
          <mat-error>{{ 'global.validator.length' | translate: limits }}</mat-error>
        </mat-form-field>
      </form>
    </app-dialog-frame>
  `,
})
export class RegistrationsCreateGroupDialogComponent {
  private readonly dialogRef = inject<MatDialogRef<unknown, GroupTexts>>(MatDialogRef);
  private readonly texts = inject<Partial<GroupTexts>>(MAT_DIALOG_DATA);

  protected readonly limits = limits;
  /**
   * A missing description starts as an empty string, and nonNullable keeps null out of its type,
   * as GroupTexts demands.
   */
  protected readonly form = new FormGroup({
    title: requiredText(this.texts.title),
    description: new FormControl(this.texts.description ?? '', { nonNullable: true }),
  });
  protected readonly sending = submission(this.form);

  protected async submit(): Promise<void> {
    // Closing is passed as a callback, so the submission helper, which the dialog frame shares,
    // decides when it runs.
    await this.sending.run(() => this.dialogRef.close(this.form.getRawValue()));
  }
}
