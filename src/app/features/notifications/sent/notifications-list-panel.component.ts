/*
 * Prepares what the unfolded part of a sent notification shows: its teams grouped by season, a
 * picture, and a way to open the list of notified people. All of it derives from the rowData
 * input, so a new row refreshes the teams and the picture. The team names come from SentTeams and
 * arrive later than the rest, which is why they are a resource of their own.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import { ImagesService } from '@core/services/images.service';
import { openNotifiedUsers } from '@features/users/shared/open-dialogs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { LabelPipe } from '@shared/text/label.pipe';
import { SafePipe } from '@shared/text/safe.pipe';
import type { SentNotificationRow } from './sent-row';
import { SentTeams } from './sent-teams.service';

/** Shows whom a notification went to and what it said. */
@Component({
  selector: 'app-notifications-list-panel',
  imports: [
    AppLinkDirective,
    ForCountPipe,
    LabelPipe,
    LazyLoadImageDirective,
    LoadStateComponent,
    MatButton,
    SafePipe,
    TranslatePipe,
  ],
  templateUrl: './notifications-list-panel.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(220px, 1fr));
      gap: var(--space-4);
      padding-block: var(--space-3);
      white-space: normal;
    }

    section {
      display: grid;
      align-content: start;
      justify-items: start;
      gap: var(--space-2);
    }

    h3 {
      font-size: var(--text-m);
    }

    .text {
      white-space: pre-line;
    }

    img {
      width: 160px;
      border-radius: var(--radius-s);
    }
  `,
})
export class NotificationsListPanelComponent {
  private readonly apiPublicationImagesService = inject(ApiPublicationImagesService);
  private readonly imagesService = inject(ImagesService);
  private readonly injector = inject(Injector);
  /**
   * Not provided here: it comes from the list component around the panel, so all panels of one
   * list share a single load of the club's teams. Using the panel elsewhere requires a provider
   * there.
   */
  private readonly sentTeams = inject(SentTeams);

  readonly rowData = input.required<SentNotificationRow>();

  /**
   * Undefined params keep the resource idle, so a notification without teams asks for nothing. An
   * empty array would start the stream, hence the check of the length.
   */
  protected readonly teams = rxResource({
    params: () => (this.rowData().data.teams?.length ? this.rowData().data.teams : undefined),
    stream: ({ params: ids }) => this.sentTeams.bySeason(ids),
  });
  /**
   * Only the first image counts: with the ids 7 and 8 the thumbnail is that of 7. Without images
   * the picture of seoImage() takes its place.
   */
  protected readonly picture = computed(() => {
    const image = this.rowData().data.images?.[0];
    return image ? this.apiPublicationImagesService.getUrlImageThumbnail(image) : this.imagesService.seoImage();
  });

  /**
   * Phones on which nobody is signed in have no user to list, so the lists passed on can be
   * shorter than the row's number of receivers.
   */
  protected listReceivers(): void {
    const { users, mailUsers, pushUsers, read } = this.rowData();
    void openNotifiedUsers(this.injector, { users, mailUsers, pushUsers, read });
  }
}
