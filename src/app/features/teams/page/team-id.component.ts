/*
 * Draws the frame of a team's page, with a header, a favourite button and the tabs above the
 * routed content. Team, section and names are read once on creation and are plain fields, so they
 * do not follow a later change of the held team. Only the favourite state is reactive, fed by a
 * request for the followed teams. The constructor sets up the page and broadcasts season and
 * section, and the category is loaded after the first render.
 */
import { afterNextRender, Component, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import { firstValueFrom } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';
import { favouriteTeams } from '@layout/widgets/teams-aside/favourite-teams';

/** The page of one team: its header and its tabs. The router creates it anew, with its tab, for another team. */
@Component({
  selector: 'app-team-id',
  imports: [NavbarTabsComponent, RouterOutlet, TranslatePipe],
  template: `
    <header [style.--picture]="picture">
      <div>
        <h1>{{ title }}</h1>
        <p>{{ headerName }}</p>
      </div>
      @if (showButton) {
        <button type="button" [attr.aria-pressed]="teamFav()" (click)="favourites.toggle(team.id)">
          <i class="fa-star" [class]="teamFav() ? 'fas' : 'far'" aria-hidden="true"></i>
          {{ 'global.common.favorite' | translate }}
        </button>
      }
    </header>
    <app-navbar-tabs [navbar]="navbarTeam" />
    <router-outlet />
  `,
  styleUrl: './team-id.component.scss',
})
export class TeamIdComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly clubsService = inject(ClubsService);
  private readonly teamService = inject(TeamService);
  protected readonly picture = `url(${inject(ImagesService).getUrlImagesFromClub().teamHeader})`;

  /** The route's guard has loaded it. */
  protected readonly team = this.teamService.getData()!;
  private readonly section = this.clubsService.findSectionById(this.team.sectionId ?? '');
  private readonly displayName = this.teamService.getCustomTeamName(this.team, true);
  /** A rival that is known only from competitions has no name of its own choosing. */
  protected readonly title = this.team.editableName || this.displayName;
  protected readonly headerName = this.getHeaderName();
  /**
   * The admin tabs need both a club administrator and a team with an owner. An administrator who
   * looks at a rival's team gets the ordinary ones.
   */
  protected readonly navbarTeam =
    inject(AuthService).isClubAdministrator() && this.team.owner ? 'navbarTeamAdmin' : 'navbarTeam';

  /**
   * The app build has no favourite button.
   */
  protected readonly showButton = !environment.app;
  private readonly followed = rxResource({ stream: () => this.apiAuthService.getFavTeams() });
  /**
   * While the request runs, or after it has failed, the list is empty and the team does not count
   * as followed by it.
   */
  protected readonly favourites = favouriteTeams(() => (this.followed.hasValue() ? this.followed.value() : []));
  protected readonly teamFav = computed(() => this.favourites.has(this.team.id));

  constructor() {
    const title = this.displayName;
    usePage({ layout: 'teams', title, backLink: false, customBackLink: '/team/select', bottomItem: 'teams' });
    // Listeners learn the team's context here. A section that the club does not know is sent as
    // null.
    this.teamService.broadcast('change', { season: this.team.season, section: this.section ?? null });
    // The page does not show the category, so nothing waits for it.
    afterNextRender(() => this.loadCategory().catch(() => undefined));
  }

  /** The section name is omitted if the club has only one section. */
  private getHeaderName(): string {
    // In a club with two sections the line reads "Football - 2024/25", and with one section just
    // "2024/25". A team whose section is not found also shows the season alone.
    const season = this.team.season?.title ?? '';
    const hasSeveral = (this.clubsService.getClubData()?.section?.length ?? 0) > 1;
    return hasSeveral && this.section ? `${this.section.name} - ${season}` : season;
  }

  private async loadCategory(): Promise<void> {
    // Only the first competition entry counts. A team without one, or whose group has no phase,
    // keeps its category as it was.
    const [entry] = await this.apiTeamsService.getTeamsCompetitionInfo(this.team.id);
    const competitionId = entry?.group.phase?.competitionId;
    if (!competitionId) return;
    // This changes the team object in place and no signal, so nothing is drawn again because of
    // it.
    this.team.category = (await firstValueFrom(this.apiCompetitionsService.getCompetition(competitionId))).name;
  }
}
