/*
 * Fills, checks and sends the form of one condition, shown in a dialog. The dialog data decides
 * the mode: with an opened condition the form starts from what the platform has stored, and with
 * null it starts from the defaults below. `condition` ties the form to loading and saving, and
 * `save` turns the form values into a request body for a patch or a post. A picked document waits
 * in the form as base64 text until then.
 */
import { Component, effect, inject, Injector } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionCheckForm } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { redrawWith } from '@shared/forms/redraw-with';
import { findOrGone } from '../find-or-gone';
import { conditionBody, conditionRow, documentOf, valuesOf, webLink } from './condition';
import type { ConditionListRow } from './condition';

/**
 * Blank text passes, so the link stays optional. Any other text has to be one for which `webLink`
 * gives a truthy result, or the control gets the error `link`.
 */
const isWebLink = ({ value }: AbstractControl<string>) => (!value.trim() || webLink(value) ? null : { link: true });

/** Creates or edits a condition, with a link or a document. Closes with the saved condition. */
@Component({
  selector: 'app-registration-checkform',
  imports: [AlertsComponent, DialogFrameComponent, FormFields, MatButton, MatSlideToggle],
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

  /** The opened condition, or null for a new one. */
  protected readonly opened = inject<{ id: Id; name: string } | null>(MAT_DIALOG_DATA);
  /**
   * The document control holds an object with a file and its name, not a text, so `attach`
   * replaces it as a whole.
   */
  protected readonly form = new FormGroup({
    description: requiredText(),
    visibility: new FormControl(true, { nonNullable: true }),
    link: new FormControl('', { nonNullable: true, validators: isWebLink }),
    document: new FormControl(documentOf(), { nonNullable: true }),
  });
  protected readonly condition = recordForm('registration', {
    // A new condition has nothing to load, so null is given here and the list is not requested.
    load: () => (this.opened ? this.stored(this.opened.id) : null),
    form: this.form,
    values: valuesOf,
    labels: { document: 'global.table.headers.document' },
  });

  constructor() {
    redrawWith(() => this.form.controls.document);
    // People have accepted what the link of a condition in use leads to, so it cannot change.
    effect(() => {
      // The effect reads the stored condition, so it runs again once that has arrived. A disabled
      // control also drops out of validation, so the link of a condition in use cannot block a
      // save.
      if (this.condition.stored()?.inUse) this.form.controls.link.disable();
    });
  }

  protected async attach(): Promise<void> {
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg', 'png', 'pdf'],
      title: 'module.shared.files_import.select_file',
    });
    // Without a picked file, the document already in the form stays. The patch names only
    // `document`, so the other controls keep their values.
    if (file) this.form.patchValue({ document: { file: file.base64, filename: file.name } });
  }

  /**
   * `opened` makes the same choice here as in the loading above: with an id the stored condition
   * was loaded first, which is what the `!` on `present` relies on.
   */
  protected save(): Promise<void> {
    const { apiInscriptionsService: api, opened } = this;
    return this.condition.submit<InscriptionCheckForm>(
      (values, present) =>
        opened
          ? api.patchCheckForms(conditionBody(values, present!), opened.id)
          : api.postCheckForms(conditionBody(values)),
      (saved) => this.dialogRef.close(saved),
      'global.state.save_error',
    );
  }

  /**
   * Fetches all conditions and picks one by id. If it is not among them, the error is thrown
   * inside `map`, so it reaches the subscriber as a failed request with status 404 would.
   */
  private stored(id: Id): Observable<ConditionListRow> {
    return this.apiInscriptionsService.getCheckForms().pipe(map((all) => conditionRow(findOrGone(all, id))));
  }
}
