/*
 * Builds one required select for each registration in the dialog data and turns the chosen ids
 * into sections on closing. The position ties everything together: the control, the heading and
 * the returned section of a registration share one index, so neither list may be sorted or
 * filtered on its own.
 */
import { Component, inject } from '@angular/core';
import { FormArray, FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { withId } from './purchase-lines';
import type { ValidationPurchaseGroup } from './purchase-lines';

/** Asks for one section for each of the given registrations, and closes with them in the same order. */
@Component({
  selector: 'app-registration-validate-purchase-confirm',
  imports: [AlertsComponent, DialogFrameComponent, ReactiveFormsModule, SelectFieldComponent, TranslatePipe],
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
          <app-select-field
            label="global.placeholder.section"
            [control]="chosen.controls[$index]"
            [options]="inscription.sections"
          />
        }
      </form>
    </app-dialog-frame>
  `,
  styles: 'h3 { font-size: var(--text-m); }',
})
export class RegistrationValidatePurchaseConfirmComponent {
  private readonly dialogRef = inject(MatDialogRef);

  /**
   * Has to stay above `chosen`, since fields are initialised in order and the controls are made
   * from this list.
   */
  protected readonly inscriptions = inject<{ inscriptions: ValidationPurchaseGroup[] }>(MAT_DIALOG_DATA).inscriptions;
  /** Another child's section would be a wrong one here, so nothing is chosen beforehand. */
  protected readonly chosen = new FormArray(
    this.inscriptions.map(() => new FormControl<Id | null>(null, Validators.required)),
  );
  /**
   * The `[formGroup]` binding of the template takes a group, so the array is wrapped in one.
   */
  protected readonly form = new FormGroup({ sections: this.chosen });
  protected readonly sending = submission(this.form);

  protected assign(): void {
    void this.sending.run(() => {
      // Each id is looked up among the sections of its own registration. With 7 chosen for the
      // first and 9 for the second, the dialog closes with section 7 of the first and section 9 of
      // the second, in that order.
      this.dialogRef.close(this.inscriptions.map(({ sections }, index) => withId(sections, this.chosen.value[index])));
    });
  }
}
