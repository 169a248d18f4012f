import { inject, Injectable } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf } from '@core/days/dates';
import { fullNameOf } from '@core/people';
import { followRecords } from '@core/requests/record-changes';
import type { Id, UserDetailsRow } from '@core/records';
import { mayNotifyListed } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import { positionKey } from '../cells/cell-texts';
import { roleOptions, seasonOptions } from '../list/filter-options';
import { teamFilter } from '../list/team-filter';
import { UserActions } from '../list/user-actions.service';
import type { AdvancedOptions } from './advanced-columns';
import { advancedRow, namesOf } from './advanced-row';
import type { AdvancedRow, Places } from './advanced-row';
import { advancedSettings } from './advanced-settings';

function rowsOf(users: readonly UserDetailsRow[], places: Places): AdvancedRow[] {
  const today = dayOf(new Date());
  return users.map((user) => advancedRow(user, places, today));
}

/** Holds every user of the club and carries out the actions on their rows. */
@Injectable()
export class AdvancedDesk {
  private readonly apiCountriesService = inject(ApiCountriesService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly translate = inject(TranslateService);

  private readonly teams = teamFilter(inject(ApiTeamsService).getClubTeams());

  /** Outlives the loads, so that the filters stay. */
  private readonly rows = new ClientDataSource<AdvancedRow>();
  readonly table = rxResource({
    stream: () =>
      forkJoin([this.apiUsersService.getUsersForUserList(), this.loadOptions(), this.loadPlaces()]).pipe(
        map(([{ rows }, options, places]) => {
          this.rows.load(rowsOf(rows, places));
          const people = () =>
            of(
              this.rows.data.map(({ id, rowFromServer }) => ({
                nameValue: fullNameOf(rowFromServer),
                searchValue: id,
              })),
            );
          const { authService } = this;
          const viewer = { isSuperAdmin: authService.isSuperAdmin(), mayNotify: mayNotifyListed(authService) };
          return {
            places,
            settings: advancedSettings({ ...options, people }, viewer, (key) => this.translate.instant(key)),
            rows: this.rows,
          };
        }),
      ),
  });

  constructor() {
    followRecords(['person', 'person-category', 'team', 'request'], () => this.readAgain());
    inject(UserActions).serveCells();
  }

  /** Reads everybody again and leaves the table in its place. */
  private readAgain(): void {
    if (!this.table.hasValue()) return;
    const { places } = this.table.value();
    const loading = firstValueFrom(this.apiUsersService.getUsersForUserList());
    this.rows.loadLater(loading.then(({ rows }) => rowsOf(rows, places))).catch(() => this.table.reload());
  }

  private loadPlaces(): Observable<Places> {
    const api = this.apiCountriesService;
    return forkJoin({
      countries: api.getCountries().pipe(map(namesOf)),
      regions: api.getAllRegions().pipe(map((lists) => lists.map(namesOf))),
      cities: api.getAllCities().pipe(map((lists) => lists.map(namesOf))),
    });
  }

  private loadOptions(): Observable<Omit<AdvancedOptions, 'people'>> {
    return forkJoin([this.apiSectionsService.getAllSections(), this.apiSectionsService.getAllSports()]).pipe(
      switchMap(([sections, sports]) => {
        const sportIds = sports.map(({ id }) => id).filter((id) => sections.some(({ sportId }) => sportId === id));
        return forkJoin({
          player: this.loadPositions(sportIds, 'player'),
          coach: this.loadPositions(sportIds, 'coach'),
          seasons: this.apiSeasonsService.getSeasons().pipe(map(seasonOptions)),
          roles: this.apiUsersService.getRoles().pipe(map(roleOptions)),
        });
      }),
      map((options) => ({ ...options, teams: this.teams })),
    );
  }

  private loadPositions(sportIds: Id[], kind: 'player' | 'coach') {
    if (!sportIds.length) return of([]);
    return this.apiSectionsService
      .getPositions(sportIds, kind === 'coach' ? 'COA' : 'PLA')
      .pipe(map((list) => list.map(({ id, code }) => ({ nameValue: positionKey(kind, code), searchValue: id }))));
  }
}
