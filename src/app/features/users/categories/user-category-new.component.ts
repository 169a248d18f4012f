/*
 * Shows a form with a name and a description, filled from the API when the dialog was opened with
 * an id and blank otherwise. The id decides on the wording and the loading, while `save` goes by
 * the record that the form hands it to choose between creating and editing. `recordForm` ties
 * loading, filling and submitting together.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import { ApiUserCategoryService } from '@communications/api-user-category.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';

/** Creates a category, or edits one. Closes with `true` if it saved something. */
@Component({
  selector: 'app-user-category-new',
  imports: [DialogFrameComponent, FormFields],
  template: `
    <app-dialog-frame
      [heading]="(id ? 'module.user.edit_information' : 'module.user.add_tag') | translate"
      [verb]="id ? 'global.button.save_changes' : 'module.user.add_tag'"
      [record]="category"
    >
      @if (category.isReady()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
          <app-text-field label="global.placeholder.title" autocomplete="off" [control]="form.controls.name" />
          <mat-form-field>
            <mat-label>{{ 'global.placeholder.description' | translate }}</mat-label>
            <textarea #text matInput rows="4" formControlName="description"></textarea>
            <mat-hint align="end" [typed]="text.value.length" [limit]="maxLength" />
            <mat-error>{{ 'global.validator.too_long' | translate }}</mat-error>
          </mat-form-field>
        </form>
      }
    </app-dialog-frame>
  `,
})
export class UserCategoryNewComponent {
  private readonly api = inject(ApiUserCategoryService);
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);
  /** The id of the opened category. A new one has none. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;

  /**
   * Declared before `form`, whose validator reads it at once. 200 characters pass and 201 do not;
   * the hint under the field shows the same limit.
   */
  protected readonly maxLength = 200;
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    description: ['', Validators.maxLength(this.maxLength)],
  });
  protected readonly category = recordForm('person-category', {
    // The search answers with a list, of which the first entry is the category. Without an id
    // there is nothing to load.
    load: () => (this.id ? this.api.searchUserCategory({ id: this.id }).pipe(map(([found]) => found)) : null),
    form: this.form,
    // The stored description can be null, which the non-nullable control does not take.
    values: ({ name, description }) => ({ name, description: description ?? '' }),
  });

  protected save(): Promise<void> {
    return this.category.submit(
      ({ name, description }, present) => {
        if (!present) return this.api.createUserCategory({ name, description });
        // The name goes along only if it changed: after an edit of the description alone, the
        // spread of `false` adds nothing and the request holds just the description.
        return this.api.editUserCategory({ description, ...(name !== present.name && { name }) }, present.id);
      },
      () => this.dialogRef.close(true),
      'module.shared.dialog.info.error-saved-information',
    );
  }
}
