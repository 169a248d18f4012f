import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiUserCategoryService } from '@communications/api-user-category.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { notBlank } from '@shared/forms/not-blank';

export interface EditedCategory {
  categoryId: Id;
  name: string;
  description: string | null;
}

export interface SavedCategory {
  status: true;
  name: string;
  description: string;
}

/** Creates a category, or edits the one that it is opened with. */
@Component({
  selector: 'app-user-category-new',
  imports: [DialogFrameComponent, FormFields, TranslatePipe],
  template: `
    <app-dialog-frame
      [heading]="(edited ? 'module.user.edit_information' : 'module.user.add_tag') | translate"
      [verb]="edited ? 'global.button.save_changes' : 'module.user.add_tag'"
      [submission]="sending"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.title' | translate }}</mat-label>
          <input matInput formControlName="name" autocomplete="off" />
          <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
        </mat-form-field>
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.description' | translate }}</mat-label>
          <textarea #text matInput rows="4" formControlName="description"></textarea>
          <mat-hint align="end">{{ text.value.length }} / {{ maxLength }}</mat-hint>
          <mat-error>{{ 'global.validator.too_long' | translate }}</mat-error>
        </mat-form-field>
      </form>
    </app-dialog-frame>
  `,
})
export class UserCategoryNewComponent {
  private readonly apiUserCategory = inject(ApiUserCategoryService);
  private readonly dialogRef = inject<MatDialogRef<unknown, SavedCategory>>(MatDialogRef);
  protected readonly edited = inject<EditedCategory | null>(MAT_DIALOG_DATA);

  protected readonly maxLength = 200;
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: [this.edited?.name ?? '', [Validators.required, notBlank]],
    description: [this.edited?.description ?? '', Validators.maxLength(this.maxLength)],
  });
  protected readonly sending = submission(this.form);

  protected async save(): Promise<void> {
    const { edited } = this;
    const { name, description } = this.form.getRawValue();
    const request = () =>
      edited
        ? this.apiUserCategory.editUserCategory(
            { description, ...(name !== edited.name && { name }) },
            edited.categoryId,
          )
        : this.apiUserCategory.createUserCategory({ name, description });
    if (await this.sending.run(request, 'module.shared.dialog.info.error-saved-information')) {
      this.dialogRef.close({ status: true, name, description });
    }
  }
}
