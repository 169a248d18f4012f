import { inject } from '@angular/core';
import { forkJoin, map, shareReplay } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import type { TeamListEntry } from '@core/records';
import { TeamService } from '@core/services/team.service';
import type { FilterOption } from '@shared/zaldek-table/table-settings';
import { teamOptions } from './filter-options';

/** Returns what loads the options of a team filter. They are requested once, when the filter is first opened. */
export function teamFilter(teams: Observable<TeamListEntry[]>): () => Observable<FilterOption[]> {
  const teamService = inject(TeamService);
  const options = forkJoin([inject(ApiSectionsService).getAllSections(), teams]).pipe(
    map(([sections, entries]) => teamOptions(entries, sections, (team) => teamService.getTeamGameName(team, true))),
    shareReplay(1),
  );
  return () => options;
}
