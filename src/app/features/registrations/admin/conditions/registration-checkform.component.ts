import { Component, inject, Injector, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { InscriptionCheckForm } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { submission } from '@shared/forms/submission';
import { conditionBody, documentOf, webLink } from './condition';
import type { ConditionListRow } from './condition';

const isWebLink = ({ value }: AbstractControl<string>) => (!value.trim() || webLink(value) ? null : { link: true });

/** Creates or edits a condition, with a link or a document. Closes with the saved condition. */
@Component({
  selector: 'app-registration-checkform',
  imports: [AlertsComponent, DialogFrameComponent, FormFields, MatButton, MatSlideToggle, TranslatePipe],
  templateUrl: './registration-checkform.component.html',
  styles: `
    mat-slide-toggle {
      margin-bottom: var(--space-4);
    }

    .document {
      display: grid;
      justify-items: start;
      gap: var(--space-3);
    }
  `,
})
export class RegistrationCheckformComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, InscriptionCheckForm>>(MatDialogRef);
  private readonly injector = inject(Injector);

  protected readonly stored = inject<{ checkform: ConditionListRow } | null>(MAT_DIALOG_DATA)?.checkform;
  protected readonly document = signal(documentOf(this.stored));
  protected readonly form = new FormGroup({
    description: new FormControl(this.stored?.name ?? '', {
      nonNullable: true,
      validators: [Validators.required, notBlank],
    }),
    visibility: new FormControl(this.stored?.visibility ?? true, { nonNullable: true }),
    // People have accepted what the link of a condition in use leads to, so it cannot change.
    link: new FormControl(
      { value: this.stored?.link ?? '', disabled: !!this.stored?.inUse },
      { nonNullable: true, validators: isWebLink },
    ),
  });
  protected readonly sending = submission(this.form);

  protected async attach(): Promise<void> {
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg', 'png', 'pdf'],
      title: 'module.shared.files_import.select_file',
    });
    if (file) this.document.set({ file: file.base64, filename: file.name });
  }

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      const body = conditionBody(this.form.getRawValue(), this.document(), this.stored);
      const saving = this.stored
        ? this.apiInscriptionsService.patchCheckForms(body, this.stored.id)
        : this.apiInscriptionsService.postCheckForms(body);
      this.dialogRef.close(await firstValueFrom(saving));
    }, 'global.state.save_error');
  }
}
