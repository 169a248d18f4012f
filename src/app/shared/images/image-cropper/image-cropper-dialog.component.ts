import { Component, inject, signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openDialog } from '@shared/dialogs/open-dialog';
import { ImageTargets } from './image-targets.service';
import type { ImageTarget } from './image-targets.service';
import { PictureEditorComponent } from './picture-editor.component';

export interface ImageCropperDialogData extends ImageTarget {
  /** False: the opener stores the picture itself. */
  saveOnDialog?: boolean;
}

export interface ImageCropperDialogResult {
  /** The new picture as a data address, or the address of the present one. */
  url: string;
  /** The new picture as Base64, when there is one. */
  b64Data?: string;
}

/** Replaces a picture. */
@Component({
  selector: 'app-image-cropper-dialog',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    DialogFrameComponent,
    MatButton,
    PictureEditorComponent,
    TranslatePipe,
  ],
  template: `
    <app-dialog-frame [heading]="'global.common.image_cropper' | translate" [locked]="uploadLogoLoading()">
      <app-picture-editor
        [type]="data.type"
        [src]="imageUrl()"
        [disabled]="uploadLogoLoading()"
        [(file)]="file"
        (squareCut)="croppedImage.set($event); imageUrl.set($event)"
      />
      <app-alerts type="danger" [mensaje]="hasFailed() ? 'global.state.action_failed' : ''" />
      <button
        matButton="filled"
        type="button"
        dialogActions
        [disabled]="!!file() || uploadLogoLoading()"
        (click)="closeAndSave()"
      >
        <app-busy-label [busy]="uploadLogoLoading()">{{ 'global.button.save' | translate }}</app-busy-label>
      </button>
    </app-dialog-frame>
  `,
  styles: `
    app-alerts {
      margin-top: var(--space-3);
    }
  `,
})
export class ImageCropperDialogComponent {
  private readonly imageTargets = inject(ImageTargets);
  private readonly dialogRef = inject<MatDialogRef<unknown, ImageCropperDialogResult>>(MatDialogRef);
  protected readonly data = inject<ImageCropperDialogData>(MAT_DIALOG_DATA);

  protected readonly imageUrl = signal(this.imageTargets.addressOf(this.data));
  /** The picture that is being cut. */
  protected readonly file = signal<File | null>(null);
  protected readonly croppedImage = signal('');
  protected readonly uploadLogoLoading = signal(false);
  protected readonly hasFailed = signal(false);

  static open(injector: Injector, data: ImageCropperDialogData): Promise<ImageCropperDialogResult | undefined> {
    const dialog = openDialog<ImageCropperDialogData, ImageCropperDialogResult>(
      injector,
      ImageCropperDialogComponent,
      data,
    );
    return firstValueFrom(dialog.afterClosed());
  }

  protected async closeAndSave(): Promise<void> {
    const image = this.croppedImage();
    if (image && this.data.saveOnDialog !== false && !(await this.upload(image))) return;
    this.dialogRef.close({
      url: this.imageUrl(),
      ...(image && { b64Data: image.slice(image.indexOf(',') + 1) }),
    });
  }

  private async upload(image: string): Promise<boolean> {
    this.hasFailed.set(false);
    this.uploadLogoLoading.set(true);
    try {
      await this.imageTargets.upload(this.data, image);
      return true;
    } catch {
      this.hasFailed.set(true);
      return false;
    } finally {
      this.uploadLogoLoading.set(false);
    }
  }
}
