/*
 * Finds the name behind an answer that is stored as an id, for places and for player positions.
 * `isNamed` tells which keys hold such ids, and `answerNames` builds the function that picks a
 * list, loads it and searches it. The lists belong to one built function, so building another
 * starts with nothing loaded.
 */
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, map, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import type { Id, Json } from '@core/records';
import { textOf } from '../../schema/answer-texts';

type Named = readonly { id: Id; name: string }[];

/** Returns the name of what a record of answers holds as an id under `key`. */
export type NameAnswer = (key: string, record: Json) => Promise<string>;

const namedKeys = ['countryId', 'birthplace', 'regionId', 'townId', 'position'];
export const isNamed = (key: string): boolean => namedKeys.includes(key);

/** Names countries, regions, towns and positions, and loads each list once. */
export function answerNames(injector: Injector): NameAnswer {
  const places = injector.get(ApiCountriesService);
  const lists = new Map<string, Promise<Named>>();
  // Regions are kept under their country's id, towns under both ids, such as '34/8', and countries
  // under ''.
  const once = (name: string, load: () => Observable<Named>) => {
    if (!lists.has(name)) lists.set(name, firstValueFrom(load()));
    return lists.get(name)!;
  };
  const listOf = async (key: string, country: Id, region: Id): Promise<Named> => {
    if (key === 'position') return once(key, () => positionsOfClub(injector));
    // Regions cannot be asked for without their country, so the list is then empty and the name
    // becomes ''.
    if (key === 'regionId') return country ? once(country, () => places.getRegions(country)) : [];
    if (key === 'townId')
      return country && region ? once(`${country}/${region}`, () => places.getTowns(country, region)) : [];
    return once('', () => places.getCountries());
  };
  return async (key, record) => {
    const stored = textOf(record[key]);
    // An empty answer ends here, before any list is requested.
    if (!stored) return '';
    const list = await listOf(key, textOf(record['countryId']), textOf(record['regionId']));
    return list.find(({ id }) => id === stored)?.name ?? '';
  };
}

function positionsOfClub(injector: Injector): Observable<Named> {
  const api = injector.get(ApiSectionsService);
  const translate = injector.get(TranslateService);
  // The positions are asked for by sport, so the sections have to arrive first. Names are
  // translated as the list loads and keep that language for as long as the list is kept.
  return api.getAllSections().pipe(
    switchMap((sections) => api.getPositions(sections.map(({ sportId }) => sportId))),
    map((positions) =>
      positions.map(({ id, code }) => ({ id, name: translate.instant(`global.positions.player.${code}`) })),
    ),
  );
}
