/*
 * Loads the club's visible banners and shows those of one side as linked pictures. The resource
 * only drives the loading: the template gets its banners from `BannersService`, and `isLoaded`
 * tells a parent when the answer is there. On narrow screens the `source` element supplies an
 * inline image, so no banner file is fetched.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { first, switchMap } from 'rxjs';
import { ApiBannersService } from '@communications/api-banners.service';
import { BannersService } from '@core/services/banners.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** Shows the visible banners of one side column. Empty if there are none or loading fails. */
@Component({
  selector: 'app-banner-list',
  imports: [AppLinkDirective, LazyLoadImageDirective],
  template: `
    @for (banner of banners(); track banner.id) {
      <a class="banner-right" [appLink]="banner.url">
        <picture>
          <!-- Phones hide the side columns, and would still load a picture that is not lazy. -->
          <source media="(max-width: 959.98px)" srcset="data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=" />
          <img
            appLazyLoadImage
            type="banner"
            [attr.loading]="$first ? 'eager' : 'lazy'"
            [src]="imagesService.getBannerUrlImageMedium(banner.id)"
            [alt]="banner.name"
          />
        </picture>
      </a>
    }
  `,
  styleUrl: './banner-list.component.scss',
})
export class BannerListComponent {
  private readonly apiBannersService = inject(ApiBannersService);
  private readonly bannersService = inject(BannersService);
  private readonly clubsService = inject(ClubsService);
  protected readonly imagesService = inject(ImagesService);

  readonly position = input.required<'left' | 'right'>();

  /** Waits for any load that another list has started, then reuses its result. */
  private readonly load = rxResource({
    // A different club id drops a load under way and starts a new one.
    params: () => this.clubsService.getClubId(),
    // `first` passes the first `false` on and then stops listening to the loading state, so later
    // changes of that state do not ask for the banners again.
    stream: () =>
      this.apiBannersService.getStack().pipe(
        first((isLoading) => !isLoading),
        switchMap(() => this.apiBannersService.getClubBannersVisible()),
      ),
  });

  /** Read from the shared service, so that a change in the admin area shows immediately. */
  protected readonly banners = computed(() =>
    (this.bannersService.getBanners(this.position()) ?? []).filter(({ visible }) => visible),
  );

  /**
   * Also true for an empty list, but false during the first load and after a failure. The left
   * column waits for this before it is measured.
   */
  readonly isLoaded = computed(() => this.load.hasValue());
}
