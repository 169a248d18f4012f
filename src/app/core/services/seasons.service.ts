/*
 * Holds the seasons and the season types that callers put in, and answers lookups from the
 * seasons. The list starts empty and a club change empties it again, so lookups find nothing until
 * setSeasons is called.
 */
import { Injectable } from '@angular/core';
import { live } from '../live';
import type { Id, SeasonRecord, SeasonTypeRecord } from '../records';
import { runningSeason } from '../days/seasons';
import { onClubChange } from './club-scope.service';

/** The seasons of the club's season type. */
@Injectable({ providedIn: 'root' })
export class SeasonsService {
  private readonly state = live({ seasons: [] as SeasonRecord[], seasonTypes: null as SeasonTypeRecord[] | null });

  constructor() {
    onClubChange(() => this.setSeasons([]));
  }

  setSeasons(seasons: SeasonRecord[]): void {
    this.state.seasons = seasons;
  }

  getSeasons(): SeasonRecord[] {
    return this.state.seasons;
  }

  setSeasonsTypes(types: SeasonTypeRecord[]): void {
    this.state.seasonTypes = types;
  }

  /**
   * An unknown id gives an empty object, not undefined. Callers can read its fields without a null
   * check, but must test one, such as id, to learn whether the season was found.
   */
  getSeason(id: Id): SeasonRecord {
    return this.state.seasons.find((season) => season.id === id) ?? ({} as SeasonRecord);
  }

  getCurrentSeason(): SeasonRecord | undefined {
    return runningSeason(this.state.seasons);
  }
}
