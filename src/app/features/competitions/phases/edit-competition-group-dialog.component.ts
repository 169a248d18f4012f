/*
 * Loads a group afresh, puts its names into a form and saves the changes. `edited` ties the steps
 * together: its `load` and `values` fill the form, and `save` hands it the request to make and the
 * closing of the dialog. `isSuper` decides both whether the second field is shown and which of two
 * requests is sent.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { AuthService } from '@core/services/auth.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import type { GroupData } from '../open-dialogs';

/** Renames a group. A super administrator also sets the name that outside data gives it. */
@Component({
  selector: 'app-edit-competition-group-dialog',
  imports: [DialogFrameComponent, FormFields],
  template: `
    <app-dialog-frame
      icon="fas fa-bars"
      verb="global.button.save_changes"
      [heading]="'module.competition.edit_group' | translate"
      [record]="edited"
    >
      @if (edited.isReady()) {
        <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
          <app-text-field label="global.common.name" [control]="form.controls.title" />
          @if (isSuper) {
            <app-text-field label="module.competition.scraper_name" [control]="form.controls.scraperName" />
          }
        </form>
      }
    </app-dialog-frame>
  `,
})
export class EditCompetitionGroupDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, void>>(MatDialogRef);
  private readonly data = inject<GroupData>(MAT_DIALOG_DATA);
  /**
   * Read once when the dialog is created, so the field on show and the request made later cannot
   * disagree.
   */
  protected readonly isSuper = inject(AuthService).isSuperAdmin();

  protected readonly form = new FormGroup({
    title: requiredText(),
    scraperName: new FormControl('', { nonNullable: true }),
  });
  protected readonly edited = recordForm('competition', {
    // Fetches all groups of the phase and picks this one by its id, so the form starts from
    // current data and not from the record the dialog was opened with. If the group no longer
    // exists, `find` gives undefined.
    load: () => {
      const { phase, group } = this.data;
      return this.apiCompetitionsService
        .getCompetitionPhaseGroups(phase.id, phase.competitionId)
        .pipe(map((groups) => groups.find(({ id }) => id === group.id)));
    },
    form: this.form,
    // A group without a `scraperName` gets '', as the control holds text and not undefined.
    values: ({ title, scraperName = '' }) => ({ title, scraperName }),
  });

  protected save(): Promise<void> {
    // Closing is passed as a callback and not called here, since the request has yet to run when
    // this line is reached.
    return this.edited.submit(
      (values) => this.request(values),
      () => this.dialogRef.close(),
    );
  }

  private request({ title, scraperName }: Record<'title' | 'scraperName', string>): Observable<unknown> {
    const { group, phase } = this.data;
    // For a super administrator one request carries both names, with the id as a number: "12"
    // becomes 12. An emptied `scraperName` is sent as ''. For others the group request carries the
    // title alone, so the outside name is not part of what they send.
    return this.isSuper
      ? this.apiCompetitionsService.setScraperName('groups', [{ id: Number(group.id), title, scraperName }])
      : this.apiCompetitionsService.editCompetitionPhaseGroups(
          [{ id: group.id, title }],
          phase.id,
          phase.competitionId,
        );
  }
}
