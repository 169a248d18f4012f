/*
 * Lists a person's teams with one card for each entry, a notice if there are none, and a load
 * state until the list has a value. The position service is provided here, so the cards share one
 * instance that lives as long as this page.
 */
import { Component } from '@angular/core';
import { servedResource } from '@core/served';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { usePersonPage } from '../../person/person';
import { SportPositions } from '../../sports-data/sport-positions.service';
import { teamEntriesReader, teamIdOf } from '../user-team-entries';
import { UserTeamsInfoComponent } from './user-teams-info.component';

/** A card for each of a person's teams in the current season. */
@Component({
  selector: 'app-user-teams',
  imports: [AlertsComponent, LoadStateComponent, UserTeamsInfoComponent],
  providers: [SportPositions],
  template: `
    @if (entries.hasValue()) {
      @for (entry of entries.value(); track $index) {
        <app-user-teams-info [teamId]="idOf(entry)" [userInfo]="entry" />
      } @empty {
        <app-alerts type="info" mensaje="module.user.no_teams" />
      }
    } @else {
      <app-load-state [of]="entries" />
    }
  `,
  styleUrl: '../../person/person.scss',
})
export default class UserTeamsComponent {
  /**
   * The profile's games page uses the same resource name with the same reader, so a change to the
   * data loaded under this name concerns both.
   */
  protected readonly entries = servedResource('userTeams', {
    load: teamEntriesReader(usePersonPage('module.games.my_teams').user.id),
  });
  protected readonly idOf = teamIdOf;
}
