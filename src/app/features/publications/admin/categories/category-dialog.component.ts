import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { submission } from '@shared/forms/submission';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import type { PublicationCategoryRecord } from '../../publication';

type Edited = Pick<PublicationCategoryRecord, 'id' | 'name' | 'description'>;

/** Creates a category, or edits one in the language in use. Closes with `true` if it saved something. */
@Component({
  selector: 'app-publication-category-dialog',
  imports: [DialogFrameComponent, FormFields, TranslatePipe],
  templateUrl: './category-dialog.component.html',
})
export class CategoryDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);
  /** This is null for a new category. */
  protected readonly category = inject<Edited | null>(MAT_DIALOG_DATA);

  protected readonly form = new FormGroup({
    name: new FormControl(this.category?.name ?? '', {
      nonNullable: true,
      validators: [Validators.required, notBlank],
    }),
    /** The description stays null until the user types in it. */
    description: new FormControl(this.category?.description ?? null),
  });
  protected readonly sending = submission(this.form);

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      const changes = this.changes();
      const hasChanges = Object.keys(changes).length > 0;
      if (hasChanges) await firstValueFrom(this.request(changes));
      this.dialogRef.close(hasChanges);
    });
  }

  private request(changes: Partial<Edited>): Observable<unknown> {
    return this.category
      ? this.apiPublicationsService.updateCategory(this.category.id, changes)
      : this.apiPublicationsService.createCategory(changes);
  }

  /** Returns only the fields that have changed. */
  private changes(): Partial<Edited> {
    const { name, description } = this.form.getRawValue();
    return {
      ...(name !== this.category?.name && { name }),
      ...(description !== (this.category?.description ?? null) && { description }),
    };
  }
}
