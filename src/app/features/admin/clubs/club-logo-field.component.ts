/*
 * Previews a club's transparent logo and offers to replace or remove it. Nothing is uploaded here:
 * the choice goes into the two-way model chosen, and the parent that binds it does the saving. The
 * image record of the club is loaded to build the address of the stored logo, which shows until
 * something else is chosen. If that load fails, a retry takes the place of the preview and the
 * buttons.
 */
import { Component, computed, inject, Injector, input, model } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { FileText, Id } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';

/** Shows a club's transparent logo, and lets it be replaced or removed. */
@Component({
  selector: 'app-club-logo-field',
  imports: [LoadFailedComponent, MatButton, TranslatePipe],
  template: `
    @if (images.error()) {
      <app-load-failed (retry)="images.reload()" />
    } @else {
      <div class="picture">
        @if (picture(); as address) {
          <img alt="" [src]="address" />
        }
      </div>
      <button matButton="outlined" type="button" (click)="choose()">
        {{ 'global.button.upload_image' | translate }}
      </button>
      @if (picture()) {
        <button matButton type="button" (click)="chosen.set('')">{{ 'global.button.remove' | translate }}</button>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2) var(--space-3);
    }

    .picture {
      display: grid;
      width: 88px;
      height: 88px;
      padding: var(--space-2);
      border: 1px solid var(--line);
      border-radius: var(--radius-m);
      background: var(--ground);
      place-items: center;
    }

    img {
      max-height: 70px;
      object-fit: contain;
    }
  `,
})
export class ClubLogoFieldComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly injector = inject(Injector);

  readonly clubId = input.required<Id>();
  /** The new image; "" removes the stored one, null keeps it. */
  readonly chosen = model<FileText | null>(null);

  /**
   * The request depends on clubId, so another club in the input loads its images anew.
   */
  protected readonly images = rxResource({
    params: () => this.clubId(),
    stream: ({ params }) => this.apiClubsService.getImagesFromClub(params),
  });

  /**
   * The ?? operator matters: null falls back to the stored logo, while "" counts as a choice and
   * empties the preview, which also hides the remove button. With || a removed logo would
   * reappear.
   */
  protected readonly picture = computed(() => this.chosen() ?? this.storedPicture());

  /** Browsers cache images by URL, so the image id is appended to make a replaced logo load. */
  private readonly storedPicture = computed(() => {
    // Checking hasValue() first avoids reading value() after a failed load, which would throw.
    // Without an image id the address is "" and no picture is drawn; with id 42 the address gets
    // "?v=42".
    const id = this.images.hasValue() && this.images.value()?.clubTransparent;
    return id ? this.imagesService.getUrlImagesFromClub(this.clubId(), `?v=${id}`).clubTransparent : '';
  });

  protected async choose(): Promise<void> {
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg', 'png'],
      title: 'module.shared.files_import.select_image_message',
    });
    // Closing the dialog without a file keeps the earlier choice. The file's text serves both as
    // the source of the preview and as the value to be saved.
    if (file) this.chosen.set(file.base64);
  }
}
