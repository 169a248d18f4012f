/*
 * Takes one file from the user, checks it and closes the dialog with its data URL, name and
 * extension. onFileSelect sorts a pick three ways: too large, a photo to be cropped, or a file
 * that hold reads and checks. What passes ends up in the held signal, and what is refused sets
 * problem. onConfirmFile then closes at once or, when the opener gave a send function, after the
 * upload has answered; a failed upload leaves the dialog open with the file still held.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { errorKey } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { Base64Text } from '@core/base64-text';
import { numberFormatter } from '@core/money';
import { ClubsService } from '@core/services/clubs.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { DialogFrameComponent } from '../dialog-frame.component';
import { ImageCutterComponent } from '@shared/images/image-cropper/image-cutter.component';
import { isDrawable } from '@shared/images/read-picture';
import { acceptList, isAllowed, kindOf } from './file-types';
import type { FilesImportDialogData, FilesImportResult } from '../open-dialogs';

const megabyte = 1024 * 1024;

type Problem = 'size' | 'type' | 'image' | 'reading';

const isPicture = (base64: string) => base64.startsWith('data:image/');

/** Reads a file from the device and returns it to the opener, which may have it sent first. */
@Component({
  selector: 'app-files-import-dialog',
  imports: [AlertsComponent, DialogFrameComponent, ImageCutterComponent, MatButton, TranslatePipe],
  templateUrl: './files-import-dialog.component.html',
  styleUrl: './files-import-dialog.component.scss',
})
export class FilesImportDialogComponent {
  private readonly globalVars = inject(GlobalVars);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogRef = inject<MatDialogRef<unknown, FilesImportResult>>(MatDialogRef);
  protected readonly data = inject<FilesImportDialogData>(MAT_DIALOG_DATA);

  protected readonly accept = this.data.userPhotoInscription ? 'image/*' : acceptList(this.data.fileTypes);
  private readonly oneDecimal = numberFormatter(inject(ClubsService).getLocale(), {
    minimumFractionDigits: 1,
    maximumFractionDigits: 1,
  });
  /**
   * maxSize counts bytes, so 1572864 gives 1.5, written with the decimal mark of the club's
   * locale. A limit of zero or none gives '0'.
   */
  protected readonly size = this.data.maxSize ? this.oneDecimal.format(this.data.maxSize / megabyte) : '0';
  protected readonly types = this.data.fileTypes.map(kindOf).join(', ');
  protected readonly actualSize = signal(0);
  protected readonly isPicture = isPicture;

  protected readonly held = signal(this.data.file ?? null);
  protected readonly problem = signal<Problem | null>(null);
  /** The photo being cropped. */
  protected readonly photo = signal<File | null>(null);
  /** How much of the file has been sent, from 0 to 1, while that lasts. */
  protected readonly sentPart = signal<number | null>(null);
  protected readonly failure = signal<Message>('');

  protected async onFileSelect(picker: HTMLInputElement): Promise<void> {
    const file = picker.files?.[0];
    // Clearing the input lets the user choose the same file again.
    picker.value = '';
    if (!file) return;
    // Dropped before the checks, so that a refused file does not leave the previous one ready to
    // be accepted. A change event without a file returns earlier and keeps it.
    this.held.set(null);
    this.problem.set(null);
    this.failure.set('');
    // A limit of 0 counts as none, and a file of exactly maxSize bytes is refused.
    if (file.size >= (this.data.maxSize || Infinity)) {
      this.actualSize.set(Math.round(file.size / megabyte));
      this.problem.set('size');
    } else if (this.data.userPhotoInscription) {
      // The allowed types are not compared on this path, and held stays null until finishPhoto
      // supplies the cut image.
      this.photo.set(file);
    } else {
      await this.hold(file);
    }
  }

  protected finishPhoto(name: string, base64: string): void {
    this.photo.set(null);
    this.held.set({ base64, name });
  }

  protected refusePhoto(): void {
    this.photo.set(null);
    this.problem.set('type');
  }

  protected onConfirmFile({ base64, name }: { base64: string; name: string }): void {
    const file = { base64, name, extension: Base64Text.getExtension(base64) };
    if (!this.data.send) return this.dialogRef.close(file);
    this.failure.set('');
    // A number here marks an upload in progress, so it is set before send can report a part.
    // finalize puts null back after success, failure or cancelling.
    this.sentPart.set(0);
    this.data
      .send(file, (part) => this.sentPart.set(part))
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.sentPart.set(null)),
      )
      .subscribe({
        // The first value closes the dialog, whose destruction also ends the subscription.
        next: () => this.dialogRef.close(file),
        error: (error: unknown) => this.failure.set(errorKey(error, this.data.errorKeys)),
      });
  }

  /**
   * The type is taken from the data URL, not from the file's name, and is checked first, so a
   * picture of a refused type is never passed to isDrawable. held is set after both checks, and a
   * failure in reading or checking ends as the problem 'reading'.
   */
  private async hold(file: File): Promise<void> {
    try {
      const base64 = await this.globalVars.fromHMTLFiletoB64(file);
      if (!isAllowed(Base64Text.getExtension(base64), this.data.fileTypes)) this.problem.set('type');
      else if (isPicture(base64) && !(await isDrawable(base64))) this.problem.set('image');
      else this.held.set({ base64, name: file.name });
    } catch {
      this.problem.set('reading');
    }
  }
}
