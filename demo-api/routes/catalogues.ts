import { anyone, get } from '../core/api.ts';
import { notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import { currencies, languages, positions, roleCatalogue, seasonTypes, sports } from '../data/catalogues.ts';
import { countries, postalCodes, regions, spain, towns } from '../data/places.ts';

const found = <T>(record: T | undefined): T => {
  if (!record) throw notFound('ENOTEXISTS');
  return record;
};

get('/languages', anyone, () => languages);
get('/clubs/currency', anyone, () => currencies);

get('/seasons', anyone, ({ query }) => db.seasons.filter(({ type }) => type === (query['type'] ?? 'SAP')));
get('/seasons/types', anyone, () => seasonTypes);

get('/sports', anyone, () => sports);
get('/sports/:sport', anyone, ({ params }) => found(sports.find(({ id }) => id === params['sport'])));

get('/sport_positions', anyone, ({ query }) => {
  const sportIds = (query['sportIds'] ?? '').split(',');
  const type = query['type'] ?? 'PLA';
  // Staff positions are the same in every sport.
  const of = (ids: string[]) =>
    positions.filter((entry) => entry.type === type && (!entry.sportId || ids.includes(entry.sportId)));
  if (query['grouped'] !== 'true') return of(sportIds);
  return sports
    .filter(({ id }) => sportIds.includes(id))
    .map((sport) => ({ ...sport, sportPositions: of([sport.id]) }));
});

get('/roles/all', anyone, () => roleCatalogue);
get('/roles/:role', anyone, ({ params }) => found(roleCatalogue.find(({ code }) => code === params['role'])));

const nameOnly = ({ id, name }: { id: string; name: string }) => ({ id, name });
/** The catalogue distinguishes Spanish places from all others. */
const inTwo = <T extends { id: string; name: string }>(places: T[], isSpanish: (place: T) => boolean) => [
  places.filter(isSpanish).map(nameOnly),
  places.filter((place) => !isSpanish(place)).map(nameOnly),
];
const spanishRegions = new Set(regions.filter(({ countryId }) => countryId === spain).map(({ id }) => id));

get('/postal_code', anyone, ({ query }) => {
  const search = query['search']?.trim() ?? '';
  return postalCodes.filter(({ code }) => code.startsWith(search));
});
get('/postal_code/:id', anyone, ({ params }) =>
  found(postalCodes.find(({ id, code }) => id === params['id'] || code === params['id'])),
);
get('/:club/newcountries', anyone, ({ query }) => {
  const ids = query['countryIds']?.split(',');
  return countries.filter(({ id }) => !ids || ids.includes(id));
});
get('/:club/newcountries/:country/regions', anyone, ({ params }) =>
  regions.filter(({ countryId }) => countryId === params['country']).map(nameOnly),
);
get('/:club/newcountries/:country/regions/:region/cities', anyone, ({ params }) =>
  towns.filter(({ regionId }) => regionId === params['region']).map(nameOnly),
);
get('/:club/regions', anyone, () => inTwo(regions, ({ id }) => spanishRegions.has(id)));
get('/:club/cities', anyone, () => inTwo(towns, ({ regionId }) => spanishRegions.has(regionId)));
