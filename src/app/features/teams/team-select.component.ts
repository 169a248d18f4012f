/*
 * Opens the team selection: sets up the page, reports its address and season to the team service,
 * and shows either the mobile list or a placeholder. All of this happens once, in the constructor,
 * from the route's snapshot.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import type { SeasonRecord } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { usePage } from '@layout/use-page';
import { TeamsAsideComponent } from '@layout/widgets/teams-aside/teams-aside.component';
import { ComingSoonComponent } from '@shared/feedback/coming-soon.component';

/** The way to the club's teams. On a phone it holds the list that stands beside it elsewhere. */
@Component({
  selector: 'app-team-select',
  imports: [ComingSoonComponent, TeamsAsideComponent],
  template: `
    @if (globalVars.isMobile()) {
      <app-teams-aside type="mobileList" />
    } @else {
      <app-coming-soon />
    }
  `,
})
export class TeamSelectComponent {
  protected readonly globalVars = inject(GlobalVars);

  constructor() {
    // The resolver of this route yields undefined if the season cannot be loaded, so the page must
    // also open without one.
    const season: SeasonRecord | undefined = inject(ActivatedRoute).snapshot.data['season'];
    const teamService = inject(TeamService);
    usePage({ layout: 'teams', title: 'global.common.teams', backLink: false, bottomItem: 'teams' });
    teamService.setMeta(inject(Router).url, 'select', season);
    // Without a season there is nothing to announce, and listeners do not get a change that lacks
    // it.
    if (season) teamService.broadcast('change', { season });
  }
}
