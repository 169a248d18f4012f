/*
 * Loads the rows for the kind named in the route and saves what was entered for them. Teams are
 * linked to clubs through `teamsScraper`, while the other kinds take a typed name from `names`,
 * and `save` picks the store by the kind. Both stores belong to one submission, which empties them
 * and reloads `lists` after a success.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { ScraperKind, ScraperName, ScraperTeamClub } from '@communications/api-competitions.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import type { ClubRecord, ScraperNameEntry, ScraperTeamLink } from '@core/records';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { ClubSearchComponent } from './club-search.component';
import { reportedSubmission, rowEntries } from './outside-saving';

const modeWords: Record<ScraperKind, string> = {
  competitions: 'global.table.titles.competitions',
  phases: 'global.table.titles.phases',
  groups: 'global.table.titles.groups',
  teams: 'global.table.titles.teams',
};

interface Lists {
  /**
   * `team` is set for the rows of teams alone; `load` leaves it out for the other kinds.
   */
  rows: (ScraperNameEntry & { team?: ScraperTeamLink })[];
  clubs: ClubRecord[];
}

/** Gives competitions, phases and groups their names in outside data, and outside teams their clubs. */
@Component({
  selector: 'app-competition-scraper',
  imports: [AlertsComponent, ClubSearchComponent, FormActionsComponent, FormFields, LoadStateComponent],
  templateUrl: './competition-scraper.component.html',
  styleUrl: './outside-table.scss',
})
export default class CompetitionScraperComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);

  /** The route parameter. The screen is created again when it changes. */
  readonly type = input.required<ScraperKind>();

  protected readonly typeForm = computed(() => modeWords[this.type()]);
  protected readonly lists = resource({ params: this.type, loader: ({ params }) => this.load(params) });
  protected readonly names = rowEntries<string>();
  protected readonly teamsScraper = rowEntries<ScraperTeamClub>();
  /**
   * Either store can mark the screen as changed. A name typed and then emptied is held as '',
   * which does not count as a change.
   */
  protected readonly sending = reportedSubmission([this.names, this.teamsScraper], () => this.lists.reload());

  constructor() {
    // Given as a function because a required input has no value yet while the constructor runs,
    // and reading it there would throw.
    usePage(() => ({ title: `global.title.scraper_${this.type()}` }));
  }

  protected link({ name, scraperId, scraperCompetition }: ScraperTeamLink, club: ClubRecord | null): void {
    // When `club` is null, `club && …` is null too, and `set` then drops the team's entry.
    // Choosing another club for the same team replaces the former one, since the key is
    // `scraperId`.
    this.teamsScraper.set(
      scraperId,
      club && { clubId: Number(club.id), name, scraperId: Number(scraperId), scraperCompetition },
    );
  }

  protected save(): Promise<void> {
    // Teams send only the links made on this screen; the other kinds gather their names from the
    // loaded rows.
    const entries = this.type() === 'teams' ? this.teamsScraper.all() : this.typedNames();
    return this.sending.send(() => this.apiCompetitionsService.setScraperName(this.type(), entries));
  }

  /** Empty boxes are left out, so a save never clears a name. */
  private typedNames(): ScraperName[] {
    // Needs `lists` to be loaded, as the value is asserted to exist. Walking the rows gives their
    // order and not that of typing: with rows 4, 5 and 6, "A" held for 5 and '' for 6, the result
    // is only id 5 with "A".
    return this.lists
      .value()!
      .rows.map(({ id }) => ({ id: Number(id), scraperName: this.names.get(id) ?? '' }))
      .filter(({ scraperName }) => scraperName);
  }

  private async load(type: ScraperKind): Promise<Lists> {
    if (type === 'teams') {
      // The two requests do not depend on each other and run side by side. If one fails, the whole
      // load fails.
      const [teams, clubs] = await Promise.all([
        firstValueFrom(this.apiCompetitionsService.getScraper(type)),
        this.apiClubsService.getAllClubs(),
      ]);
      // The row's `id` is set to `scraperId`, the same key under which `link` stores the choice.
      // The untouched record stays in `team` for that call.
      return { rows: teams.map((team) => ({ ...team, id: team.scraperId, team })), clubs };
    }
    const season = await this.apiSeasonsService.getSeasonToShow();
    // Without a season to show there is nothing to ask for, so the rows are empty and no scraper
    // request is made.
    return {
      rows: season ? await firstValueFrom(this.apiCompetitionsService.getScraper(type, season.id)) : [],
      clubs: [],
    };
  }
}
