import { Component, computed, inject, Injector, input, resource, runInInjectionContext } from '@angular/core';
import type { OnInit, ResourceRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, TeamInfoRecord, TeamRecord, UserTeamEntry } from '@core/records';
import { served } from '@core/served';
import { TeamService } from '@core/services/team.service';
import { GamesWidgetBoxComponent } from '@layout/widgets/games-widget/games-widget-box.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { SportPositions } from '../../sports-data/sport-positions.service';

/** The pages of a team, by the id of their tab. The platform names those that have nothing to show. */
const pages = [
  { id: 'games', text: 'global.common.calendar' },
  { id: 'publications', text: 'global.common.publications' },
  { id: 'photos', text: 'global.common.photos' },
  { id: 'videos', text: 'global.common.videos' },
];

type TeamCard = TeamInfoRecord & {
  ownPosition: string;
  tutoredPositions: string[];
  season?: string;
  pages: typeof pages;
};

/** One team of a person: their place in it, its standing and results, and its latest and next games. */
@Component({
  selector: 'app-user-teams-info',
  imports: [AppLinkDirective, GamesWidgetBoxComponent, LoadStateComponent, TranslatePipe],
  templateUrl: './user-teams-info.component.html',
  styleUrl: '../../person/person.scss',
})
export class UserTeamsInfoComponent implements OnInit {
  private readonly injector = inject(Injector);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly sportPositions = inject(SportPositions);
  private readonly teamService = inject(TeamService);

  readonly teamId = input.required<Id>();
  readonly userInfo = input.required<UserTeamEntry>();

  protected readonly name = computed(() => this.teamService.getCustomTeamName(this.userInfo().team, true));
  protected readonly address = computed(() => `/team/${this.teamId()}`);
  protected card!: ResourceRef<TeamCard | undefined>;

  /** The resource's name on the page needs the team's id, which the constructor does not have. */
  ngOnInit(): void {
    this.card = runInInjectionContext(this.injector, () =>
      resource({
        ...served(`userTeam${this.teamId()}`),
        params: this.userInfo,
        loader: ({ params }) => this.load(params),
      }),
    );
  }

  private async load(entry: UserTeamEntry): Promise<TeamCard> {
    const { seasonId, season_id = seasonId, sectionId }: TeamRecord & { season_id?: Id } = entry.team;
    const positionOf = (member: Pick<UserTeamEntry, 'player'>) =>
      this.sportPositions.titleOf(sectionId, member.player?.position);
    const [summary, seasons, hidden, ownPosition, tutoredPositions] = await Promise.all([
      firstValueFrom(this.apiTeamsService.getTeamInfo(this.teamId())),
      firstValueFrom(this.apiSeasonsService.getSeasons()),
      this.apiClubsService.getNavTabsToDelete('team', this.teamId()).catch((): string[] => []),
      positionOf(entry),
      Promise.all((entry.tutelage ?? []).map(positionOf)),
    ]);
    const season = seasons.find(({ id }) => id === season_id)?.title;
    return { ...summary, ownPosition, tutoredPositions, season, pages: pages.filter(({ id }) => !hidden.includes(id)) };
  }
}
