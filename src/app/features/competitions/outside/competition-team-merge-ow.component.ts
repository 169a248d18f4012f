/*
 * Pairs source teams with destination teams and sends the pairs to be merged. `lists` brings the
 * sections and seasons, which set the default filters; the filters and `integration` together
 * decide which `teams` are fetched. The user's pairs collect in `choices` and are dropped whenever
 * the teams change. `save` asks for confirmation, sends the pairs and reloads `lists`, which
 * starts the chain again.
 */
import { Component, effect, inject, Injector, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatOption, MatSelect } from '@angular/material/select';
import { forkJoin, map, of } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { loadSeasons } from '@communications/seasons-resource';
import { loaded } from '@core/loaded';
import type { Id, MergeSource, TeamMergeChoice, TeamsForMerge } from '@core/records';
import { usePage } from '@layout/use-page';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { rowEntries } from './outside-saving';

/** Merges teams that an outside source created into the club's own. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'competition-team-merge-ow',
  imports: [AlertsComponent, FormActionsComponent, FormFields, LoadStateComponent, MatOption, MatSelect],
  templateUrl: './competition-team-merge-ow.component.html',
  styleUrl: './outside-table.scss',
  styles: `
    .filters {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(160px, 1fr));
      gap: var(--space-4);
    }
  `,
})
export default class CompetitionTeamMergeOwComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly injector = inject(Injector);

  protected readonly lists = rxResource({
    stream: () =>
      forkJoin({ sections: this.apiSectionsService.getAllSections(), seasons: loadSeasons(this.apiSeasonsService) }),
  });
  protected readonly integration = signal<MergeSource>('owTeam');
  /**
   * Starts at the first section, or undefined if there is none. The user can pick another, but a
   * fresh load of `lists` puts the default back.
   */
  protected readonly section = linkedSignal(() => loaded(this.lists)?.sections.at(0)?.id);
  protected readonly season = linkedSignal(() => loaded(this.lists)?.seasons.shown?.id);

  protected readonly teams = rxResource({
    // While the lists are not loaded this gives no params, and a resource whose params are
    // undefined stays idle. Once loaded, a change of season, section or integration makes a new
    // object and so a new request.
    params: () => loaded(this.lists) && { season: this.season(), section: this.section(), target: this.integration() },
    // With no season or no section the result is two empty lists, without a request. Missing lists
    // in an answer become empty too, so the rest of the code can rely on arrays.
    stream: ({ params: { season, section, target } }) =>
      season && section
        ? this.apiCompetitionsService
            .getMergeTeams(season, section, target)
            .pipe(map(({ srcTeams, dstTeams }) => ({ srcTeams: srcTeams ?? [], dstTeams: dstTeams ?? [] })))
        : of<TeamsForMerge>({ srcTeams: [], dstTeams: [] }),
  });
  protected readonly choices = rowEntries<TeamMergeChoice>();
  /**
   * With no pair chosen there is nothing unsaved.
   */
  protected readonly sending = submission(null, { isChanged: () => this.choices.all().length > 0 });

  constructor() {
    usePage({ title: 'module.competition.merge_teams', backLink: true, customLink: null });
    // The choices belong to the list on which they were made.
    effect(() => {
      // Called only so that the effect depends on `teams`; the result is not needed.
      loaded(this.teams);
      this.choices.clear();
    });
  }

  protected isTakenElsewhere(srcId: Id, dstId: Id): boolean {
    // A row's own choice does not count. If source 7 is paired with 3, the answer for source 8 and
    // 3 is true, but for 7 and 3 it is false.
    return this.choices.all().some((choice) => choice.dstId === dstId && choice.srcId !== srcId);
  }

  protected onTeamSelected(srcId: Id, dstId: Id | null): void {
    // Keyed by the source team, so a second pick for it replaces the first, and an empty pick
    // removes the pair.
    this.choices.set(srcId, dstId ? { dstId, srcId } : null);
  }

  protected async save(teams: TeamsForMerge): Promise<void> {
    // Taken before the dialog opens, so the pairs that are sent are the ones whose count the user
    // confirmed.
    const mergeTeams = this.choices.all();
    // `busy` is tested first, so no second dialog opens while a save is running.
    if (
      this.sending.busy() ||
      !(await openConfirmDialog(this.injector, { type: 'merge-teams', count: mergeTeams.length }))
    )
      return;
    // A failed request ends here with `choices` untouched, so the user can try again without
    // pairing the teams anew.
    if (
      !(await this.sending.run(() => this.apiCompetitionsService.mergeTeams({ mergeTeams, teams }, this.integration())))
    )
      return;
    showSuccess(this.injector);
    // New lists give `teams` new params even if season and section stay the same. The teams are
    // thus fetched again, and the effect clears the pairs.
    this.lists.reload();
  }
}
