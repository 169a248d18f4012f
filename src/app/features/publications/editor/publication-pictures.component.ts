/*
 * Manages one ordered list in which a string is a stored image and a File is an upload in progress
 * or one that can be retried. Adding a file renders an upload component, whose events either swap
 * the file for its id or record a problem. Refused files leave the list while their message stays;
 * other failures keep the file in place for another attempt. The list belongs to the parent
 * through a two-way model.
 */
import { Component, computed, inject, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import { errorKey, errorStatus } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { PictureUploadComponent } from '@shared/images/picture-upload.component';
import type { SendPicture } from '@shared/images/picture-upload.component';
import { NoPictureError } from '@shared/images/read-picture';

/** Why the platform refuses an image, by status. Sending it again would not help. */
const refusals: Record<number, string> = {
  403: 'module.publications.image_forbidden',
  413: 'module.publications.image_too_large',
  415: 'module.publications.image_format',
  422: 'module.publications.image_without_post',
};

/** The images of the publication being edited. Each is uploaded as soon as it is selected. */
@Component({
  selector: 'app-publication-pictures',
  imports: [AlertsComponent, PictureUploadComponent, TranslatePipe],
  template: `
    <ul class="plain">
      @for (picture of pictures(); track picture) {
        <li>
          @if (isFile(picture)) {
            <app-picture-upload
              [file]="picture"
              [send]="send"
              (resumed)="forgetProblem(picture)"
              (stored)="keep(picture, $event.id)"
              (stopped)="explain(picture, $event)"
            />
          } @else {
            <img alt="" [src]="api.getUrlImageThumbnail(picture)" />
          }
          <button
            class="remove"
            type="button"
            [attr.aria-label]="'global.button.remove_image' | translate"
            (click)="remove(picture)"
          >
            <i class="fas fa-xmark" aria-hidden="true"></i>
          </button>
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
    <input #picker hidden multiple type="file" accept="image/jpeg" (change)="add(picker)" />
    @for (problem of problemsByReason(); track problem.reason) {
      <app-alerts type="danger" [mensaje]="problem.reason"> ({{ problem.names }})</app-alerts>
    }
  `,
  styleUrl: './publication-pictures.component.scss',
})
export class PublicationPicturesComponent {
  protected readonly api = inject(ApiPublicationImagesService);

  /** In the order in which they were selected. A file is still on its way to the platform. */
  readonly pictures = model.required<readonly (Id | File)[]>();
  /** Emits when the user adds or removes an image. */
  readonly changed = output();
  /**
   * Emits after each failed upload, whether the picture was refused or can be sent again. The
   * reason is not passed along.
   */
  readonly failed = output();

  /**
   * Entries hold the File object, so two files with the same name stay distinct.
   */
  private readonly problems = signal<readonly { file: File; reason: Message }[]>([]);
  /**
   * Groups the problems into one alert per reason, in order of first appearance. If a.jpg and
   * b.jpg are too large and c.jpg was lost, the result is two alerts, naming 'a.jpg, b.jpg' and
   * 'c.jpg'.
   */
  protected readonly problemsByReason = computed(() => {
    const reasons = new Set(this.problems().map(({ reason }) => reason));
    const filesWith = (reason: Message) => this.problems().filter((problem) => problem.reason === reason);
    return [...reasons].map((reason) => ({
      reason,
      names: filesWith(reason)
        .map(({ file }) => file.name)
        .join(', '),
    }));
  });

  protected readonly isFile = isFile;
  /**
   * An arrow function keeps its component when the template hands it to the upload component. What
   * follows the comma of the picture string is uploaded.
   */
  protected readonly send: SendPicture<{ id: Id }> = (picture, _file, progress) =>
    this.api.uploadImage(picture.split(',')[1], progress);

  protected add(picker: HTMLInputElement): void {
    // Copied into an array first, because resetting the input empties its file list.
    const files = [...(picker.files ?? [])];
    // Resets the input so that the same file can be selected again.
    picker.value = '';
    // An empty selection leaves pictures and messages untouched.
    if (!files.length) return;
    // What was refused is no longer among the pictures.
    this.problems.update((problems) => problems.filter(({ file }) => this.pictures().includes(file)));
    this.pictures.update((pictures) => [...pictures, ...files]);
    this.changed.emit();
  }

  /**
   * Compares by identity for files and by value for ids. Taking a file off the list also removes
   * its upload component from the page.
   */
  protected remove(picture: Id | File): void {
    this.pictures.update((pictures) => pictures.filter((other) => other !== picture));
    this.forgetProblem(picture);
    this.changed.emit();
  }

  /**
   * Replaces the file at its own position, so the order of selection survives uploads that finish
   * in a different order. A file that has been removed meanwhile matches nothing, and its id is
   * not added.
   */
  protected keep(file: File, image: Id): void {
    this.pictures.update((pictures) => pictures.map((picture) => (picture === file ? image : picture)));
    // The upload may have seemed to stand still.
    this.forgetProblem(file);
  }

  /**
   * Sorts a failure into two kinds. A NoPictureError or a status listed in refusals, such as 413,
   * takes the file off the list; a status such as 500 leaves it there, so that it can be sent
   * again.
   */
  protected explain(file: File, error: unknown): void {
    const isRefused = error instanceof NoPictureError || errorStatus(error) in refusals;
    const lost = 'module.publications.photo_lost';
    // A picture that is stored twice is shown once.
    const reason =
      error instanceof NoPictureError ? error.key : errorKey(error, { ...refusals, unanswered: lost, default: lost });
    if (isRefused) this.pictures.update((pictures) => pictures.filter((picture) => picture !== file));
    this.forgetProblem(file);
    // The previous entry was dropped just before, so a file that fails repeatedly has one message,
    // with the latest reason.
    this.problems.update((problems) => [...problems, { file, reason }]);
    this.failed.emit();
  }

  /**
   * Problems refer to files, so an id of a stored image matches none and changes nothing.
   */
  protected forgetProblem(picture: Id | File): void {
    this.problems.update((problems) => problems.filter(({ file }) => file !== picture));
  }
}

/**
 * Ids are strings, so whatever is not a string is a file. The type predicate lets the template
 * treat the other branch as an id.
 */
function isFile(picture: Id | File): picture is File {
  return typeof picture !== 'string';
}
