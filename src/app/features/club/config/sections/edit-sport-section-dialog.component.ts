/*
 * Draws a dialog with a section's name, sport and visibility, and serves both creating and
 * editing. The dialog data decides the mode: with an id the stored section is read and later
 * updated, without one nothing is read and a section is created. The record form held in `section`
 * ties reading, filling and sending together, and the template shows the fields only once it
 * reports that it is ready. Saving closes the dialog without handing back a result.
 */
import { Component, effect, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { map } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { SportNamePipe } from '@shared/text/sport-name.pipe';

/** Creates a section, or edits one. */
@Component({
  selector: 'app-edit-sport-section-dialog',
  imports: [DialogFrameComponent, FormFields, MatCheckbox, MatOption, MatSelect, SportNamePipe],
  template: `
    <app-dialog-frame
      verb="global.button.save_changes"
      busyText="module.club_settings.saving_changes"
      [heading]="(id ? 'module.club.edit_section' : 'module.club.create_section') | translate"
      [record]="section"
    >
      @if (section.isReady()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="submit()">
          <app-text-field label="module.shared.sections.section_name" [control]="form.controls.name" />
          <mat-form-field>
            <mat-label>{{ 'global.placeholder.sport' | translate }}</mat-label>
            <mat-select formControlName="sportId">
              @for (sport of sports.value() ?? []; track sport.id) {
                <mat-option [value]="sport.id">{{ sport | sportName }}</mat-option>
              }
            </mat-select>
            <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
          </mat-form-field>
          <mat-checkbox formControlName="visibility">{{ 'global.common.visibility' | translate }}</mat-checkbox>
        </form>
      }
    </app-dialog-frame>
  `,
})
export class EditSportSectionDialogComponent {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly dialogRef = inject(MatDialogRef);
  /** The id of the opened section. A new one has none. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;

  protected readonly sports = rxResource({ stream: () => this.apiSectionsService.getAllSports() });
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    sportId: ['', Validators.required],
    visibility: true,
  });
  protected readonly section = recordForm('section', {
    // Null stands for a new section, for which there is nothing to fetch. The id is read once from
    // the dialog data, so the mode stays the same as long as the dialog is open.
    load: () => (this.id ? this.read(this.id) : null),
    needs: this.sports,
    form: this.form,
    values: ({ name, sportId, visibility }) => ({ name, sportId, visibility }),
  });

  constructor() {
    // A sole sport leaves nothing to choose, so a new section gets it at once: one sport with id 7
    // sets `sportId` to 7, while two leave it empty until the user picks. An edited section keeps
    // its own sport. `hasValue()` is asked first because reading the value of a failed resource
    // can throw.
    effect(() => {
      const sports = this.sports.hasValue() ? this.sports.value() : [];
      if (!this.id && sports.length === 1) this.form.patchValue({ sportId: sports[0].id });
    });
  }

  protected submit(): Promise<void> {
    const api = this.apiSectionsService;
    return this.section.submit(
      (fields) => (this.id ? api.updateSection(fields, this.id) : api.createSection(fields)),
      () => this.dialogRef.close(),
      'module.club.not_saved_later',
    );
  }

  /** The platform offers only the whole list. */
  private read(id: Id) {
    // Searches the whole list for the id. An id that is not in it gives undefined, which differs
    // from the null of a new section.
    return this.apiSectionsService
      .getAllSections(true)
      .pipe(map((sections) => sections.find((section) => section.id === id)));
  }
}
