/*
 * Loads the teams and the standings of a group together and shows a league table or playoff ties,
 * depending on the type of the phase. The ids derived from the inputs form the request, and its
 * response feeds both `rows` and `ties`, of which the one that does not fit the phase stays empty.
 * A league appears only once `hasStarted` is true, which follows from the rows. Changes to games
 * or teams make the standings load again.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { forkJoin } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { loaded } from '@core/loaded';
import { followRecords, readAgain } from '@core/requests/record-changes';
import type { GameRecord, Id } from '@core/records';
import { servedResource } from '@core/served';
import { GamesWidgetComponent } from '@layout/widgets/games-widget/games-widget.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LeagueTableComponent } from '../../standings/league-table.component';
import { PlayoffTieComponent } from '../../standings/playoff-tie.component';
import { leagueRows, orderedTies } from '../../standings/standings';

/** Shows a group's league table or playoff ties, as the platform has computed them. */
@Component({
  selector: 'app-competition-group-clasification',
  imports: [AlertsComponent, GamesWidgetComponent, LeagueTableComponent, LoadStateComponent, PlayoffTieComponent],
  template: `
    @if (!standings.hasValue()) {
      <app-load-state [of]="standings" />
    } @else if (isPlayoff() || hasStarted()) {
      @if (!standings.value().teams.length) {
        <app-alerts type="info" mensaje="module.competition.no_teams_group" />
      } @else if (!isPlayoff()) {
        <app-league-table [rows]="rows()" [viewedTeams]="viewedTeams()" />
      }
      @for (tie of ties(); track $index) {
        <app-playoff-tie [tie]="tie" />
      }
    }
    @if (type() === 'public' && groupId()) {
      <app-games-widget class="by-clock" isClasification [groupId]="groupId()" [firstDate]="game()?.date" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-4);
    }
  `,
})
export class CompetitionGroupClasificationComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);

  /** Give either a game, expanded with `group.phase`, or a group and its phase. A game's two teams are emphasized. */
  readonly game = input<GameRecord | null>();
  readonly group = input<{ id: Id } | null>();
  readonly phase = input<{ id: Id; type?: string | null; competitionId: Id } | null>();
  /** The team to emphasize. */
  readonly teamId = input<Id | null>();
  /** "public" adds the group's games below. */
  readonly type = input<'default' | 'public'>('default');

  /**
   * The ids of a game take precedence over those of `group` and `phase`, which only fill in what
   * the game lacks.
   */
  protected readonly groupId = computed(() => this.game()?.groupId ?? this.group()?.id);
  /**
   * The phase is known only through the expanded `group` of a game, so a game without it needs the
   * `phase` input.
   */
  private readonly phaseId = computed(() => this.game()?.group?.phaseId ?? this.phase()?.id);
  private readonly competitionId = computed(() => this.game()?.competitionId ?? this.phase()?.competitionId);
  protected readonly isPlayoff = computed(() => (this.game()?.group?.phase ?? this.phase())?.type === 'playoff');
  /**
   * The two teams of a game take the place of `teamId`, which counts only when no game is given.
   */
  protected readonly viewedTeams = computed(() => {
    const [game, teamId] = [this.game(), this.teamId()];
    if (game) return [game.localTeamId, game.visitorTeamId];
    return teamId ? [teamId] : [];
  });

  protected readonly standings = servedResource('standings', {
    // The params stay undefined until all three ids are known. `isPlayoff` is not sent to the API,
    // but as a part of the params it makes a change of type count as another request.
    params: () => {
      const [group, competition, phase] = [this.groupId(), this.competitionId(), this.phaseId()];
      // The response has another shape once the phase has changed its type.
      return group && competition && phase ? { group, competition, phase, isPlayoff: this.isPlayoff() } : undefined;
    },
    // `forkJoin` emits once both requests have completed and fails if either does, so the template
    // never has standings without the list of teams.
    load: ({ group, competition, phase }) =>
      forkJoin({
        teams: this.apiCompetitionsService.getCompetitionPhaseGroupsTeams(group, competition, phase),
        response: this.apiCompetitionsService.getCompetitionPhaseGroupsStandings(group, competition, phase),
      }),
  });

  /**
   * An empty object stands in while nothing is loaded, so that the rows and ties can be computed
   * at any time.
   */
  private readonly response = computed(() => loaded(this.standings)?.response ?? {});
  protected readonly rows = computed(() => (this.isPlayoff() ? [] : leagueRows(this.response())));
  protected readonly ties = computed(() => (this.isPlayoff() ? orderedTies(this.response(), this.viewedTeams()) : []));
  /** Becomes true once a league has had a team in second place, and stays so. */
  protected readonly hasStarted = linkedSignal({
    source: this.rows,
    // While all teams share position 1 the table stays hidden, and positions 1, 2, 2 bring it up.
    // The previous value is kept, so rows that become empty during another load, or that end up
    // level again, do not take it away.
    computation: (rows, previous): boolean => !!previous?.value || rows.some((row) => row.teamPosition === 2),
  });

  /**
   * The positions come from the platform and are not computed here, so a changed result or team
   * shows only after another read.
   */
  constructor() {
    followRecords(['game', 'team'], () => readAgain(this.standings));
  }
}
