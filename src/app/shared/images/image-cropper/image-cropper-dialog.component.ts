/*
 * Lets the user crop a new picture and closes with its address, plus the image data if one was
 * cut. The editor's square goes to `keep`, which shows it as the current picture, and
 * `closeAndSave` later uploads it. While a file is still being cropped, the dialog cannot be
 * accepted.
 */
import { Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { submission } from '@shared/forms/submission';
import { ImageTargets } from './image-targets.service';
import { PictureEditorComponent } from './picture-editor.component';
import type { ImageCropperDialogData, ImageCropperDialogResult } from '@shared/dialogs/open-dialogs';

/** A dialog for replacing an image. */
@Component({
  selector: 'app-image-cropper-dialog',
  imports: [DialogFrameComponent, PictureEditorComponent, TranslatePipe],
  template: `
    <app-dialog-frame
      [heading]="'global.common.image_cropper' | translate"
      verb="global.button.save"
      [submission]="sending"
      [disabled]="!!file()"
      (accepted)="closeAndSave()"
    >
      <app-picture-editor
        [type]="data.type"
        [src]="imageUrl()"
        [disabled]="sending.busy()"
        [(file)]="file"
        (squareCut)="keep($event)"
      />
    </app-dialog-frame>
  `,
})
export class ImageCropperDialogComponent {
  private readonly imageTargets = inject(ImageTargets);
  private readonly dialogRef = inject<MatDialogRef<unknown, ImageCropperDialogResult>>(MatDialogRef);
  protected readonly data = inject<ImageCropperDialogData>(MAT_DIALOG_DATA);

  protected readonly imageUrl = signal(this.imageTargets.addressOf(this.data));
  /** The image being cropped. */
  protected readonly file = signal<File | null>(null);
  /**
   * The cut square as a data URL. It stays empty until something is cut, which `closeAndSave`
   * takes as nothing to send.
   */
  protected readonly croppedImage = signal('');
  protected readonly sending = submission();

  protected keep(square: string): void {
    this.croppedImage.set(square);
    this.imageUrl.set(square);
    // Enables the save button again, which is disabled as long as a file is set.
    this.file.set(null);
  }

  protected async closeAndSave(): Promise<void> {
    const image = this.croppedImage();
    // An opener that leaves `saveOnDialog` out gets the upload. Only an explicit false hands the
    // picture over unsent.
    const mustUpload = image && this.data.saveOnDialog !== false;
    // After a failed upload the dialog stays open and keeps the square, so saving again sends the
    // same image.
    if (mustUpload && !(await this.sending.run(() => this.imageTargets.upload(this.data, image)))) return;
    // `b64Data` is the part after the comma: "data:image/jpeg;base64,c3F1YXJl" gives "c3F1YXJl".
    // Without a cut the key is absent.
    this.dialogRef.close({
      url: this.imageUrl(),
      ...(image && { b64Data: image.slice(image.indexOf(',') + 1) }),
    });
  }
}
