import { inject, Injectable, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Message } from '@core/requests/api-error';
import { accountingRoles } from '@core/rights';
import { personChoices } from '@shared/people/who';
import type { Id, SavingRecord, SeasonRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { checkChosen } from '@shared/forms/check-chosen';
import { distinctCategories } from '../../shared/distinct-categories';
import { Relatives } from '../../shared/relatives.service';
import { shownRow } from '../movement';

export interface Choice {
  id: Id;
  name: string;
  mark?: string;
}

type Ids = Partial<Record<'savingId' | 'categoryId', Id | null>>;

export interface SeasonChoice extends Choice, Pick<SeasonRecord, 'start' | 'end'> {}

/** The option lists of the forms that edit movements. */
@Injectable({ providedIn: 'root' })
export class FormChoices {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly choicesOf = personChoices();
  private readonly injector = inject(Injector);
  private readonly relatives = inject(Relatives);

  seasons(): Observable<SeasonChoice[]> {
    return this.apiSeasonsService
      .getSeasons()
      .pipe(map((all) => all.map(({ id, title, start, end }) => ({ id, name: title, start, end }))));
  }

  sections(): Observable<Choice[]> {
    return this.apiSectionsService.getAllSections();
  }

  /** Each category is followed by its children, which get the mark. */
  categories(mark?: string): Observable<Choice[]> {
    return this.apiAccountingService
      .getAllCategories()
      .pipe(
        map((tree) =>
          distinctCategories(tree).flatMap((parent) => [
            { id: parent.id, name: parent.name },
            ...(parent.children ?? []).map(({ id, name }) => ({ id, name, mark })),
          ]),
        ),
      );
  }

  /**
   * Refuses an account that somebody has hidden, or a category that was deleted, since they were chosen: the platform takes
   * both. What a stored movement has already may stay.
   */
  async check(form: FormGroup, chosen: Ids, stored: Ids | null): Promise<void> {
    const lists = { savingId: this.apiAccountingService.getAllSavings('true'), categoryId: this.categories() };
    for (const name of ['savingId', 'categoryId'] as const) {
      if (chosen[name] && chosen[name] !== stored?.[name])
        await checkChosen(this.injector, form.get(name)!, lists[name]);
    }
  }

  /** The club's members, its clients and providers, and whoever a stored movement names although they have left. */
  people(movement?: Id | null): Observable<Choice[]> {
    const ofType = (type: 'NORMAL' | 'CLIENT') => this.apiUsersService.getUsersAndListRoles(type);
    const stored = movement ? this.relatives.read([movement]) : of([]);
    return forkJoin([ofType('NORMAL'), ofType('CLIENT'), stored]).pipe(
      map(([members, clients, rows]) => {
        const present = [...this.choicesOf(members), ...clients.map(({ id, firstName }) => ({ id, name: firstName }))];
        const named = rows.map(shownRow).flatMap((row) => [
          { id: row.user_id, name: row.user_firstName },
          { id: row.payUser_id, name: row.payUser_firstName },
        ]);
        const known = new Map([...named, ...present].map((person) => [person.id, person]));
        return [...known.values()].filter((person): person is Choice => !!person.id && !!person.name);
      }),
    );
  }
}

/** Loads the teams of a season and a section whenever both are chosen. The latest choice wins. */
export function teamChoices(
  seasonId: () => Id | null,
  sectionId: () => Id | null,
  visibility: 'true' | 'all' = 'true',
) {
  const apiTeamsService = inject(ApiTeamsService);
  const teamService = inject(TeamService);
  return rxResource({
    params: () => ({ season: seasonId(), section: sectionId() }),
    stream: ({ params: { season, section } }): Observable<Choice[]> =>
      season && section
        ? apiTeamsService.getClubTeams(season, undefined, visibility, section).pipe(
            map((entries) =>
              entries.map(({ teamId, team }) => ({
                id: teamId,
                name: teamService.getCustomTeamName(team, true) ?? '',
              })),
            ),
          )
        : of([]),
  });
}

/** Puts those who may pay for a child before everybody else. */
export function tutorsFirst(people: readonly Choice[], tutors: readonly Id[]): readonly Choice[] {
  const isTutor = ({ id }: Choice) => tutors.includes(id);
  return tutors.length ? [...people.filter(isTutor), ...people.filter((one) => !isTutor(one))] : people;
}

/** What the choice of an account says in a club without any. Call it in a field initializer. */
export function noAccountNotice(text = 'module.accounting.no_active_account'): Message {
  const opensSettings = inject(AuthService).hasSomeRole(accountingRoles);
  return opensSettings ? { text, link: '/admin/accounting/config', linkText: 'global.navigation.config' } : text;
}

/** Returns the accounts that a movement may go into. Its own one stays on offer after it was hidden. */
export const accountChoices = (savings: readonly SavingRecord[], own?: Id | null) =>
  savings.filter(({ id, active }) => active || id === own);

/** Returns the id of a list's only entry, which a new movement starts with. */
export const onlyId = (choices: readonly Choice[]): Id | null => (choices.length === 1 ? choices[0].id : null);
