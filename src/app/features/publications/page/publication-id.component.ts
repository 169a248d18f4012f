/*
 * Shows the publication held by the publications service and keeps it current. The meta tags are
 * set on creation, and a reported change to publications triggers a new read. Its answer either
 * replaces the held publication and its meta tags, or shows that this version is gone, which leads
 * to the home page. Because the template reads from the service, storing the answer there is
 * enough to update the view.
 */
import { Component, DOCUMENT, inject, Injector } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { errorStatus } from '@core/requests/api-error';
import { followRecords } from '@core/requests/record-changes';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { PublicationsService } from '@core/services/publications.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { usePage } from '@layout/use-page';
import { isLeft } from '@shared/forms/go-on';
import { summaryOf } from '@shared/text/summary-of';
import { UnsavedChanges } from '@shared/forms/unsaved-changes';
import { PublicationComponent } from '../card/publication.component';
import type { PublicationRecord } from '../publication';

/** Shows one publication in full. The route's guard has loaded it and checked access. */
@Component({
  selector: 'app-publication-id',
  imports: [PublicationComponent],
  template: `
    @if (publicationsService.getPublication(); as publication) {
      <app-publication destination="single-page" [publication]="publication" [isFirst]="true" />
    }
  `,
})
export class PublicationIdComponent {
  private readonly apiPublicationImagesService = inject(ApiPublicationImagesService);
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly imagesService = inject(ImagesService);
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly globalVars = inject(GlobalVars);
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly document = inject(DOCUMENT);
  private readonly url = inject(Router).url;
  protected readonly publicationsService = inject(PublicationsService);

  constructor() {
    // Passed as a function, so that the title comes from the publication held at the time of the
    // call.
    usePage(() => ({ title: this.publicationsService.getPublication()?.card.title }));
    const publication = this.publicationsService.getPublication();
    if (publication) this.setMeta(publication);
    followRecords(['publication'], () => void this.readAgain());
  }

  /** Without an answer, the page stays as it is. Whoever deletes the version that is shown leaves its page. */
  private async readAgain(): Promise<void> {
    // Remembered before the request, because the service may hold another publication by the time
    // the answer arrives.
    const shown = this.publicationsService.getPublication();
    if (!shown) return;
    const reading = this.apiPublicationsService.getSinglePublication(shown.publicationMasterId, true);
    // A 404 becomes null and counts as deleted. Any other error yields the publication already
    // shown, so a lost connection does not drive the reader away.
    const found = await firstValueFrom(reading).catch((error: unknown) => (errorStatus(error) === 404 ? null : shown));
    // The answer is dropped if the reader has left in the meantime or another publication has
    // taken the place of this one.
    if (isLeft(this.injector) || this.publicationsService.getPublication()?.id !== shown.id) return;
    // The request goes by the master id, so the answer can be a different version: if 7 is shown
    // and 9 comes back, version 7 counts as gone. So does a record without a card.
    if (found?.id !== shown.id || !found.card) {
      // Who has typed something in its editor reads there that somebody else has deleted it.
      if (!this.unsavedChanges.pending().length) await this.globalVars.navigate('/');
      return;
    }
    this.publicationsService.setPublication(found);
    this.setMeta(found);
  }

  /** Describes the page for search engines and link previews. */
  private setMeta({ card: { title, text, images }, languageId }: PublicationRecord): void {
    // The code of the publication's own language, or undefined if the club does not have that
    // language.
    const own = this.clubsService
      .getClubLanguages()
      .find(({ id }) => id === languageId)
      ?.language.code.toLowerCase();
    // Without images, the general image stands in. The first segment of the URL is swapped for the
    // publication's own language: "/es/post/5" becomes "/en/post/5" for an English one. The
    // pattern stops at a slash, question mark or hash, so the rest is kept.
    this.seoNamesService.setMeta({
      title,
      description: summaryOf(text, this.document),
      image: images.length
        ? this.apiPublicationImagesService.getUrlImageLarge(images[0])
        : this.imagesService.seoImage(),
      // A post that is not translated stands under every language, but is one page.
      url: own ? this.url.replace(/^\/[^/?#]+/, `/${own}`) : this.url,
    });
  }
}
