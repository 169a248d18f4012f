/*
 * Edits the title and description of a medical service, or creates one if the dialog was opened
 * without an id. The id decides twice: whether a record is read at the start, and which request
 * `save` sends. `recordForm` ties the loading, the form and the saving together, and the template
 * holds the fields back until it is ready.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';

@Component({
  selector: 'app-injuries-healthcare-create-dialog',
  imports: [DialogFrameComponent, FormFields],
  template: `
    <app-dialog-frame
      verb="global.common.save"
      [heading]="(id ? 'module.injuries.edit-healthcare' : 'module.injuries.new-healthcare') | translate"
      [record]="healthcare"
    >
      @if (healthcare.isReady()) {
        <form class="form-stack" [formGroup]="healthcareForm" (ngSubmit)="save()">
          <app-text-field label="module.injuries.healthcare-name" [control]="healthcareForm.controls.title" />
          <app-text-field
            label="global.placeholder.description"
            [rows]="3"
            [control]="healthcareForm.controls.description"
          />
        </form>
      }
    </app-dialog-frame>
  `,
})
export class InjuriesHealthcareCreateDialogComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly dialogRef = inject(MatDialogRef);

  /** This is null for a new medical service. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;
  protected readonly healthcareForm = inject(NonNullableFormBuilder).group({
    title: requiredText(),
    description: [''],
  });
  /**
   * Has to stand below `healthcareForm`, because fields are initialised in order and the form is
   * read here at once.
   */
  protected readonly healthcare = recordForm('injury', {
    // With no id there is nothing to read, so a new service starts from null and makes no request.
    load: () => (this.id ? this.read(this.id) : null),
    form: this.healthcareForm,
    // Picks the two texts by name, so that the id and other properties of a record stay out of the
    // form.
    values: ({ title, description }) => ({ title, description }),
  });

  protected save(): Promise<void> {
    const { api, id } = this;
    // Closing is handed over as a callback instead of following the call, so `submit` decides when
    // it happens.
    return this.healthcare.submit(
      (texts) => (id ? api.editHealthcare(id, texts) : api.createHealthcare(texts)),
      () => this.dialogRef.close(),
    );
  }

  /**
   * Takes the entry from the complete list. If the id is no longer in it, as after a deletion
   * elsewhere, the result is undefined rather than an error.
   */
  private read(id: Id) {
    return this.api.getHealthcares().pipe(map((all) => all.find((entry) => entry.id === id)));
  }
}
