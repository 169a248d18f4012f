/*
 * Previews a file, uploads it and reports the outcome through its outputs. Initialization creates
 * the preview and starts send(), which the retry button calls again after a failure. Each attempt
 * resets the progress, emits begun, and ends with the stored id or the error.
 */
import { Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import type { OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, switchMap } from 'rxjs';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import type { Id } from '@core/records';
import { readPicture } from '@shared/images/read-picture';

/** Sends a picture as soon as it is shown, and offers to send it again if that fails. Removing it stops the upload. */
@Component({
  selector: 'app-picture-upload',
  imports: [TranslatePipe],
  template: `
    <img alt="" [src]="preview" />
    @if (hasFailed()) {
      <button
        type="button"
        [attr.aria-label]="('global.state.retry' | translate) + ': ' + file().name"
        (click)="send()"
      >
        <i class="fas fa-rotate-right" aria-hidden="true"></i>
      </button>
    } @else {
      <progress [value]="sentPart()" [attr.aria-label]="file().name"></progress>
    }
  `,
  styleUrl: './picture-upload.component.scss',
})
export class PictureUploadComponent implements OnInit {
  private readonly api = inject(ApiPublicationImagesService);
  private readonly destroyRef = inject(DestroyRef);

  readonly file = input.required<File>();
  readonly begun = output();
  readonly stored = output<Id>();
  readonly failed = output<unknown>();

  protected preview = '';
  protected readonly sentPart = signal(0);
  protected readonly hasFailed = signal(false);

  /**
   * A required input cannot be read in the constructor, so the work starts here.
   */
  ngOnInit(): void {
    this.preview = URL.createObjectURL(this.file());
    // An object URL keeps the file's data alive until it is revoked.
    this.destroyRef.onDestroy(() => URL.revokeObjectURL(this.preview));
    this.send();
  }

  protected send(): void {
    this.hasFailed.set(false);
    this.sentPart.set(0);
    this.begun.emit();
    // defer() starts reading on subscription and turns a failed read into an error of the stream,
    // so reading and uploading share one error handler. The upload takes the part after the comma:
    // 'head,data' sends 'data'.
    defer(() => readPicture(this.file()))
      .pipe(
        switchMap((address) => this.api.uploadImage(address.split(',')[1], (part) => this.sentPart.set(part))),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: ({ id }) => this.stored.emit(id),
        error: (error: unknown) => {
          // The stream has ended by now; the retry button replaces the progress bar and subscribes
          // anew.
          this.hasFailed.set(true);
          this.failed.emit(error);
        },
      });
  }
}
