import { Component, effect, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import type { SportSectionRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { submission } from '@shared/forms/submission';
import { SportNamePipe } from '@shared/text/sport-name.pipe';

/** Creates a section, or edits the one that it is given. */
@Component({
  selector: 'app-edit-sport-section-dialog',
  imports: [
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatCheckbox,
    MatOption,
    MatSelect,
    SportNamePipe,
    TranslatePipe,
  ],
  template: `
    <app-dialog-frame
      verb="global.button.save_changes"
      busyText="module.club_settings.saving_changes"
      [heading]="(section ? 'module.club.edit_section' : 'module.club.create_section') | translate"
      [submission]="sending"
      [disabled]="!sports.hasValue()"
    >
      @if (sports.hasValue()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="submit()">
          <mat-form-field>
            <mat-label>{{ 'module.shared.sections.section_name' | translate }}</mat-label>
            <input matInput formControlName="name" />
            <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
          </mat-form-field>
          <mat-form-field>
            <mat-label>{{ 'global.placeholder.sport' | translate }}</mat-label>
            <mat-select formControlName="sportId">
              @for (sport of sports.value(); track sport.id) {
                <mat-option [value]="sport.id">{{ sport | sportName }}</mat-option>
              }
            </mat-select>
            <mat-error>{{ 'global.validator.required' | translate }}</mat-error>
          </mat-form-field>
          <mat-checkbox formControlName="visibility">{{ 'global.common.visibility' | translate }}</mat-checkbox>
        </form>
      } @else {
        <app-load-state size="small" [of]="sports" />
      }
    </app-dialog-frame>
  `,
})
export class EditSportSectionDialogComponent {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly dialogRef = inject(MatDialogRef);
  protected readonly section = inject<{ info: SportSectionRecord } | null>(MAT_DIALOG_DATA)?.info;

  protected readonly sports = rxResource({ stream: () => this.apiSectionsService.getAllSports() });
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: [this.section?.name ?? '', [Validators.required, notBlank]],
    sportId: [this.section?.sportId ?? '', Validators.required],
    visibility: this.section?.visibility ?? true,
  });
  protected readonly sending = submission(this.form);

  constructor() {
    effect(() => {
      if (!this.section && this.sports.hasValue()) this.form.patchValue({ sportId: this.sports.value()[0]?.id ?? '' });
    });
  }

  protected async submit(): Promise<void> {
    await this.sending.run(async () => {
      const fields = this.form.getRawValue();
      const saving = this.section
        ? this.apiSectionsService.updateSection(changedIn(fields, this.section), this.section.id)
        : this.apiSectionsService.createSection(fields);
      this.dialogRef.close({ update: !!this.section, info: await firstValueFrom(saving) });
    }, 'module.club.not_saved_later');
  }
}

/** The list of sections may be as old as the session, so the other fields would undo what a colleague has changed. */
function changedIn<T extends object>(fields: T, stored: T): Partial<T> {
  const changes = Object.entries(fields).filter(([name, value]) => value !== stored[name as keyof T]);
  return Object.fromEntries(changes) as Partial<T>;
}
