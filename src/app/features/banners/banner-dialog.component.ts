/*
 * Serves three tasks with one form, chosen by the data it is opened with: adding a banner, editing
 * its details with or without a new picture, or setting the picture alone. The record editor loads
 * an existing banner into the form, while a chosen picture is kept beside the form in a signal.
 * Submitting saves the details first and uploads the picture afterwards, because an upload needs
 * the id of a stored banner.
 */
import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { firstValueFrom } from 'rxjs';
import { ApiBannersService } from '@communications/api-banners.service';
import { withScheme } from '@core/addresses';
import { outcomeAt } from '@core/requests/api-error';
import type { BannerRecord, Id } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { recordEditor } from '@shared/forms/record-editor';
import { submission } from '@shared/forms/submission';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { readPicture } from '@shared/images/read-picture';

export interface BannerDialogData {
  /** The banner to edit. Without it the dialog adds one, with `nextPosition` as its order. */
  id?: Id;
  position: BannerRecord['position'];
  nextPosition?: number;
  editImage: boolean;
  editInfo: boolean;
}

/** Adds a banner, or edits its details, its picture or both. Closes with the banner that it has added. */
@Component({
  selector: 'app-banner-dialog',
  imports: [DialogFrameComponent, FormFields, LazyLoadImageDirective, MatButton, MatSlideToggle],
  templateUrl: './banner-dialog.component.html',
  styles: `
    .picture {
      display: grid;
      justify-items: center;
      gap: var(--space-3);
      margin-bottom: var(--space-4);
    }

    img {
      max-height: 180px;
      border-radius: var(--radius-s);
    }
  `,
})
export class BannerDialogComponent {
  private readonly apiBannersService = inject(ApiBannersService);
  private readonly dialogRef = inject<MatDialogRef<unknown, BannerRecord>>(MatDialogRef);
  protected readonly data = inject<BannerDialogData>(MAT_DIALOG_DATA);

  protected readonly bannerForm = new FormGroup({
    name: requiredText(),
    url: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, FormValidators.link],
    }),
    visible: new FormControl(false, { nonNullable: true }),
  });
  protected readonly banner = recordEditor('banner', {
    // Without an id there is no record to load, and save later receives no present record either.
    load: () => (this.data.id ? this.apiBannersService.getClubBanner(this.data.id) : null),
    form: this.bannerForm,
    // Only these three fields enter the form. Position and order stay with the loaded record, from
    // which onSubmit takes them again.
    values: ({ name, url, visible }) => ({ name, url, visible }),
  });

  protected readonly storedImage =
    this.data.id && this.data.editInfo ? inject(ImagesService).getBannerUrlImageThumbnail(this.data.id) : '';
  /** The size that fills the banner's place without bands at its sides. */
  protected readonly size = this.data.position === 'top' ? '1600 × 400' : '800 × 1000';
  /** The newly chosen picture, as a data URL. */
  protected readonly image = signal('');
  /**
   * The picture lives outside the form, so a newly chosen one has to count as a change by itself.
   * When only the picture is edited there is no form to validate, hence null.
   */
  protected readonly sending = submission(this.data.editInfo ? this.bannerForm : null, {
    isChanged: () => !!this.image() || this.banner.isChanged(),
  });

  protected async changeBannerImageListener(input: HTMLInputElement): Promise<void> {
    const file = input.files?.[0];
    // Cleared so that choosing the same file again still fires a change event. The file has to be
    // taken out before this.
    input.value = '';
    if (!file) return;
    // Another file type and a failed read both give an empty string and so lead to the same
    // message. A picture chosen earlier is kept in that case.
    const image = file.type === 'image/jpeg' ? await readPicture(file).catch(() => '') : '';
    this.sending.error.set(image ? '' : 'global.validator.image');
    if (image) this.image.set(image);
  }

  protected async onSubmit(): Promise<void> {
    const { id, position, nextPosition: order, editInfo } = this.data;
    const errorKeys = id ? undefined : { unanswered: outcomeAt(`/admin/banners/${position}`) };
    await this.sending.run(async () => {
      const [api, image] = [this.apiBannersService, this.image()];
      // Setting the picture alone makes no sense without one, so the dialog shows the error and
      // stays open.
      if (!editInfo && !image) return this.sending.error.set('module.banner.choose_image');
      if (!id || editInfo) {
        const saved = await this.banner.save((values, present) => {
          const fields = { ...values, url: withScheme(values.url) };
          if (!present) return api.addClubBanner({ ...fields, position, order });
          // An edit sends back the stored place together with the form's values, with 0 for a
          // missing order, so changing the details does not move the banner.
          const place = { position: present.position, order: present.order ?? 0 };
          return api.editClubBanner(present.id, { ...fields, ...place });
        });
        // Adding ends here and hands the new banner to the opener. BannerDesk.addBanner then opens
        // this dialog again with its id for the picture.
        if (!id) return this.dialogRef.close(saved);
      }
      // The data URL has the form "data:image/jpeg;base64,...", and the part after the comma is
      // the bare Base64 text that is uploaded. If the upload fails, details saved above remain
      // saved.
      if (image) await firstValueFrom(api.uploadClubBannerImage(id, image.split(',')[1]));
      this.dialogRef.close();
    }, errorKeys);
  }
}
