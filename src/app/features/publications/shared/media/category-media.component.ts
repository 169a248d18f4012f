/*
 * Shows one kind of media for the owner that the route data names. `type` picks the kind, and with
 * it the photo grid or the cards; `filter` picks the owner. The constructor turns the filter into
 * a list scope, setting the page's metadata on the way, and opens the list with it. Owner ids come
 * from the services' current state rather than from the route, so they must be set before this
 * component is created.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { CategoryService } from '@core/services/category.service';
import { GameService } from '@core/services/game.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { usePage } from '@layout/use-page';
import { ListFrameComponent } from '../../feed/list-frame.component';
import { PublicationCardsComponent } from '../../feed/publication-cards.component';
import { PublicationList } from '../../feed/publication-list';
import type { ListScope, MediaKind } from '../../feed/publication-list';
import { PhotoGridComponent } from '../../media/photo-grid.component';

const noneTexts: Record<MediaKind, string> = {
  photos: 'module.shared.media.no_photos_category',
  videos: 'module.shared.media.no_videos_category',
  album: 'module.shared.media.no_album_category',
};
/**
 * Literal words for the metadata of a user's page, whereas `titles` below holds translation keys
 * for its heading.
 */
const words: Record<MediaKind, string> = { photos: 'Fotos', videos: 'Videos', album: 'Album' };

const titles: Record<MediaKind, string> = {
  photos: 'global.common.photos',
  videos: 'global.common.videos',
  album: 'global.common.album',
};

/** Shows the photos, videos or albums of a category, club, team, game or user, depending on the route data. */
@Component({
  selector: 'app-category-media',
  imports: [ListFrameComponent, PhotoGridComponent, PublicationCardsComponent],
  template: `
    <app-list-frame [list]="list" [noneText]="noneText">
      @if (media === 'photos') {
        <app-photo-grid [publications]="list.publications()" />
      } @else {
        <app-publication-cards [publications]="list.publications()" [filter]="cardFilter" [hasColumns]="true" />
      }
    </app-list-frame>
  `,
})
export default class CategoryMediaComponent {
  private readonly categoryService = inject(CategoryService);
  private readonly gameService = inject(GameService);
  private readonly teamService = inject(TeamService);
  private readonly userService = inject(UserService);
  private readonly imagesService = inject(ImagesService);
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly url = inject(Router).url;
  /**
   * A snapshot: the route data is read once, at construction, and later changes are not followed.
   */
  private readonly data = inject(ActivatedRoute).snapshot.data;

  protected readonly list = new PublicationList();
  /**
   * The annotation is not checked at run time. The route must supply one of the three kinds, as
   * the tables above are indexed with it.
   */
  protected readonly media: MediaKind = this.data['type'];
  /**
   * Fields are initialised in order, so this has to stay below `media`.
   */
  protected readonly noneText = noneTexts[this.media];
  protected readonly cardFilter = this.data['filter'] === 'game' ? 'filterGame' : undefined;

  constructor() {
    // `media` comes after the spread, so it is set whatever the scope holds, even for an empty
    // one.
    this.list.open({ ...this.scopeOf(this.data['filter']), media: this.media });
  }

  /** Returns the list's scope, and sets the page metadata for the owner of the media. */
  private scopeOf(filter: string | undefined): ListScope {
    const { url, media } = this;
    switch (filter) {
      case 'team':
        this.teamService.setMeta(url, media);
        return { type: 'teamLabel', id: this.teamService.getTeamId() };
      case 'game':
        this.gameService.setMeta(url, media);
        return { type: 'gameLabel', id: this.gameService.getGameId() };
      case 'user':
        this.namePageOfUser();
        // Without user data the id is undefined, and the page is still named.
        return { type: 'userId', id: this.userService.getData()?.id };
      // A route without a filter belongs to a category.
      case undefined:
        this.namePageOfCategory();
        return { type: 'categoryLabel', id: this.categoryService.getCategoryId() };
      // Any other filter sets no owner, so only the media kind narrows the list; the metadata is
      // still that of the category.
      default:
        this.namePageOfCategory();
        return {};
    }
  }

  private namePageOfCategory(): void {
    usePage({ bottomItem: this.media });
    this.categoryService.setMeta(this.url, this.media);
  }

  private namePageOfUser(): void {
    const word = words[this.media];
    const username = this.userService.getData()?.username ?? '';
    usePage({ title: titles[this.media], customLink: null, bottomItem: 'more' });
    // For user `ana` and photos this gives the title `ana Fotos` and the description `Fotos de
    // ana`.
    this.seoNamesService.setMeta({
      title: `${username} ${word}`,
      description: `${word} de ${username}`,
      image: this.imagesService.seoImage(),
      url: this.url,
    });
  }
}
