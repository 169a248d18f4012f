import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { Id, PublicationCategoryChanges } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { editedRecord } from '@shared/forms/edited-record';
import { submission } from '@shared/forms/submission';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';

/** Creates a category, or edits one in the language in use. Closes with `true` if it saved something. */
@Component({
  selector: 'app-publication-category-dialog',
  imports: [DialogFrameComponent, FormFields, TranslatePipe],
  templateUrl: './category-dialog.component.html',
})
export class CategoryDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);
  /** The id of the opened category. A new one has none. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;

  protected readonly form = inject(NonNullableFormBuilder).group({
    name: ['', [Validators.required, notBlank]],
    description: '',
  });
  protected readonly category = editedRecord('news-category', {
    load: () => (this.id ? this.apiPublicationsService.searchCategory({ id: this.id }) : null),
    fill: ({ name, description }) => this.form.reset({ name, description: description ?? '' }),
    body: () => this.form.getRawValue(),
  });
  protected readonly sending = submission(this.form);

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      const changes = this.category.changes();
      const hasChanges = Object.keys(changes).length > 0;
      if (hasChanges) await firstValueFrom(this.request(changes));
      this.dialogRef.close(hasChanges);
    });
  }

  private request(changes: PublicationCategoryChanges): Observable<unknown> {
    return this.id
      ? this.apiPublicationsService.updateCategory(this.id, changes)
      : this.apiPublicationsService.createCategory(changes);
  }
}
