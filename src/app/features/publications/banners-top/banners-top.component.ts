/*
 * Shows the top banners in a carousel and makes sure that the club's banners get loaded. The
 * request and the display are separate: the constructor starts the loading, while the template
 * follows what BannersService holds. Until loading ends, the host is marked as busy, unless it
 * already had content from the server.
 */
import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, first, switchMap } from 'rxjs';
import { ApiBannersService } from '@communications/api-banners.service';
import { BannersService } from '@core/services/banners.service';
import { ImagesService } from '@core/services/images.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { CarouselComponent } from '@shared/images/carousel/carousel.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** Shows the visible banners above the news, rotating through them. Empty if there are none or loading fails. */
@Component({
  selector: 'app-banners-top',
  imports: [AppLinkDirective, CarouselComponent, LazyLoadImageDirective],
  template: `
    @if (banners().length) {
      <app-carousel [count]="banners().length" [every]="5000">
        @for (banner of banners(); track banner.id) {
          <a [appLink]="banner.url">
            <img
              appLazyLoadImage
              type="banner"
              loading="eager"
              [attr.fetchpriority]="$first ? 'high' : 'low'"
              [src]="imagesService.getBannerUrlImageLarge(banner.id)"
              [alt]="banner.name"
            />
          </a>
        }
      </app-carousel>
    }
  `,
  styles: `
    :host {
      display: block;
      overflow: clip;
      border-radius: var(--radius-m);
      box-shadow: var(--shadow);
    }

    :host(:not(:has(a))) {
      display: none;
    }

    a {
      display: block;
      outline-offset: -4px;
    }

    /* All banners share one place, so its format must not follow from any picture. */
    img {
      display: block;
      width: 100%;
      height: auto;
      aspect-ratio: 4 / 1;
      background: var(--surface);
      object-fit: contain;
    }
  `,
  host: { '[attr.aria-busy]': 'isAwaited() || null' },
})
export class BannersTopComponent {
  private readonly bannersService = inject(BannersService);
  protected readonly imagesService = inject(ImagesService);

  /**
   * Without any banners from the service the list is empty, and the carousel is not rendered. The
   * host then contains no link, and the styles hide it.
   */
  protected readonly banners = computed(() =>
    (this.bannersService.getBanners('top') ?? []).filter(({ visible }) => visible),
  );

  /** The server's page is complete, also without banners. */
  protected readonly isAwaited = signal(!inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.hasChildNodes());

  constructor() {
    // The loading state is waited for until it is false, and only then are the banners requested.
    // The answer itself is not used here, because the banners are read from BannersService. The
    // busy mark is cleared on success, on failure and when the component is destroyed. The empty
    // error handler keeps a failed request from being reported as an unhandled error; the place
    // for the banners then just stays empty. takeUntilDestroyed without an argument needs an
    // injection context, which the constructor gives.
    const apiBannersService = inject(ApiBannersService);
    // The side columns show banners too: the first component to ask loads them for all.
    apiBannersService
      .getStack()
      .pipe(
        first((isLoading) => !isLoading),
        switchMap(() => apiBannersService.getClubBannersVisible()),
        takeUntilDestroyed(),
        finalize(() => this.isAwaited.set(false)),
      )
      .subscribe({ error: () => undefined });
  }
}
