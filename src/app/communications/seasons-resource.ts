import { inject, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Id, SeasonRecord } from '@core/records';
import { ApiSeasonsService } from './api-seasons.service';

export interface Seasons {
  all: SeasonRecord[];
  current: SeasonRecord | undefined;
}

export async function loadSeasons(apiSeasonsService: ApiSeasonsService): Promise<Seasons> {
  const all = await firstValueFrom(apiSeasonsService.getSeasons());
  return { all, current: await apiSeasonsService.getCurrentSeason() };
}

/** Loads the club's seasons for as long as the calling screen is open. */
export function seasonsResource() {
  const apiSeasonsService = inject(ApiSeasonsService);
  return resource({ loader: () => loadSeasons(apiSeasonsService) });
}

/** Returns the wanted season. An unknown id gives the current season, and between seasons the first one listed. */
export function seasonOf({ all, current }: Seasons, wanted?: Id | null): SeasonRecord | undefined {
  return all.find(({ id }) => id === wanted) ?? current ?? all.at(0);
}
