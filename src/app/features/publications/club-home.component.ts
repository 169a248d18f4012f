/*
 * Shows the news feed under a heading that is visually hidden but still names the club. All the
 * setup happens in the constructor, which fills the state of shared services before the template
 * is first rendered.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { TeamService } from '@core/services/team.service';
import { usePage } from '@layout/use-page';
import { PublicationsComponent } from './shared/feed/publications.component';

/** The club's home page, which shows its news. */
@Component({
  selector: 'app-club-home',
  imports: [PublicationsComponent],
  template: `
    <h1 class="visually-hidden">{{ clubsService.getClubPublicName() }}</h1>
    <app-publications />
  `,
})
export class ClubHomeComponent {
  protected readonly clubsService = inject(ClubsService);

  constructor() {
    // This page belongs to the club as a whole, so null takes the place of a team's data.
    inject(TeamService).setData(null);
    usePage({ layout: 'home', image: 'club', backLink: false, bottomItem: 'home' });
    const image = inject(ImagesService).seoImage();
    // Title and description are passed empty. The URL is read once, when the component is created.
    inject(SeoNamesService).setMeta({ title: '', description: '', image, url: inject(Router).url });
  }
}
