/*
 * Frames a team's page with a header, a tab bar and the outlet for the tab's content. The team is
 * read from the team service once, at construction, and the section, header text, tabs and title
 * all derive from that snapshot. Without a team just the outlet is rendered.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';

/** The page of one team: its head and its tabs. */
@Component({
  selector: 'app-team-id',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `
    @if (team) {
      <header [style.--picture]="picture">
        <h1>{{ team.editableName }}</h1>
        <p>{{ headerName }}</p>
      </header>
      <app-navbar-tabs [navbar]="tabs" />
    }
    <router-outlet />
  `,
  styleUrl: './team-id.component.scss',
})
export class TeamIdComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly teamService = inject(TeamService);

  /** The route's guard has loaded it. */
  protected readonly team = this.teamService.getData();
  private readonly section = this.clubsService.findSectionById(this.team?.sectionId ?? '');
  /**
   * Has to follow team and section, since getHeaderName() reads both while the fields are being
   * initialised.
   */
  protected readonly headerName = this.getHeaderName();
  protected readonly picture = `url(${inject(ImagesService).getUrlImagesFromClub().teamHeader})`;
  protected readonly tabs =
    inject(AuthService).isClubAdministrator() && this.team?.owner ? 'navbarTeamAdmin' : 'navbarTeam';

  constructor() {
    const title = (this.team && this.teamService.getCustomTeamName(this.team, true)) ?? '';
    usePage({ layout: 'teams', title, bottomItem: 'teams' });
    // The layout is set up even without a team, with an empty title, but there is then no season
    // to broadcast.
    if (!this.team) return;
    this.teamService.broadcast('change', { season: this.team.season, section: this.section ?? null });
  }

  /** A club with a single section need not name it. */
  private getHeaderName(): string {
    // With two sections, a team of Futsal in season 2024 gives "Futsal - 2024". With one section,
    // or if the team's section is not found, the season title stands alone.
    const season = this.team?.season?.title ?? '';
    const hasSeveral = (this.clubsService.getClubData()?.section?.length ?? 0) > 1;
    return hasSeveral && this.section ? `${this.section.name} - ${season}` : season;
  }
}
