import { inject, Injectable } from '@angular/core';
import { forkJoin, map, shareReplay } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { TeamService } from '@core/services/team.service';
import { methodNames } from '../rows/method-names';
import { nameOption } from '../rows/movement-columns';
import type { FilterLists } from '../rows/movement-columns';

const optionsOf = (records: readonly { name: string }[]) =>
  [...new Set(records.map(({ name }) => name))].map(nameOption);

/** What the filters of the club's movements offer. The tabs share the lists, each of which is loaded when first needed. */
@Injectable()
export class ClubChoices implements FilterLists {
  private readonly accounting = inject(ApiAccountingService);
  private readonly teamService = inject(TeamService);
  private readonly allSections = inject(ApiSectionsService).getAllSections().pipe(shareReplay(1));

  readonly methods = methodNames();
  private readonly allSavings = this.accounting.getAllSavings().pipe(map(optionsOf), shareReplay(1));
  private readonly allCategories = this.accounting.getAllCategories().pipe(
    map((parents) => optionsOf(parents.flatMap((parent) => [parent, ...(parent.children ?? [])]))),
    shareReplay(1),
  );
  private readonly allTeams = forkJoin([this.allSections, inject(ApiTeamsService).getClubTeams()]).pipe(
    map(([sections, teams]) =>
      teams.flatMap(({ sectionId, team }) => {
        const section = sections.find(({ id }) => id === sectionId);
        if (!section) return [];
        const name = this.teamService.getTeamGameName(team, true) ?? '';
        const label = `${name}  (${team.season?.title ?? ''})  ${sections.length > 1 ? `(${section.name})` : ''}`;
        return { nameValue: label, searchValue: team.editableName || team.name };
      }),
    ),
    shareReplay(1),
  );

  readonly savings = () => this.allSavings;
  readonly categories = () => this.allCategories;
  readonly sections = () => this.allSections.pipe(map(optionsOf));
  readonly teams = () => this.allTeams;
}
