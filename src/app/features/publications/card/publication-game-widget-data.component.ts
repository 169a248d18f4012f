import { Component, computed, inject, Injector, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { errorStatus } from '@core/requests/api-error';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { CapitalPipe } from '@shared/text/capital.pipe';

/** Shows the teams, date and result as one link to the game. It is as tall before they have loaded as afterwards. */
@Component({
  selector: 'app-publication-game-widget-data',
  imports: [AppLinkDirective, CapitalPipe, LazyLoadImageDirective, LoadFailedComponent, TranslatePipe],
  templateUrl: './publication-game-widget-data.component.html',
  styleUrl: './publication-game-widget-data.component.scss',
})
export class PublicationGameWidgetDataComponent {
  private readonly imagesService = inject(ImagesService);
  private readonly injector = inject(Injector);

  readonly idGame = input.required<Id>();
  /** The home and the visiting team, named until the game has loaded. */
  readonly teams = input.required<readonly [local: string, visitor: string]>();
  readonly isSeen = input.required<boolean>();

  protected readonly load = followingResource(['game', 'team'], {
    params: () => (this.isSeen() ? this.idGame() : undefined),
    stream: async ({ params: id }) => {
      const { GameDetailsService } = await import('./game-details.service');
      return this.injector.get(GameDetailsService).load(id);
    },
  });
  /** The game was deleted after the publication: its teams are named, and nothing more can be loaded. */
  protected readonly isGone = computed(() => errorStatus(this.load.error()) === 404);
  protected readonly game = computed(() => (this.load.hasValue() ? this.load.value()() : null));

  protected readonly background = `url("${this.imagesService.getUrlImagesFromClub().gameBackground}")`;
}
