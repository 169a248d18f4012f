import { Component, computed, DestroyRef, inject, model, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize, from, switchMap } from 'rxjs';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import type { Id } from '@core/records';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { NoPictureError, readPicture } from '@shared/images/read-picture';

const refusals: Record<number, string | undefined> = {
  403: 'module.publications.image_forbidden',
  413: 'module.publications.image_too_large',
  415: 'module.publications.image_format',
  422: 'module.publications.image_without_post',
};

/** The images of the publication being edited. Each is uploaded as soon as it is selected. */
@Component({
  selector: 'app-publication-pictures',
  imports: [SpinnerComponent, TranslatePipe],
  template: `
    <ul>
      @for (image of images(); track image) {
        <li>
          <img alt="" [src]="api.getUrlImageThumbnail(image)" />
          <button
            class="remove"
            type="button"
            [attr.aria-label]="'global.button.remove_image' | translate"
            (click)="deleteImage(image)"
          >
            <i class="fas fa-xmark" aria-hidden="true"></i>
          </button>
        </li>
      }
      @if (isUploading()) {
        <li class="loading">
          <app-spinner size="inline" />
        </li>
      }
      <li>
        <button
          class="add"
          type="button"
          [attr.aria-label]="'global.button.add_image' | translate"
          (click)="picker.click()"
        >
          <i class="fas fa-plus" aria-hidden="true"></i>
        </button>
      </li>
    </ul>
    <input #picker hidden multiple type="file" accept="image/jpeg" (change)="changeImageListener(picker)" />
  `,
  styleUrl: './publication-pictures.component.scss',
})
export class PublicationPicturesComponent {
  protected readonly api = inject(ApiPublicationImagesService);
  private readonly destroyRef = inject(DestroyRef);

  readonly images = model.required<Id[]>();
  /** Emits why an image was rejected, or "" when new files are selected. */
  readonly refused = output<string>();

  private readonly uploads = signal(0);
  readonly isUploading = computed(() => this.uploads() > 0);

  protected changeImageListener(picker: HTMLInputElement): void {
    const files = [...(picker.files ?? [])];
    // Resets the input so that the same file can be selected again.
    picker.value = '';
    this.refused.emit('');
    for (const file of files) this.upload(file);
  }

  protected deleteImage(image: Id): void {
    this.images.update((images) => images.filter((id) => id !== image));
  }

  /** Closing the editor cancels the upload. */
  private upload(file: File): void {
    this.uploads.update((count) => count + 1);
    from(readPicture(file))
      .pipe(
        switchMap((address) => this.api.uploadImage(address.split(',')[1])),
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.uploads.update((count) => count - 1)),
      )
      .subscribe({
        next: ({ id }) => this.images.update((images) => [...images, id]),
        error: (error) => {
          const reason = error instanceof NoPictureError ? error.key : refusals[error.status];
          this.refused.emit(reason ?? 'global.state.action_failed');
        },
      });
  }
}
