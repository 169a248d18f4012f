/*
 * Shows the publications feed, narrowed to one team by the id that the team service gives on
 * creation.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TeamService } from '@core/services/team.service';
import { PublicationsComponent } from '@features/publications/shared/feed/publications.component';

@Component({
  selector: 'app-team-publications',
  imports: [PublicationsComponent],
  template: '<app-publications PublicationColumns="true" [filterTeam]="teamId" />',
})
export default class TeamPublicationsComponent {
  private readonly teamService = inject(TeamService);

  protected readonly teamId = this.teamService.getTeamId();

  constructor() {
    // The page's metadata is set once, for the URL at the time of creation.
    this.teamService.setMeta(inject(Router).url, 'publications');
  }
}
