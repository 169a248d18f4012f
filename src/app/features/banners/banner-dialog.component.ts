import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiBannersService } from '@communications/api-banners.service';
import { withScheme } from '@core/addresses';
import { outcomeAt } from '@core/api-error';
import type { BannerRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { submission } from '@shared/forms/submission';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { readPicture } from '@shared/images/read-picture';
import { notBlank } from '@shared/forms/not-blank';

export interface BannerDialogData {
  /** The banner to edit. Without it the dialog adds one at `position`, with `nextPosition` as its order. */
  banner?: BannerRecord;
  position?: BannerRecord['position'];
  nextPosition?: number;
  editImage: boolean;
  editInfo: boolean;
}

/** Adds a banner, or edits its details, its picture or both. Closes with the banner if anything was saved. */
@Component({
  selector: 'app-banner-dialog',
  imports: [DialogFrameComponent, FormFields, LazyLoadImageDirective, MatButton, MatSlideToggle, TranslatePipe],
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
  private readonly banner = this.data.banner;

  protected readonly bannerForm = new FormGroup({
    name: new FormControl(this.banner?.name ?? '', {
      nonNullable: true,
      validators: [Validators.required, notBlank],
    }),
    url: new FormControl(this.banner?.url ?? '', {
      nonNullable: true,
      validators: [Validators.required, FormValidators.link],
    }),
    visible: new FormControl(!!this.banner?.visible, { nonNullable: true }),
  });
  protected readonly sending = submission(this.data.editInfo ? this.bannerForm : undefined);

  protected readonly storedImage =
    this.banner && this.data.editInfo ? inject(ImagesService).getBannerUrlImageThumbnail(this.banner.id) : '';
  /** The newly chosen picture, as a data URL. */
  protected readonly image = signal('');
  /** The details may be saved although the upload then fails; the list must hear of them on "cancel" too. */
  protected readonly saved = signal<BannerRecord | undefined>(undefined);

  protected async changeBannerImageListener(input: HTMLInputElement): Promise<void> {
    const file = input.files?.[0];
    input.value = '';
    if (!file) return;
    const image = file.type === 'image/jpeg' ? await readPicture(file).catch(() => '') : '';
    this.sending.error.set(image ? '' : 'global.validator.image');
    if (!image) return;
    this.image.set(image);
    this.bannerForm.markAsDirty();
  }

  protected async onSubmit(): Promise<void> {
    const errorKeys = this.banner ? undefined : { unanswered: outcomeAt(`/admin/banners/${this.data.position}`) };
    await this.sending.run(async () => {
      if (!this.data.editInfo && !this.image()) return this.sending.error.set('module.banner.choose_image');
      if (this.data.editInfo) this.saved.set(await firstValueFrom(this.saveDetails()));
      if (this.banner && this.image()) await firstValueFrom(this.uploadBannerImage(this.banner));
      this.dialogRef.close(this.saved() ?? this.banner);
    }, errorKeys);
  }

  private saveDetails() {
    const { name, url, visible } = this.bannerForm.getRawValue();
    const details = { name, url: withScheme(url) };
    if (!this.banner) {
      const { position, nextPosition: order } = this.data;
      return this.apiBannersService.addClubBanner({ ...details, position, visible, order });
    }
    const { id, position, order } = this.banner;
    return this.apiBannersService.editClubBanner(id, { ...details, position, order, visible });
  }

  private uploadBannerImage({ id }: BannerRecord) {
    return this.apiBannersService.uploadClubBannerImage(id, this.image().split(',')[1]);
  }
}
