/*
 * Shows a team's games through the shared games header, with a month as date range, and reports
 * the route's URL to the team service that also supplies the team id.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TeamService } from '@core/services/team.service';
import { GamesHeaderComponent } from '@features/games/shared/browser/games-header.component';

@Component({
  selector: 'app-team-games',
  imports: [GamesHeaderComponent],
  template: '<app-games-header dateRange="month" [teamId]="teamId" [teamPage]="true" />',
})
export class TeamGamesComponent {
  private readonly teamService = inject(TeamService);

  protected readonly teamId = this.teamService.getTeamId();

  constructor() {
    this.teamService.setMeta(inject(Router).url, 'games');
  }
}
