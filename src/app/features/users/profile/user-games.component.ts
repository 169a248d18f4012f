/*
 * Turns a person's team entries into ids and hands them to the games browser, showing a load state
 * until the entries have a value.
 */
import { Component, computed } from '@angular/core';
import { servedResource } from '@core/served';
import { GamesHeaderComponent } from '@features/games/shared/browser/games-header.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { injectPerson } from '../person/person';
import { teamEntriesReader, teamIdOf } from './user-team-entries';

/** The games of the teams that the profile lists. */
@Component({
  selector: 'app-user-games',
  imports: [GamesHeaderComponent, LoadStateComponent],
  template: `
    @if (teamIds(); as ids) {
      <app-games-header dateRange="month" showTitle="hide" [teamIds]="ids" />
    } @else {
      <app-load-state [of]="entries" />
    }
  `,
})
export default class UserGamesComponent {
  protected readonly entries = servedResource('userTeams', { load: teamEntriesReader(injectPerson().user.id) });
  /**
   * Null means that there is no data yet. An empty array counts as true in the template, so a
   * person without teams gets the games header with no ids, not the load state.
   */
  protected readonly teamIds = computed(() => (this.entries.hasValue() ? this.entries.value().map(teamIdOf) : null));
}
