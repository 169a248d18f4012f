/*
 * Flattens the images of the given publications into one list of photos and draws a button for
 * each. The grid and the full-screen viewer are both fed from that list, so the position of a
 * clicked button is also the position of its slide.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import { AppService } from '@core/services/app.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { photoSlides } from '../card/photo-slides';
import { addressOfPublication } from '../publication';
import type { PublicationRecord } from '../publication';

/** Shows all images of the publications, newest first. Clicking one opens the full-screen viewer. */
@Component({
  selector: 'app-photo-grid',
  imports: [LazyLoadImageDirective],
  template: `
    @for (photo of photos(); track photo.id) {
      <button type="button" [attr.aria-label]="photo.title" (click)="open($index)">
        <img appLazyLoadImage type="default" alt="" [src]="photo.medium" />
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
      grid-template-columns: repeat(auto-fill, minmax(min(168px, 45%), 1fr));
    }

    button {
      overflow: clip;
      border-radius: var(--radius-s);
      aspect-ratio: 1;
      background: var(--ground);
      cursor: zoom-in;
    }

    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
      object-position: 50% 15%;
      transition: scale 0.25s;
    }

    button:hover img {
      scale: 1.04;
    }
  `,
})
export class PhotoGridComponent {
  private readonly apiPublicationImagesService = inject(ApiPublicationImagesService);
  private readonly appService = inject(AppService);

  readonly publications = input.required<readonly PublicationRecord[]>();

  /**
   * Keeps the order of the input and sorts nothing. A publication without images adds no entry.
   * The id joins publication and image, so that an image used by two publications still gives two
   * distinct track keys.
   */
  protected readonly photos = computed(() =>
    this.publications().flatMap((publication) =>
      publication.card.images.map((image) => ({
        id: `${publication.id} ${image}`,
        medium: this.apiPublicationImagesService.getUrlImageMedium(image),
        large: this.apiPublicationImagesService.getUrlImageLarge(image),
        title: publication.card.title,
        link: addressOfPublication(publication),
      })),
    ),
  );

  /**
   * The index counts across all publications: after one with three images, the first image of the
   * next has index 3. The slides therefore have to be built from the whole list, not from the
   * clicked publication alone.
   */
  protected open(index: number): void {
    const imagesModal = photoSlides(this.photos());
    this.appService.broadcast('openModal', { open: true, imagesModal, imagePointer: index });
  }
}
