/*
 * Supplies the shared club links screen with clubs from OW, which come with an organizer. `list`
 * maps the fetched records to that screen's shape, and `save` passes its entries to the OW
 * request.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { OwClubRecord } from '@core/records';
import { usePage } from '@layout/use-page';
import { ClubLinksComponent } from './club-links.component';
import type { ClubSource, OutsideClub } from './club-links.component';

/**
 * `organizer` is only a name and is undefined when either level of `owOrganizer` is missing.
 * `entry` carries the organizer's id next to the club's.
 */
const outsideClub = ({ owId, owOrganizerId, name, owOrganizer }: OwClubRecord): OutsideClub => ({
  id: owId,
  name,
  organizer: owOrganizer?.organizer?.name,
  entry: { owId, owOrganizerId },
});

@Component({
  selector: 'app-competition-scraper-ow',
  imports: [ClubLinksComponent],
  template: '<app-club-links [source]="source" />',
})
export default class CompetitionScraperOwComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);

  protected readonly source: ClubSource = {
    nameHeading: 'global.common.clubOW',
    hasOrganizers: true,
    list: () => this.apiCompetitionsService.getOWScraper().pipe(map((clubs) => clubs.map(outsideClub))),
    save: (entries) => this.apiCompetitionsService.vinculateOWScraper(entries),
  };

  constructor() {
    usePage({ title: 'global.title.scraper_ow', backLink: true, customLink: null });
  }
}
