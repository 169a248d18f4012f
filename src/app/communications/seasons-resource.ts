import { inject, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { seasonToStart } from '@core/days/seasons';
import type { Id, SeasonRecord } from '@core/records';
import { ApiSeasonsService } from './api-seasons.service';

export interface Seasons {
  all: SeasonRecord[];
  /** The running season. Between two seasons there is none. */
  current: SeasonRecord | undefined;
  /** The season that a screen opens on. Only a club without seasons has none. */
  shown: SeasonRecord | undefined;
  /** The seasons in which people have their teams now: in the summer there are two. */
  own: SeasonRecord[];
}

export async function loadSeasons(apiSeasonsService: ApiSeasonsService): Promise<Seasons> {
  const all = await firstValueFrom(apiSeasonsService.getSeasons());
  const [current, shown] = [await apiSeasonsService.getCurrentSeason(), await apiSeasonsService.getSeasonToShow()];
  const own = await apiSeasonsService.getOwnSeasons();
  // A select recognises its options by identity.
  return { all, current, shown: all.find(({ id }) => id === shown?.id) ?? shown, own };
}

/** Loads the club's seasons for as long as the calling screen is open. */
export function seasonsResource() {
  const apiSeasonsService = inject(ApiSeasonsService);
  return resource({ loader: () => loadSeasons(apiSeasonsService) });
}

/** Returns the season in which something new begins: the wanted one unless it has ended, else the current or the next. */
export function seasonForNew({ all, current, shown }: Seasons, wanted?: Id | null): SeasonRecord | undefined {
  return seasonToStart(all, wanted ?? current?.id) ?? shown;
}

/** Returns the wanted season, or the season to show if the wanted one is unknown. */
export function seasonOf({ all, shown }: Seasons, wanted?: Id | null): SeasonRecord | undefined {
  return all.find(({ id }) => id === wanted) ?? shown;
}
