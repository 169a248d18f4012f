import { Component, DOCUMENT, inject } from '@angular/core';
import { Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import { ImagesService } from '@core/services/images.service';
import { PublicationsService } from '@core/services/publications.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { usePage } from '@layout/use-page';
import { summaryOf } from '@shared/text/summary-of';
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
  private readonly imagesService = inject(ImagesService);
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly globalVars = inject(GlobalVars);
  private readonly document = inject(DOCUMENT);
  private readonly url = inject(Router).url;
  protected readonly publicationsService = inject(PublicationsService);

  constructor() {
    usePage(() => ({ title: this.publicationsService.getPublication()?.card.title }));
    const publication = this.publicationsService.getPublication();
    if (publication) this.setMeta(publication);
    this.follow('edited', (edited) => {
      this.publicationsService.setPublication(edited);
      this.setMeta(edited);
    });
    this.follow('pinned', (pinned) => this.publicationsService.setPublication(pinned));
    this.follow('deleted', () => void this.globalVars.navigate('/'));
  }

  /** The event may be about a publication whose page was left while the change was being sent. */
  private follow(event: 'edited' | 'pinned' | 'deleted', react: (changed: PublicationRecord) => void): void {
    this.publicationsService.subscribe(event, (changed) => {
      const shown = this.publicationsService.getPublication();
      if (changed.publicationMasterId === shown?.publicationMasterId) react(changed);
    });
  }

  /** Describes the page for search engines and link previews. */
  private setMeta({ card: { title, text, images } }: PublicationRecord): void {
    this.seoNamesService.setMeta({
      title,
      description: summaryOf(text, this.document),
      image: images.length
        ? this.apiPublicationImagesService.getUrlImageLarge(images[0])
        : this.imagesService.seoImage(),
      url: this.url,
    });
  }
}
