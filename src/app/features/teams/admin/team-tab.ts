import type { HeldTeam } from '@core/services/team.service';
import type { TableTab } from '@layout/table-tabs/table-tab';
import { TeamModifyComponent } from './team-modify.component';

/** Returns the workspace tab of a team. `page` is the path below the team at which it opens, such as "/report". */
export function teamTab(team: HeldTeam, title: string, page = ''): TableTab<HeldTeam> {
  const url = `./${team.id}${page}`;
  return { title, type: 'team', iconType: 'team', url, data: team, renderComponent: TeamModifyComponent, fixed: false };
}
