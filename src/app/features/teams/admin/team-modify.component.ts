/*
 * Draws the inside of a team's tab, a bar of page links above a router outlet. The team is taken
 * once from the tab's slot, while the sections are requested. The bar waits for their arrival, and
 * the load state stands in its place until then. The user's role picks the schema of the bar, and
 * the role and the team's section then filter it.
 */
import { Component, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { ApiSectionsService } from '@communications/api-sections.service';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { GlobalTabsService } from '@layout/navbar-tabs/global-tabs.service';
import { RecordTabBarComponent } from '@layout/table-tabs/record-tab-bar.component';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';

const competitionTabs = ['games', 'standings'];
/** An accountant would be refused there, and lose every open tab with the page. */
const staffTabs = ['attendance-list', 'injuries'];

/** The content of a team's tab: the bar of its pages, and the chosen page. */
@Component({
  selector: 'app-team-modify',
  imports: [LoadStateComponent, RecordTabBarComponent, RouterOutlet],
  template: `
    @if (sections.hasValue()) {
      <app-record-tab-bar [base]="'./' + team.id" [tabs]="tabs()" />
    } @else {
      <app-load-state [of]="sections" size="small" />
    }
    <router-outlet />
  `,
})
export class TeamModifyComponent {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly authService = inject(AuthService);
  private readonly teamService = inject(TeamService);
  private readonly isStaff = this.authService.isClubAdministrator() || this.authService.isCoachClub();
  private readonly schemaName = this.authService.isClubAdministrator()
    ? 'navbarTeamAdminEdit'
    : 'navbarTeamAdminEditCoach';
  private readonly schema = inject(GlobalTabsService).schemaNavTabs[this.schemaName];

  /**
   * The slot must be filled before this component is created, because the constructor and the
   * template read the team without a check.
   */
  protected readonly team = this.teamService.getData(injectSlot()())!;
  protected readonly sections = rxResource({ stream: () => this.apiSectionsService.getAllSections() });

  /** In the admin area the section decides about games and standings, and only the injuries depend on a club module. */
  protected readonly tabs = computed(() => {
    // A team whose section is not in the list gets undefined here, and so loses games and
    // standings just like one whose section has no competition.
    const hasCompetition = this.sections.value()?.find(({ id }) => id === this.team.sectionId)?.hasCompetition;
    return this.schema
      .filter(({ id }) => hasCompetition || !competitionTabs.includes(id))
      .filter(({ id }) => this.isStaff || !staffTabs.includes(id))
      .map((tab) => (tab.id === 'injuries' ? tab : { ...tab, module: null }));
  });

  constructor() {
    // "Juniors" in the season "2024/25" gives "Juniors 2024/25", and a missing part leaves no
    // stray space.
    const name = this.teamService.getCustomTeamName(this.team, true);
    usePage({ title: [name, this.team.season?.title].filter(Boolean).join(' ') }, { evenIfEmbedded: true });
  }
}
