import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { TeamService } from '@core/services/team.service';
import { ComingSoonComponent } from '@shared/feedback/coming-soon.component';

/** A tab of a team's page whose screen is still to come. */
@Component({ selector: 'app-team-tab', imports: [ComingSoonComponent], template: '<app-coming-soon />' })
export class TeamTabComponent {
  constructor() {
    inject(TeamService).setMeta(inject(Router).url, inject(ActivatedRoute).snapshot.data['meta']);
  }
}
