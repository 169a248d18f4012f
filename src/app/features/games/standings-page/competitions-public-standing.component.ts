/*
 * Leads from a season through a chain of selects to one group and keeps the page's URL in step
 * with the choice. The query of the opening URL stays in `linked` and names the option on which a
 * select would like to start, until the visitor chooses something. Choosing in one select makes
 * those that depend on it load again. `isSettled` tells when the whole chain has come to rest, and
 * `query` takes its value from the choices only then, for `mirrorQuery` to follow.
 */
import { Component, computed, effect, inject, linkedSignal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { errorStatus } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { TeamService } from '@core/services/team.service';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ChoiceComponent } from '../choice.component';
import { mirrorQuery } from '../mirror-query';
import type { MirroredQuery } from '../mirror-query';
import { byTitle } from '../option';
import { CompetitionGroupClasificationComponent } from '../shared/standings/competition-group-clasification.component';
import { choiceList } from './choice-list';
import type { ChoiceList } from './choice-list';
import { choicesByCompetition, choicesByTeam } from './standings-choices';

/** Lets a visitor pick a group and shows its standings. The URL follows the choice, so it can be shared. */
@Component({
  selector: 'app-competitions-public-standing',
  imports: [
    AlertsComponent,
    ChoiceComponent,
    CompetitionGroupClasificationComponent,
    LoadStateComponent,
    TranslatePipe,
  ],
  templateUrl: './competitions-public-standing.component.html',
  styleUrl: './competitions-public-standing.component.scss',
})
export class CompetitionsPublicStandingComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  /**
   * Read once while the fields are set up. It picks both the chain of selects and the query key
   * that leads to the season, so the two agree.
   */
  private readonly isOrganizer = inject(ClubsService).isType(['ORG', 'FED']);

  /** The query that the page was opened with. The visitor's first choice empties it. */
  private linked: MirroredQuery = inject(ActivatedRoute).snapshot.queryParams;

  /**
   * The constant parent makes the seasons load at once, without waiting for another select. If no
   * season is marked as opening, `wanted` gives undefined and the first one counts as chosen.
   */
  protected readonly season = choiceList(
    'season',
    () => true,
    () => this.loadSeasons(),
    (seasons) => seasons.find(({ isOpening }) => isOpening)?.id,
  );
  /**
   * Narrowing to the id keeps the selects below from loading again when a season comes back with
   * other changes but the same id.
   */
  private readonly seasonId = computed(() => this.season.chosen()?.id);
  /**
   * The inner function reads `linked` only when a list needs its starting option. Passing the
   * value itself would keep the opening query alive after `choose` has emptied it.
   */
  protected readonly choices = (this.isOrganizer ? choicesByCompetition : choicesByTeam)(
    this.seasonId,
    (key) => () => this.linked[key],
  );

  protected readonly lists = [this.season.list, ...this.choices.selects.map(({ choice }) => choice.list)];
  /**
   * An idle list counts as settled, because a select without a parent value has nothing to load. A
   * club without teams, for instance, gets an empty team list and an idle group list, and the
   * query can still be formed.
   */
  protected readonly isSettled = computed(() =>
    this.lists.every((list) => list.hasValue() || list.status() === 'idle'),
  );
  /** Null leaves the URL alone while lists are loading. */
  private readonly query = linkedSignal(() => (this.isSettled() ? this.choices.query() : null));

  constructor() {
    usePage({ layout: 'teams', title: 'global.title.classifications', bottomItem: 'competitions' });
    const title = inject(TranslateService).instant('global.title.classifications');
    const image = inject(ImagesService).seoImage();
    inject(SeoNamesService).setMeta({ title, description: title, image, url: inject(Router).url });
    mirrorQuery(this.query);
    // The side column lists the teams of the season on screen.
    const teamService = inject(TeamService);
    // Nothing is sent before a season is there. As `chosen` compares by content, loading equal
    // seasons again does not repeat the message.
    effect(() => {
      const season = this.season.chosen();
      if (season) teamService.broadcast('change', { season, section: null });
    });
  }

  /**
   * `linked` is emptied before the choice is made, since the selects below load afterwards and
   * would otherwise return to the ids of the opening URL.
   */
  protected choose(choice: ChoiceList, id: Id): void {
    this.linked = {};
    choice.choose(id);
    // The old query would reopen the old season.
    if (choice === this.season && !this.isSettled()) this.query.set({});
  }

  private async loadSeasons() {
    // Neither request needs the other's result, so both start together.
    const [seasons, linked] = await Promise.all([
      firstValueFrom(this.apiSeasonsService.getSeasons()),
      this.linkedSeasonId(),
    ]);
    // The season to show is asked for only if the URL leads to none. With seasons A and B and a
    // link into B, only B gets `isOpening`, and the select starts there.
    const openingId = linked ?? (await this.apiSeasonsService.getSeasonToShow())?.id;
    return byTitle(seasons).map((season) => ({ ...season, isOpening: season.id === openingId }));
  }

  /** Returns the season of the competition or team in the URL. An old link falls back to the current season. */
  private async linkedSeasonId(): Promise<Id | undefined> {
    const id = this.linked[this.isOrganizer ? 'competition' : 'team'];
    if (!id) return undefined;
    try {
      // The `await` in this return and the next keeps a rejected request inside the `try`. Without
      // it the error would pass by the `catch`.
      if (this.isOrganizer) return (await firstValueFrom(this.apiCompetitionsService.getCompetition(id))).seasonId;
      return (await this.apiTeamsService.getTeam(id))?.team.season.id;
    } catch (error) {
      // Other failures are thrown on, so that a passing server error does not quietly open a
      // different season.
      if (errorStatus(error) === 404 || errorStatus(error) === 400) return undefined;
      throw error;
    }
  }
}
