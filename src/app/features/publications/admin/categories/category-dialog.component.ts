/*
 * Runs the form that creates or edits one category. The dialog data decides the mode: with an id
 * the record is loaded and turned into form values by valuesOf, without one the form starts blank.
 * On saving, the record handed back by recordForm decides again between an update and a creation,
 * and the dialog then closes with true.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { Id, PublicationCategoryRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { changedFields } from '@shared/forms/changes';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';

/** Creates a category, or edits one in the language in use. Closes with `true` if it saved something. */
@Component({
  selector: 'app-publication-category-dialog',
  imports: [DialogFrameComponent, FormFields],
  templateUrl: './category-dialog.component.html',
})
export class CategoryDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);
  /** The id of the opened category. A new one has none. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;

  protected readonly form = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    description: '',
  });
  /**
   * Returning null from load is how a new category skips the request. The form is handed over
   * whole, so its fields and those returned by valuesOf must stay the same.
   */
  protected readonly category = recordForm('news-category', {
    load: () => (this.id ? this.apiPublicationsService.searchCategory({ id: this.id }) : null),
    form: this.form,
    values: valuesOf,
  });

  protected save(): Promise<void> {
    const api = this.apiPublicationsService;
    // An update is built by comparing the stored record with the form, both in the shape of
    // valuesOf. A creation passes all values.
    return this.category.submit(
      (values, present) =>
        present ? api.updateCategory(present.id, changedFields(valuesOf(present), values)) : api.createCategory(values),
      () => this.dialogRef.close(true),
    );
  }
}

/**
 * A stored description of null becomes an empty string, the form's own blank value, so an
 * untouched blank description compares as equal.
 */
const valuesOf = ({ name, description }: PublicationCategoryRecord) => ({ name, description: description ?? '' });
