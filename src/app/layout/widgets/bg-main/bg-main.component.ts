import { Component, computed, inject, signal } from '@angular/core';
import { AppService } from '@core/services/app.service';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** The club's picture behind the page. */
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
  /** Behind the address, it has a new picture fetched under the old one's name. */
  private readonly reload = signal('');

  protected readonly src = computed(() => this.imagesService.getUrlImagesFromClub().background + this.reload());

  constructor() {
    inject(AppService).subscribe('changeImages', () => this.reload.set(`?reload=${Date.now()}`));
  }
}
