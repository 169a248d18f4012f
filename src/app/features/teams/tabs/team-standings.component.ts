/*
 * Loads the competition groups of the current team, lets the user switch between them and hands
 * the chosen one to the standings table. The choice is a writable signal derived from the loaded
 * list, and the template branches on it: a choice shows the table, a loaded list without a choice
 * shows the alert, and anything else shows the load state.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import { ActivatedRoute, Router } from '@angular/router';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { TeamGroupEntry } from '@core/records';
import { servedResource } from '@core/served';
import { TeamService } from '@core/services/team.service';
import { CompetitionGroupClasificationComponent } from '@features/games/shared/standings/competition-group-clasification.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';

/** Shows the standings of one of the competition groups that the team plays in. */
@Component({
  selector: 'app-team-standings',
  imports: [
    AlertsComponent,
    CompetitionGroupClasificationComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
  ],
  template: `
    @if (currentPhaseGroup(); as current) {
      <header>
        @if (!admin) {
          <h2>{{ 'module.teams.classification_and_result' | translate }}</h2>
        }
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'module.teams.phase_group' | translate }}</mat-label>
          <mat-select [(value)]="currentPhaseGroup">
            @for (choice of phaseGroups.value(); track choice) {
              <mat-option [value]="choice">{{ choice.group.phase?.title }} - {{ choice.group.title }}</mat-option>
            }
          </mat-select>
        </mat-form-field>
      </header>
      <app-competition-group-clasification
        type="public"
        [group]="current.group"
        [phase]="current.group.phase"
        [teamId]="teamId"
      />
    } @else if (phaseGroups.hasValue()) {
      <app-alerts mensaje="module.teams.no_group_team" />
    } @else {
      <app-load-state [of]="phaseGroups" />
    }
  `,
  styles: `
    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-4);
      margin-block: var(--space-4);
    }

    mat-form-field {
      flex: 0 1 360px;
    }

    @media (max-width: 959.98px) {
      h2 {
        display: none;
      }

      mat-form-field {
        flex-grow: 1;
      }
    }
  `,
})
export class TeamStandingsComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly teamService = inject(TeamService);

  protected readonly teamId = this.teamService.getTeamId();
  /**
   * Route data without an admin entry reads as false, and the heading is then shown.
   */
  protected readonly admin = !!inject(ActivatedRoute).snapshot.data['admin'];
  protected readonly phaseGroups = servedResource('phaseGroups', {
    load: () => this.apiTeamsService.getTeamsCompetitionInfo(this.teamId, true),
  });
  /**
   * The select writes to this signal directly, and a new list recomputes it.
   */
  protected readonly currentPhaseGroup = linkedSignal<TeamGroupEntry[], TeamGroupEntry | undefined>({
    // A list that has not loaded or has failed counts as empty. That also clears the choice, so
    // the next list starts again at its first group.
    source: () => (this.phaseGroups.hasValue() ? this.phaseGroups.value() : []),
    // Matches by group id, because a new list brings new objects and the select compares options
    // by identity. With group 7 chosen, a new list of 5 and 7 selects its own entry for 7, a list
    // of 5 and 6 falls back to 5, and an empty one gives undefined.
    computation: (entries, previous) =>
      entries.find(({ group }) => group.id === previous?.value?.group.id) ?? entries.at(0),
  });

  constructor() {
    this.teamService.setMeta(inject(Router).url, 'standings');
  }
}
