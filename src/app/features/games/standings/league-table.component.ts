/*
 * Prepares ranked rows for the template: which figures get a column, and one line per row with the
 * team's name and two flags. Both results are computed from the inputs, so they follow a new set
 * of rows or viewed teams.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { injectTeamPageRule } from '../shared/team-club';
import type { LeagueRow } from './standings';

/**
 * The order here is the order of the columns. Each key is also the name of a field of the row.
 */
const figures = [
  { key: 'gamesPlayed', title: 'global.table.headers.PJ' },
  { key: 'gamesWon', title: 'global.table.headers.PG' },
  { key: 'gamesDrawn', title: 'global.table.headers.PE' },
  { key: 'gamesLost', title: 'global.table.headers.PP' },
  { key: 'pointsScored', title: 'global.table.headers.PF' },
  { key: 'pointsReceived', title: 'global.table.headers.PC' },
  { key: 'rankingPoints', title: 'global.table.headers.PTS' },
] as const;

/** A plain table, because the admin area's data table is not rendered on the server and is too heavy for visitors. */
@Component({
  selector: 'app-league-table',
  imports: [AppLinkDirective, LazyLoadImageDirective, TranslatePipe],
  templateUrl: './league-table.component.html',
  styleUrl: './league-table.component.scss',
})
export class LeagueTableComponent {
  private readonly teamService = inject(TeamService);
  /**
   * Has to be set up in a field initializer, because the rule injects its services.
   */
  private readonly hasPage = injectTeamPageRule();

  readonly rows = input.required<readonly LeagueRow[]>();
  readonly viewedTeams = input<readonly Id[]>([]);

  /**
   * One drawn game in any row brings the column back for the whole table. With no rows at all it
   * is left out.
   */
  protected readonly columns = computed(() => {
    const hasDraws = this.rows().some(({ gamesDrawn }) => gamesDrawn > 0);
    return figures.filter(({ key }) => hasDraws || key !== 'gamesDrawn');
  });
  /**
   * The spread keeps `teamPosition` as it was given, so gaps in the numbering survive.
   */
  protected readonly lines = computed(() =>
    this.rows().map((row) => ({
      ...row,
      teamName: this.teamService.getTeamGameName(row.team, true),
      isGameTeam: this.viewedTeams().includes(row.teamId),
      hasPage: this.hasPage(row.team),
    })),
  );
}
