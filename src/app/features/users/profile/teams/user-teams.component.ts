import { Component, inject, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, UserTeamEntry } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { usePersonPage } from '../../person/person';
import { SportPositions } from '../../sports-data/sport-positions.service';
import { UserTeamsInfoComponent } from './user-teams-info.component';

/** A card for each of a person's teams in the current season. */
@Component({
  selector: 'app-user-teams',
  imports: [AlertsComponent, LoadStateComponent, UserTeamsInfoComponent],
  providers: [SportPositions],
  template: `
    @if (entries.hasValue()) {
      @for (entry of entries.value(); track $index) {
        <app-user-teams-info [teamId]="idOf(entry.team)" [userInfo]="entry" />
      } @empty {
        <app-alerts type="info" mensaje="module.user.no_teams" />
      }
    } @else {
      <app-load-state [of]="entries" />
    }
  `,
  styleUrl: '../../person/person.scss',
})
export class UserTeamsComponent {
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly user = usePersonPage('module.games.my_teams').user;

  protected readonly entries = resource({
    loader: async (): Promise<UserTeamEntry[]> => {
      const season = await this.apiSeasonsService.getSeasonToShow();
      if (!season) return [];
      return Object.values(
        await firstValueFrom(this.apiTeamsService.getAllTeamsFromUser(season.id, this.user.id, false, this.clubId)),
      );
    },
  });

  /** Some responses name the id `teamId`. */
  protected idOf(team: { id?: Id; teamId?: Id }): Id {
    return team.id ?? team.teamId ?? '-1';
  }
}
