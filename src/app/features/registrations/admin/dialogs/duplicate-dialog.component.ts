/*
 * Asks for a title, has the platform duplicate the registration, and then hides the copy if it
 * came back active. These are two requests, and the dialog closes between them. The first one
 * reports its errors through `sending`, in the dialog, while the second one has to use messages
 * outside it. The caller therefore gets the copy as it was before the hiding.
 */
import { Component, inject, Injector } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { outcomeAt } from '@core/requests/api-error';
import type { Id, InscriptionRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { submission } from '@shared/forms/submission';
import { titleControl, TitleFieldComponent } from '../title-field.component';

/**
 * Copies a registration under a new title, and closes with the copy. That still has the dates and prices of the original, so
 * it stays hidden until the office shows it.
 */
@Component({
  selector: 'app-club-request-duplicate-info-dialog',
  imports: [AlertsComponent, DialogFrameComponent, ReactiveFormsModule, TitleFieldComponent, TranslatePipe],
  template: `
    <app-dialog-frame
      verb="global.button.save_changes"
      [heading]="'module.registrations.duplicate_registration' | translate"
      [submission]="sending"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
        <app-registration-title-field [control]="form.controls.title" />
        @if (sending.busy()) {
          <app-alerts type="warning" mensaje="module.registrations.duplicating_registration" />
        }
      </form>
    </app-dialog-frame>
  `,
})
export class ClubRequestDuplicateInfoDialogComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, InscriptionRecord>>(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly id = inject<{ id: Id }>(MAT_DIALOG_DATA).id;

  protected readonly form = new FormGroup({ title: titleControl() });
  protected readonly sending = submission(this.form);

  /**
   * Runs within `sending`, whose busy state shows the warning in the template. If the duplication
   * fails, the awaited promise rejects, so the dialog is not closed and the title can be tried
   * again.
   */
  protected async save(): Promise<void> {
    await this.sending.run(
      async () => {
        const copying = this.apiInscriptionsService.duplicateInscription(this.id, this.form.getRawValue());
        const copy = await firstValueFrom(copying);
        // From here on the copy exists. Closing before the hiding keeps a failure there from
        // looking like a failed duplication, which would invite a second copy.
        this.dialogRef.close(copy);
        // A copy that is already inactive needs no further request.
        if (copy.active) await this.hide(copy);
      },
      { default: 'module.registrations.error_duplicating', unanswered: outcomeAt('/admin/registrations/list') },
    );
  }

  /**
   * Changes nothing but `active`. The success message depends on the result of `attempt`, which
   * gets the text about a copy that is still visible for the other case.
   */
  private async hide({ id }: InscriptionRecord): Promise<void> {
    const hiding = this.apiInscriptionsService.patchInscriptionNew(id, { inscription: { active: false } });
    if (await attempt(this.injector, hiding, 'module.registrations.copy_visible'))
      showSuccess(this.injector, 'module.registrations.copy_hidden');
  }
}
