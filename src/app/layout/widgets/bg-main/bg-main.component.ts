import { Component, computed, DOCUMENT, inject } from '@angular/core';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** The club's background image behind the page. */
@Component({
  selector: 'app-bg-main',
  imports: [LazyLoadImageDirective],
  template: `
    <div class="fix-bg-img-primary-80">
      <img
        class="main-bg-img"
        appLazyLoadImage
        type="background"
        alt=""
        [attr.loading]="isWide ? 'eager' : 'lazy'"
        [src]="src()"
      />
    </div>
  `,
  styleUrl: './bg-main.component.scss',
})
export class BgMainComponent {
  private readonly imagesService = inject(ImagesService);

  /** On a narrow screen the image is hidden, and only `lazy` keeps the browser from loading it. */
  protected readonly isWide = inject(DOCUMENT).defaultView?.matchMedia('(min-width: 960px)').matches;
  protected readonly src = computed(() => this.imagesService.getLatestImagesFromClub().background);
}
