import { inject } from '@angular/core';
import { catchError, forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, TeamRecord } from '@core/records';
import { TeamService } from '@core/services/team.service';
import type { CodeNames } from '../../shared/accounting-label-cell.component';

export interface TeamChoice {
  id: Id;
  /** The club's own name for it. */
  name: string;
  /** The name with its season and, in a club of several sections, its section. */
  label: string;
  team: TeamRecord;
}

/** What the selector filters of a movement table offer. */
export interface FilterChoices {
  savings: string[];
  categories: string[];
  sections: string[];
  /** Null if the teams could not be loaded. */
  teams: TeamChoice[] | null;
  methods: CodeNames;
}

/** A lookup that fails leaves its filter without options, but must not keep the movements away. */
const orNull = <T>(request: Observable<T>) => request.pipe(catchError(() => of(null)));

const namesOf = (records: { name: string }[] | null) => [...new Set(records?.map(({ name }) => name))];

/** Returns the request for the filters' options. Members may not read the categories. */
export function filterChoices({ withCategories = true } = {}): Observable<FilterChoices> {
  const api = inject(ApiAccountingService);
  const teamService = inject(TeamService);
  return forkJoin({
    savings: orNull(api.getAllSavings()),
    categories: withCategories ? orNull(api.getAllCategories()) : of(null),
    sections: orNull(inject(ApiSectionsService).getAllSections()),
    teams: orNull(inject(ApiTeamsService).getClubTeams()),
    methods: orNull(inject(ApiPaymentService).getPaymentConfigAsMap()),
  }).pipe(
    map(({ savings, categories, sections, teams, methods }) => ({
      savings: namesOf(savings),
      categories: namesOf(categories?.flatMap((parent) => [parent, ...(parent.children ?? [])]) ?? null),
      sections: namesOf(sections),
      methods: methods ?? new Map(),
      teams:
        sections &&
        teams &&
        teams.flatMap(({ teamId, sectionId, team }) => {
          const section = sections.find(({ id }) => id === sectionId);
          if (!section) return [];
          const name = teamService.getTeamGameName(team, true) ?? '';
          const label = `${name}  (${team.season?.title ?? ''})  ${sections.length > 1 ? `(${section.name})` : ''}`;
          return { id: teamId, name, label, team };
        }),
    })),
  );
}
