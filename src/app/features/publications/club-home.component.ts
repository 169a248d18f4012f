import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { TeamService } from '@core/services/team.service';
import { PublicationsComponent } from './shared/feed/publications.component';
import type { PublicationRecord } from './publication';

/** The club's home: its news. */
@Component({
  selector: 'app-club-home',
  imports: [PublicationsComponent],
  template: `
    <h1 class="visually-hidden">{{ clubsService.getClubPublicName() }}</h1>
    <app-publications [firstPage]="news()" />
  `,
})
export class ClubHomeComponent {
  protected readonly clubsService = inject(ClubsService);

  /** The first news, when they have been read before the page opened. */
  readonly news = input<PublicationRecord[] | null>(null);

  constructor() {
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    inject(TeamService).setData(null);
    inject(AppService).broadcast('setLayout', { t: 'home' });
    const image = inject(ImagesService).seoImage();
    inject(SeoNamesService).setMeta({ title: '', description: '', image, url: inject(Router).url });
    Object.assign(navbarTop, {
      title: '',
      image: 'club',
      bgClass: 'bg-primary',
      backLink: false,
      customBackLink: '',
      blockProfile: false,
    });
    Object.assign(navbarBottom, { activeItem: 'home', status: true });
  }
}
