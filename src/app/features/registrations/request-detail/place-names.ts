/*
 * Turns the id of a country, region or town in a record of answers into its name. The returned
 * function picks the list that fits the key, gets it from the countries service and searches it
 * for the id. The lists stay in a map inside the closure, so all calls of one returned function
 * share them.
 */
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiCountriesService } from '@communications/api-countries.service';
import type { Id } from '@core/records';
import { textOf } from '../schema/answer-texts';
import type { Wording } from './request-tree';

type Places = readonly { id: Id; name: string }[];

/** Returns a function that names countries, regions and towns, and loads each list once. */
export function placeNames(api: ApiCountriesService): Wording['place'] {
  const lists = new Map<string, Promise<Places>>();
  const once = (name: string, load: () => Observable<Places>) => {
    // The promise is stored rather than its result, so calls made while a list is still loading
    // share one request.
    if (!lists.has(name)) lists.set(name, firstValueFrom(load()));
    return lists.get(name)!;
  };
  const listOf = async (key: string, country: Id, region: Id): Promise<Places> => {
    if (key === 'regionId') return country ? once(country, () => api.getRegions(country)) : [];
    if (key === 'townId')
      return country && region ? once(`${country}/${region}`, () => api.getTowns(country, region)) : [];
    return once('', () => api.getCountries());
  };
  return async (key, record) => {
    const places = await listOf(key, textOf(record['countryId']), textOf(record['regionId']));
    return places.find(({ id }) => String(id) === textOf(record[key]))?.name ?? '';
  };
}
