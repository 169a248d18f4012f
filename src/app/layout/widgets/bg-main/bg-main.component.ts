import { Component, computed, inject } from '@angular/core';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** The club's background image behind the page. */
@Component({
  selector: 'app-bg-main',
  imports: [LazyLoadImageDirective],
  template: `
    <div class="fix-bg-img-primary-80">
      <img class="main-bg-img" appLazyLoadImage type="background" [src]="src()" alt="" />
    </div>
  `,
  styleUrl: './bg-main.component.scss',
})
export class BgMainComponent {
  private readonly imagesService = inject(ImagesService);

  protected readonly src = computed(() => this.imagesService.getLatestImagesFromClub().background);
}
