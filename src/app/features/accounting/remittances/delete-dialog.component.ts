/*
 * Shows either a question or a refusal, depending on the payment states of the remittance's
 * movements. It deletes nothing itself: accepting closes the dialog with a confirmation, and
 * whoever opened it has to act on that. The cancel button of the refusal closes it without a
 * result, so the opener must expect undefined as well.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { SepaRemittance } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { isDeletable } from './remittance';

/** Asks before a remittance is deleted, or says why it cannot be. */
@Component({
  selector: 'app-sepa-delete-dialog',
  imports: [AlertsComponent, DialogFrameComponent, MatButton, TranslatePipe],
  template: `
    <app-dialog-frame
      danger
      [heading]="'module.accounting.delete_sepa' | translate"
      [verb]="isDeletable ? 'global.common.remove' : undefined"
      (accepted)="dialogRef.close({ confirm: true })"
    >
      <p>
        {{
          (isDeletable ? 'module.accounting.info-delete-sepa' : 'module.accounting.cant-info-delete-sepa') | translate
        }}
      </p>
      <p>
        <strong>{{ sepa.name }}</strong>
      </p>
      @if (isDeletable && sepa.transactions?.length) {
        <app-alerts type="warning" mensaje="module.accounting.sepa_released" />
      }
      @if (!isDeletable) {
        <button dialogActions matButton="outlined" type="button" (click)="dialogRef.close()">
          {{ 'global.common.cancel' | translate }}
        </button>
      }
    </app-dialog-frame>
  `,
})
export class SepaDeleteDialogComponent {
  protected readonly dialogRef = inject<MatDialogRef<unknown, { confirm: true }>>(MatDialogRef);
  protected readonly sepa = inject<{ sepa: SepaRemittance }>(MAT_DIALOG_DATA).sepa;
  /**
   * Calls the imported function of the same name, once, when the dialog is created. It stands
   * after sepa because fields are initialised in order. A remittance without movements can be
   * deleted, while a single one that is not PENDING prevents it.
   */
  protected readonly isDeletable = isDeletable(this.sepa);
}
