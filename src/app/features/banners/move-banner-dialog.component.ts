/*
 * Lets the user pick a position and closes with it, leaving the actual move to the opener.
 * BannerDesk.moveBanners waits for the result and takes a dismissed dialog, which gives no
 * position, as a cancellation.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import type { BannerRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { FormFields } from '@shared/forms/form-fields';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { bannerPositions } from './banner-positions';

/** Asks for another position for banners. */
@Component({
  selector: 'app-move-banner-dialog',
  imports: [DialogFrameComponent, FormFields, SelectFieldComponent],
  template: `
    <app-dialog-frame
      icon="far fa-image"
      verb="global.button.save_changes"
      [heading]="'module.banner.move_banners' | translate"
      [submission]="sending"
    >
      <form class="form-stack" [formGroup]="form" (ngSubmit)="onSubmit()">
        <app-select-field
          label="global.placeholder.position"
          [control]="form.controls.position"
          [options]="positions"
        />
        <p>{{ 'global.state.selected_count' | translate: { count } }}</p>
      </form>
    </app-dialog-frame>
  `,
})
export class MoveBannerDialogComponent {
  /**
   * Serves only the text about how many banners are selected; the dialog does not learn which ones
   * they are.
   */
  protected readonly count = inject<{ count: number }>(MAT_DIALOG_DATA).count;
  private readonly dialogRef = inject<MatDialogRef<unknown, BannerRecord['position']>>(MatDialogRef);

  /**
   * The select field takes options with an id, so value is renamed.
   */
  protected readonly positions = bannerPositions.map(({ value, name }) => ({ id: value, name }));
  /**
   * Starts as null so that no position is preselected, and the required validator demands a
   * choice.
   */
  protected readonly form = new FormGroup({
    position: new FormControl<BannerRecord['position'] | null>(null, Validators.required),
  });
  protected readonly sending = submission(this.form);

  protected async onSubmit(): Promise<void> {
    // The non-null assertion relies on the submission running this callback only for a valid form.
    await this.sending.run(() => this.dialogRef.close(this.form.value.position!));
  }
}
