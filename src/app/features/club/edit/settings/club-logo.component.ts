/*
 * Shows the club's logo and replaces it without a save button. A chosen file is displayed at once
 * from its data URL and uploaded in the background of the page. The template prefers `chosen` over
 * `stored`, so clearing `chosen` is enough to bring the stored logo back.
 */
import { Component, computed, inject, Injector, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openFilesImportDialog } from '@shared/dialogs/open-dialogs';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** The club's transparent logo. A new one is stored as soon as it is chosen. */
@Component({
  selector: 'app-club-logo',
  imports: [LazyLoadImageDirective, MatButton, TranslatePipe],
  template: `
    <section>
      <h2>{{ 'global.common.image' | translate }}</h2>
      <img appLazyLoadImage type="default" [alt]="'module.club.club_image' | translate" [src]="chosen() ?? stored()" />
      <button matButton="outlined" type="button" disabledInteractive [disabled]="uploading()" (click)="upload()">
        <i class="fas fa-camera" aria-hidden="true"></i>
        {{ 'global.button.upload_image' | translate }}
      </button>
    </section>
  `,
  styleUrl: '../../settings-page.scss',
  styles: `
    img {
      width: 200px;
      height: 200px;
      padding: var(--space-3);
      border-radius: var(--radius-m);
      background: var(--ground);
      object-fit: contain;
    }
  `,
})
export class ClubLogoComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly injector = inject(Injector);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly imagesService = inject(ImagesService);

  protected readonly uploading = signal(false);
  /**
   * The source of `chosen` as well: when this address changes, `chosen` falls back to null and the
   * stored logo takes over.
   */
  protected readonly stored = computed(() => this.imagesService.getLatestImagesFromClub().clubTransparent);
  /** The data URL of a new logo, until the stored one has its new address. */
  protected readonly chosen = linkedSignal<string, string | null>({ source: this.stored, computation: () => null });

  protected async upload(): Promise<void> {
    // Keeps a second upload from starting while one is running, in addition to the disabled
    // button.
    if (this.uploading()) return;
    const file = await openFilesImportDialog(this.injector, {
      fileTypes: ['jpg', 'jpeg', 'png'],
      title: 'module.shared.files_import.select_image_message',
    });
    // The flag is set only after this point, so leaving the dialog without a file needs no
    // cleanup.
    if (!file) return;
    this.uploading.set(true);
    // Shown before the request is made, so the user sees the new logo while it is being sent.
    this.chosen.set(file.base64);
    const saving = this.apiClubsService.setWebDessign({ clubTransparent: file.base64 }, this.clubId);
    // On failure the stored logo returns. On success the data URL stays until `stored` gives a new
    // address, which avoids a flash of the old logo.
    if (!(await attemptWithDialog(this.injector, saving))) this.chosen.set(null);
    // Reached after success and failure alike, so the button can be used again in both cases.
    this.uploading.set(false);
  }
}
