import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import type { SeasonRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { TeamService } from '@core/services/team.service';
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
    const season: SeasonRecord | undefined = inject(ActivatedRoute).snapshot.data['season'];
    const teamService = inject(TeamService);
    const { navbarTop, navbarBottom } = this.globalVars;
    inject(AppService).broadcast('setLayout', { t: 'teams' });
    teamService.setMeta(inject(Router).url, 'select', season);
    if (season) teamService.broadcast('change', { season });
    Object.assign(navbarTop, { title: 'global.common.teams', image: null, bgClass: 'bg-primary', backLink: false });
    Object.assign(navbarTop, { customLink: null, customBackLink: '', rightIcon: null, rightLink: null });
    Object.assign(navbarBottom, { status: true, activeItem: 'teams' });
  }
}
