import { inject, Injectable } from '@angular/core';
import { firstValueFrom, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { SeasonRecord, SeasonTypeRecord } from '@core/records';
import { ownSeasons, seasonToShow } from '@core/days/seasons';
import { SeasonsService } from '@core/services/seasons.service';
import { ApiClient, at, sendNow, query } from './rest';

/** The platform's seasons. Those of the club's season type are cached; loading another type does not replace them. */
@Injectable({ providedIn: 'root' })
export class ApiSeasonsService extends ApiClient {
  private readonly seasonsService = inject(SeasonsService);
  private heldType?: string;

  private get clubType(): string {
    return this.clubsService.getClubData()?.clubConfig?.seasonTypes?.code ?? '';
  }

  /** `type` defaults to the club's season type. */
  getSeasons(type: string = this.clubType): Observable<SeasonRecord[]> {
    const held = this.seasonsService.getSeasons();
    if (held.length && type === this.clubType && type === this.heldType) return of(held);
    return this.rest.getPublic<SeasonRecord[]>(at`/seasons${query({ type })}`).pipe(
      tap((seasons) => {
        if (type !== this.clubType) return;
        this.seasonsService.setSeasons(seasons);
        this.heldType = type;
      }),
    );
  }

  getSeasonTypes(): Observable<SeasonTypeRecord[]> {
    return this.rest
      .get<SeasonTypeRecord[]>('/seasons/types')
      .pipe(tap((types) => this.seasonsService.setSeasonsTypes(types)));
  }

  /**
   * Returns the club's configured season. With `force`, or if none is set, returns the one running now, so there is none
   * between two seasons. A screen that has to open on some season uses `getSeasonToShow`.
   */
  getCurrentSeason(force = false): Promise<SeasonRecord | undefined> {
    const chosen = this.clubsService.getClubData()?.clubConfig?.season;
    if (chosen && !force) return Promise.resolve(chosen);
    return sendNow(this.getSeasons().pipe(map(() => this.seasonsService.getCurrentSeason())));
  }

  /** Returns the current season, or the one that stands in for it between two seasons. */
  getSeasonToShow(): Promise<SeasonRecord | undefined> {
    const chosen = this.clubsService.getClubData()?.clubConfig?.season;
    if (chosen) return Promise.resolve(chosen);
    return sendNow(this.getSeasons().pipe(map((seasons) => seasonToShow(seasons))));
  }

  /** Returns the club's configured season, or those in which people have their teams now: in the summer there are two. */
  getOwnSeasons(): Promise<SeasonRecord[]> {
    const chosen = this.clubsService.getClubData()?.clubConfig?.season;
    if (chosen) return Promise.resolve([chosen]);
    return sendNow(this.getSeasons().pipe(map((seasons) => ownSeasons(seasons))));
  }

  /** Loads a list for each season in which people have their teams now, and joins them. */
  async inOwnSeasons<T>(load: (season: SeasonRecord) => Observable<T[]>): Promise<T[]> {
    const seasons = await this.getOwnSeasons();
    return (await Promise.all(seasons.map((season) => firstValueFrom(load(season))))).flat();
  }
}
