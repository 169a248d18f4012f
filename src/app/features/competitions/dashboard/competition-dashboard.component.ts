/*
 * Feeds the dashboard template from separate sources: the texts of three weeks, the game
 * statistics, and the sections and season, which are loaded together. The organizers depend on
 * that last pair and on the sections the user has kept, so they are requested only after the pair
 * has arrived. A null choice stands for "nothing narrowed yet"; the first removal or selection
 * turns it into a list, which also changes how the organizers are requested. Adding an organizer
 * leads on to that organizer's page.
 */
import { Component, computed, inject, Injector, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatChip, MatChipRemove, MatChipSet } from '@angular/material/chips';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, map } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiGameService } from '@communications/api-game.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { loaded } from '@core/loaded';
import { followingResource } from '@core/requests/following-resource';
import type { SportSectionRecord } from '@core/records';
import { instantsOf, isoWeekOf } from '@features/games/shared/game-window';
import { GamesBoxComponent } from '@features/games/shared/games-box.component';
import { injectWeekText } from '@features/games/shared/week-text';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { competitionLink } from '../competition-links';
import { CompetitionGameListComponent } from '../games/competition-game-list.component';
import { openAddOrganizationDialog } from '../open-dialogs';
import { injectViewer } from '../organizer-rights';
import { BoxComponent } from '../ui/box.component';
import { SelectAllMatSelectComponent } from './select-all-mat-select.component';

/** The entry page of the area: three weeks in figures, the season's organizers and their games. */
@Component({
  selector: 'app-competition-dashboard',
  imports: [
    AppLinkDirective,
    BoxComponent,
    CompetitionGameListComponent,
    GamesBoxComponent,
    LabelPipe,
    LoadStateComponent,
    MatButton,
    MatChip,
    MatChipRemove,
    MatChipSet,
    SelectAllMatSelectComponent,
    TranslatePipe,
  ],
  templateUrl: './competition-dashboard.component.html',
  styleUrl: './competition-dashboard.component.scss',
})
export default class CompetitionDashboardComponent {
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly weekText = injectWeekText();

  protected readonly addCompetition = injectViewer().isManager;
  protected readonly competitionLink = competitionLink;
  /**
   * Both `as const` keep literal types, so `key` is typed as 'previousWeek', 'actualWeek' or
   * 'nextWeek' and not as a plain string.
   */
  protected readonly weeks = computed(() =>
    (['previous', 'actual', 'next'] as const).map((type) => ({
      type,
      key: `${type}Week` as const,
      text: this.weekText(isoWeekOf(type)),
    })),
  );

  protected readonly games = followingResource(['game'], { stream: () => this.apiGameService.getGamesStats() });
  /**
   * `forkJoin` emits once both requests have completed, and fails if either fails, so sections and
   * season are present together or not at all. Sections without competitions are dropped here and
   * so are neither counted as chosen nor sent with the organizers request.
   */
  protected readonly overview = rxResource({
    stream: () =>
      forkJoin({
        sections: this.apiSectionsService
          .getAllSections()
          .pipe(map((all) => all.filter(({ hasCompetition }) => hasCompetition))),
        season: this.apiSeasonsService.getSeasonToShow(),
      }),
  });
  /** Null until the user narrows the sections. */
  protected readonly choice = signal<readonly SportSectionRecord[] | null>(null);
  /**
   * Only null falls back to all sections. An emptied choice is an empty list and stays empty, so
   * removing the last section does not bring the others back.
   */
  protected readonly chosenSections = computed(() => this.choice() ?? loaded(this.overview)?.sections ?? []);

  protected readonly organizations = rxResource({
    params: () => {
      const overview = loaded(this.overview);
      // Without a loaded overview the params are undefined, which keeps the resource idle.
      // `isFirst` is true only while `choice` is null, so even choosing all the sections again by
      // hand counts as a later request.
      return overview && { season: overview.season?.id, sections: this.chosenSections(), isFirst: !this.choice() };
    },
    stream: ({ params: { season, sections, isFirst } }) => {
      // The first request names no week, so both of its limits are undefined. Once the user has
      // changed the sections, the request is bound to the current week.
      const week = isFirst ? null : instantsOf(isoWeekOf('actual'));
      return this.apiOrganizationsService
        .getOrganizationsStats(
          null,
          sections.map(({ id }) => id),
          null,
          isFirst,
          season,
          week?.from,
          week?.to,
        )
        .pipe(map(({ organizers }) => organizers ?? []));
    },
  });

  constructor() {
    usePage({ title: 'global.title.competitions' });
  }

  protected removeSection({ id }: SportSectionRecord): void {
    // The first removal starts from the full list: with A, B and C shown and `choice` still null,
    // removing B stores [A, C]. `filter` returns a new array, which is what makes the signal
    // notify its readers.
    this.choice.set(this.chosenSections().filter((section) => section.id !== id));
  }

  protected async addOrganizer(): Promise<void> {
    const created = await openAddOrganizationDialog(this.injector);
    if (created) await this.globalVars.navigate(competitionLink(created.id));
  }
}
