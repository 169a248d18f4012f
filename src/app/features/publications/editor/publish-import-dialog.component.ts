/*
 * Sends the import request on creation if the user may publish, then either closes on the answer
 * or offers a retry. The `hasFailed` signal switches the template between progress and failure,
 * and the retry runs the same method as the constructor.
 */
import { Component, inject, signal } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { mayPublish } from '@core/rights';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';

/** Asks the platform to import the posts of the club's content site, and closes when it has finished. */
@Component({
  selector: 'app-publish-import-dialog',
  imports: [DialogFrameComponent, LoadFailedComponent, SpinnerComponent, TranslatePipe],
  template: `
    <app-dialog-frame [heading]="'module.publications.import_publications' | translate">
      @if (hasFailed()) {
        <app-load-failed (retry)="importPublications()" />
      } @else if (canPublish) {
        <p role="status">{{ 'module.publications.importing_publications' | translate }}</p>
        <app-spinner size="small" />
      }
    </app-dialog-frame>
  `,
  styles: `
    p {
      margin-bottom: var(--space-3);
    }
  `,
})
export class PublishImportDialogComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly clubsService = inject(ClubsService);
  private readonly dialogRef = inject(MatDialogRef);
  /**
   * Worked out once. Without the right, no request is sent and the frame shows only its heading.
   */
  protected readonly canPublish = mayPublish(inject(AuthService));
  protected readonly hasFailed = signal(false);

  constructor() {
    if (this.canPublish) this.importPublications();
  }

  protected importPublications(): void {
    // Cleared before the request, so that a retry shows the progress text and spinner again.
    this.hasFailed.set(false);
    // All outlets are sent as false, so the request asks for no notifications or social posts.
    const nothingElse = {
      emailNotification: false,
      pushNotification: false,
      postOnFacebook: false,
      postOnTwitter: false,
    };
    this.apiPublicationsService.importPublications(nothingElse, this.clubsService.getClubId()).subscribe({
      next: () => this.dialogRef.close(),
      // The dialog stays open on failure, since closing it would take the retry away.
      error: () => this.hasFailed.set(true),
    });
  }
}
