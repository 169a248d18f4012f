/*
 * Renders up to three of a publication's images as buttons and passes the complete set to the
 * viewer on a click. The image ids determine the pictures, the layout class and the count of
 * hidden images. A single image is also measured, once after the first render and again when it
 * loads, to choose the upright layout.
 */
import { afterNextRender, Component, computed, ElementRef, inject, input, signal } from '@angular/core';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { addressOfPublication } from '../publication';
import type { PublicationRecord } from '../publication';

/**
 * With five images, three are shown and the last one carries "+ 2".
 */
const shownAtMost = 3;

/** Shows a publication's first images. Clicking one opens all of them in the full-screen viewer. */
@Component({
  selector: 'app-publication-images',
  imports: [LazyLoadImageDirective],
  template: `
    <!-- Classes are bound one by one because the server may have rendered another publication here. -->
    <div
      class="pictures"
      [class.dual-photo]="pictures().length === 2"
      [class.gallery-photo]="pictures().length > 2"
      [class.upright]="isUpright()"
    >
      @for (picture of pictures(); track picture) {
        <button type="button" (click)="open($index)">
          <img
            appLazyLoadImage
            [alt]="label($index)"
            [src]="picture"
            [attr.loading]="isFirst() ? 'eager' : 'lazy'"
            [attr.fetchpriority]="isFirst() && $first ? 'high' : null"
            (load)="measure($event.target)"
          />
          @if ($last && hiddenCount() > 0) {
            <span class="more">+ {{ hiddenCount() }}</span>
          }
        </button>
      }
    </div>
  `,
  styleUrl: './publication-images.component.scss',
})
export class PublicationImagesComponent {
  private readonly apiPublicationImagesService = inject(ApiPublicationImagesService);
  private readonly appService = inject(AppService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly imagesId = input.required<readonly Id[]>();
  readonly pub = input.required<Pick<PublicationRecord, 'publicationMasterId' | 'card'>>();
  /** Whether the images are among the first things on the page. */
  readonly isFirst = input(false);

  /**
   * The first image, at index 0, is fetched in medium size and the others as thumbnails.
   */
  protected readonly pictures = computed(() => {
    const images = this.apiPublicationImagesService;
    return this.imagesId()
      .slice(0, shownAtMost)
      .map((id, index) => (index ? images.getUrlImageThumbnail(id) : images.getUrlImageMedium(id)));
  });
  /**
   * Negative for fewer than three images, so the template tests for more than 0.
   */
  protected readonly hiddenCount = computed(() => this.imagesId().length - shownAtMost);

  /** A single portrait image is shown uncropped. */
  protected readonly isUpright = signal(false);

  constructor() {
    // A server-rendered image may finish loading before the listener is attached.
    afterNextRender(() => this.measure(this.element.querySelector('img')));
  }

  protected measure(image: EventTarget | null): void {
    // The type check also covers null, which querySelector returns when there is no image. An
    // image that has not loaded measures 0 by 0 and counts as not upright until its load event.
    if (!(image instanceof HTMLImageElement) || this.imagesId().length !== 1) return;
    this.isUpright.set(image.naturalHeight > image.naturalWidth);
  }

  /**
   * Counts hidden images too: the second of five reads "(2/5)" after the title.
   */
  protected label(index: number): string {
    return `${this.pub().card.title} (${index + 1}/${this.imagesId().length})`;
  }

  protected async open(index: number): Promise<void> {
    const { photoSlides } = await import('./photo-slides');
    // The slides cover all ids in the same order as the pictures, so the index of the clicked
    // picture is also that of its slide.
    const photos = this.imagesId().map((id) => ({
      large: this.apiPublicationImagesService.getUrlImageLarge(id),
      title: this.pub().card.title,
      link: addressOfPublication(this.pub()),
    }));
    this.appService.broadcast('openModal', { open: true, imagesModal: photoSlides(photos), imagePointer: index });
  }
}
