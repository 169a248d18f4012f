/*
 * Supplies the choices for the column filters of the club's movements: payment methods at once,
 * and savings, categories, sections and teams as observables. Records become filter options
 * through optionsOf, while team labels are built from the sections and the club's teams together.
 * Each request's result is kept by shareReplay, so later subscribers get the last answer without
 * asking again.
 */
import { inject, Injectable } from '@angular/core';
import { forkJoin, map, shareReplay } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id } from '@core/records';
import { TeamService } from '@core/services/team.service';
import type { FilterOption } from '@shared/zaldek-table/table-settings';
import { FormChoices } from '../edit/form-choices.service';
import { methodNames } from '../rows/method-names';
import type { FilterLists } from '../rows/movement-columns';

/**
 * The filter shows the name but searches by the id, so two records with the same name stay
 * separate choices.
 */
const optionsOf = (records: readonly { id: Id; name: string }[]): FilterOption[] =>
  records.map(({ id, name }) => ({ nameValue: name, searchValue: id }));

/** What the filters of the club's movements offer. The tabs share the lists, each of which is loaded when first needed. */
@Injectable()
export class ClubChoices implements FilterLists {
  private readonly accounting = inject(ApiAccountingService);
  private readonly teamService = inject(TeamService);
  /**
   * Kept as full records, because the team labels need the section's id and name. The sections
   * filter and allTeams share this one result.
   */
  private readonly allSections = inject(ApiSectionsService).getAllSections().pipe(shareReplay(1));

  readonly methods = methodNames();
  private readonly allSavings = this.accounting.getAllSavings().pipe(map(optionsOf), shareReplay(1));
  private readonly allCategories = inject(FormChoices).categories().pipe(map(optionsOf), shareReplay(1));
  /**
   * Waits for both answers before it builds a label. Team "Lions" of season "2025" in section
   * "Football" reads "Lions  (2025)  (Football)" if the club has several sections; with just one,
   * the section's name is left out.
   */
  private readonly allTeams = forkJoin([this.allSections, inject(ApiTeamsService).getClubTeams()]).pipe(
    map(([sections, teams]) =>
      teams.flatMap(({ teamId, sectionId, team }) => {
        const section = sections.find(({ id }) => id === sectionId);
        // The empty array makes flatMap drop a team whose section is not among the loaded ones.
        if (!section) return [];
        const name = this.teamService.getTeamGameName(team, true) ?? '';
        const label = `${name}  (${team.season?.title ?? ''})  ${sections.length > 1 ? `(${section.name})` : ''}`;
        return { nameValue: label, searchValue: teamId };
      }),
    ),
    shareReplay(1),
  );

  readonly savings = () => this.allSavings;
  readonly categories = () => this.allCategories;
  readonly sections = () => this.allSections.pipe(map(optionsOf));
  readonly teams = () => this.allTeams;
}
