/*
 * Builds a form with one required section choice for each registration that the opener passes in,
 * and hands the chosen sections back as the dialog's closing value. A choice is tied to its
 * registration by position alone, so the opener can match the first section with the first
 * registration, and so on. The submission is built around the form, is shown by the dialog frame,
 * and runs the closing.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import type { Named, ValidationPurchaseGroup } from './purchase-lines';

/** Asks for one section for each of the given registrations, and closes with them in the same order. */
@Component({
  selector: 'app-registration-validate-purchase-confirm',
  imports: [AlertsComponent, DialogFrameComponent, FormFields, MatOption, MatSelect],
  template: `
    <app-dialog-frame
      verb="module.registrations.assign_section"
      cancelText="module.registrations.manual_management"
      [heading]="'module.registrations.missing_information' | translate"
      [submission]="sending"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="assign()">
        <app-alerts type="warning" mensaje="module.registrations.validate_purchase_section" />
        @for (inscription of inscriptions; track $index) {
          <h3>{{ inscription.title }}</h3>
          <mat-form-field>
            <mat-label>{{ 'global.placeholder.section' | translate }}</mat-label>
            <mat-select [formControlName]="'' + $index">
              @for (section of inscription.sections; track section.id) {
                <mat-option [value]="section">{{ section.name }}</mat-option>
              }
            </mat-select>
            <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
          </mat-form-field>
        }
      </form>
    </app-dialog-frame>
  `,
  styles: 'h3 { font-size: var(--text-m); }',
})
export class RegistrationValidatePurchaseConfirmComponent {
  private readonly dialogRef = inject(MatDialogRef);

  /**
   * Must be declared before the form, which is built from it as the fields are initialized.
   */
  protected readonly inscriptions = inject<{ inscriptions: ValidationPurchaseGroup[] }>(MAT_DIALOG_DATA).inscriptions;
  /**
   * The keys are positions and not titles, so registrations with equal titles still get a control
   * each. Two registrations give the keys 0 and 1, which the template names '0' and '1'.
   */
  protected readonly form = new FormRecord(
    Object.fromEntries(
      this.inscriptions.map((_, position) => [position, new FormControl<Named | null>(null, Validators.required)]),
    ),
  );
  protected readonly sending = submission(this.form);

  protected assign(): void {
    // Object.values lists integer keys in ascending order, so 10 comes after 9 and not after 1.
    // The values are the section objects themselves, not their ids.
    void this.sending.run(() => this.dialogRef.close(Object.values(this.form.value)));
  }
}
