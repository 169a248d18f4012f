/*
 * Supplies the shared club links screen with clubs from Federatio. `list` turns the fetched
 * records into the neutral shape that screen works with, and `save` passes its entries on to the
 * matching request.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { FederatioClubRecord } from '@core/records';
import { usePage } from '@layout/use-page';
import { ClubLinksComponent } from './club-links.component';
import type { ClubSource, OutsideClub } from './club-links.component';

/**
 * `federatioId` appears twice: as the plain `id` of the row, and under its own name in `entry`.
 */
const outsideClub = ({ federatioId, name }: FederatioClubRecord): OutsideClub => ({
  id: federatioId,
  name,
  entry: { federatioId },
});

@Component({
  selector: 'app-competition-scraper-federatio',
  imports: [ClubLinksComponent],
  template: '<app-club-links [source]="source" />',
})
export default class CompetitionScraperFederatioComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);

  protected readonly source: ClubSource = {
    nameHeading: 'module.competition.name_in_federatio',
    hasOrganizers: false,
    // An arrow function, so the request is made when `list` is called and not when this component
    // is created.
    list: () => this.apiCompetitionsService.getFederatioScraper().pipe(map((clubs) => clubs.map(outsideClub))),
    save: (entries) => this.apiCompetitionsService.vinculateFederatioScraper(entries),
  };

  constructor() {
    usePage({ title: 'module.competition.federatio_scraper', backLink: true, customLink: null });
  }
}
