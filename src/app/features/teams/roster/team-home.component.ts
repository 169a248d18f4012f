/*
 * Prepares the public page of the team that TeamService holds at creation. The team goes to
 * teamRoster together with two row builders that return the same PersonRow shape, so players and
 * coaches can share the card and table components. The fields depend on their order: team comes
 * first, then the rights and the roster drawn from it, and last the lists that use both.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@core/services/auth.service';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AddMemberLinkComponent } from './add-member-link.component';
import { PersonCardComponent } from './person-card.component';
import { coachRow, playerRow } from './public-rows';
import { RosterTableComponent } from './roster-table.component';
import { teamRoster } from './team-roster';

/** The public roster: two tables, or two grids of cards for a featured team. */
@Component({
  selector: 'app-team-home',
  imports: [
    AddMemberLinkComponent,
    AlertsComponent,
    LazyLoadImageDirective,
    LoadStateComponent,
    PersonCardComponent,
    RosterTableComponent,
    TranslatePipe,
  ],
  templateUrl: './team-home.component.html',
  styleUrl: './team-home.component.scss',
})
export default class TeamHomeComponent {
  private readonly authService = inject(AuthService);
  private readonly teamService = inject(TeamService);

  /**
   * Read once, and asserted to exist: the team must be in the service before this component is
   * created, since the initializers below read its properties at once.
   */
  protected readonly team = this.teamService.getData()!;
  /** The server renders for a visitor, who may read less. */
  protected readonly isSignedIn = this.authService.isLoggedIn();
  /** The standings also lead to the teams of other clubs, and to those that the club has deleted. */
  protected readonly canAdd = this.team.owner && (this.authService.isAdministrator() || this.authService.isCoach());
  protected readonly picture =
    this.team.imageId && inject(ImagesService).getTeamUrlImageLarge(this.team.imageId, this.team.id);

  /**
   * Must stay a field initializer, because teamRoster calls inject(), which works only in an
   * injection context.
   */
  private readonly roster = teamRoster(this.team, playerRow, coachRow);
  /**
   * The constant assertion keeps each kind as the literal 'player' or 'coach', which the inputs of
   * the cards and tables demand. A plain array would widen it to string.
   */
  protected readonly lists = [
    {
      kind: 'player',
      members: this.roster.players,
      heading: 'global.common.players',
      none: this.canAdd ? 'module.teams.no_players' : 'module.teams.no_players_active',
    },
    {
      kind: 'coach',
      members: this.roster.coaches,
      heading: 'module.teams.technical_body',
      none: 'module.teams.no_coaches',
    },
  ] as const;

  constructor() {
    this.teamService.setMeta(inject(Router).url, 'home');
  }
}
