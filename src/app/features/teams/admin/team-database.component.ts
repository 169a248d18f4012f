import { afterNextRender, Component, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { pathOf } from '@core/back-history';
import { AppService } from '@core/services/app.service';
import { TeamService } from '@core/services/team.service';
import { slotOf } from '@layout/guards/route-parameters';
import { HeldRecords } from '@layout/guards/held-records.service';
import { listTab } from '@layout/table-tabs/table-tab';
import { TableTabsComponent } from '@layout/table-tabs/table-tabs.component';
import { TeamListComponent } from './list/team-list.component';
import { teamTab } from './team-tab';

/** The workspace: the team list in the first tab, and one team in each further tab. */
@Component({
  selector: 'app-team-database',
  imports: [TableTabsComponent],
  template: '<app-table-tabs [tableTab]="list" />',
})
export default class TeamDatabaseComponent {
  private readonly appService = inject(AppService);
  private readonly injector = inject(Injector);
  private readonly route = inject(ActivatedRoute);
  private readonly heldRecords = inject(HeldRecords);
  private readonly router = inject(Router);
  private readonly teamService = inject(TeamService);

  protected readonly list = listTab('global.title.teams', '../list', TeamListComponent);

  constructor() {
    this.openLinkedTeam();
    // The account menu also links to teams while the workspace is open. Only a tab's own navigation has `pos`.
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd && !this.route.snapshot.queryParams['pos']) this.openLinkedTeam();
    });
  }

  /** A link to a team's page opens a tab for it, because those pages are only drawn inside one. */
  private openLinkedTeam(): void {
    const { firstChild, fragment } = this.route.snapshot;
    const team = firstChild && this.teamService.getData(slotOf(firstChild));
    if (!team) return;
    // The guard has put the team into the list's slot.
    this.teamService.setData(null, slotOf(firstChild));
    this.teamService.setUrl(`/admin/teams/list/${team.id}/roster`);
    const [, page] = pathOf(this.router.url).split(`/list/${team.id}`);
    const tab = {
      ...teamTab(team, this.teamService.getCustomTeamName(team, true) ?? '', page),
      params: { fragment: fragment ?? undefined },
      readTeam: this.heldRecords.isNew(team) ? team : undefined,
    };
    afterNextRender(() => this.appService.broadcast('addNewTab', tab), { injector: this.injector });
  }
}
