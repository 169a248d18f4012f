/*
 * Keeps the clubs' stadiums and answers map requests from local data. The table, the lists and the
 * editing routes share `db.stadiums`, and a deletion also clears the references that games hold.
 * Address search and geocoding both draw on `knownPlaces`, so the address of a newly saved stadium
 * can be found by the next search. Changes depend on a role in the club that owns the stadium,
 * which `requireStaff` checks inside the handlers.
 */
import { anyone, del, FileAnswer, get, post, Refusal, roles, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, foldText, nextId } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import { tableModel } from '../core/tables.ts';
import { gazetteer } from '../data/stadiums.ts';
import type { Stadium } from '../data/stadiums.ts';

const staff = ['SDM', 'ADM', 'EDI', 'COA', 'COO'];

const findStadium = (id: string) => findOr404(db.stadiums, id, 'ESTADIUMNOTEXISTS');
/**
 * One coordinate other than zero is enough: 0 and 9 count as a place, while 0 and 0 or two nulls
 * do not.
 */
const isPlaced = ({ latitude, longitude }: Stadium) => !!latitude || !!longitude;

/**
 * Call it only where `me` is certain to be set, as the `!` hides a missing user from the type
 * check.
 */
function requireStaff({ me }: Call, clubId: string): void {
  if (!rolesIn(me!, clubId).some((code) => staff.includes(code))) throw new Refusal(403, 'EFORBIDDEN');
}

/** A super administrator also sees the venues of other clubs. */
tableModel('Stadium', {
  right: roles(...staff),
  rows: ({ club, me }) =>
    db.stadiums
      .filter(({ clubId }) => clubId === club.id || rolesIn(me!, undefined).includes('SDM'))
      .map((stadium) => ({ ...stadium }))
      .sort((a, b) => a.name.localeCompare(b.name, 'es')),
});

get('/stadiums/:stadium', anyone, ({ params }) => findStadium(params['stadium']));

get('/clubs/:club/stadiums', anyone, ({ club, query }) => {
  // Without a name this searches for an empty text, which is part of every name, so nothing is
  // filtered out.
  const name = foldText(query['name'] ?? '');
  // `from=20&limit=10` gives `slice(20, 30)`, the third ten.
  const first = Number(query['from'] ?? 0);
  return db.stadiums
    .filter((stadium) => stadium.clubId === club.id && foldText(stadium.name).includes(name))
    .slice(first, first + Number(query['limit'] ?? 1800));
});

/** The owner may be a club that is known only from competitions, so the parameter is not `:club`. */
post('/clubs/:owner/maps/creation', signedIn, (call) => {
  const { id, name, address, latitude, longitude } = call.body;
  const clubId = call.params['owner'];
  requireStaff(call, clubId);
  // `Number.isFinite` converts nothing, so a coordinate sent as text is refused, while 0 is
  // accepted.
  if (!name || !address || !Number.isFinite(latitude) || !Number.isFinite(longitude)) {
    throw new Refusal(400, 'EINVALIDBODY');
  }
  const fields = { name: String(name), address: String(address), latitude, longitude };
  if (id) {
    // Searches the owner's stadiums only. The role was checked for that club, so the id of another
    // club's stadium must not be found here.
    const own = db.stadiums.filter((stadium) => stadium.clubId === clubId);
    return Object.assign(findOr404(own, id, 'ESTADIUMNOTEXISTS'), fields);
  }
  db.stadiums.push({ id: nextId(db.stadiums), clubId, ...fields });
  return db.stadiums.at(-1);
});

del('/clubs/:club/stadiums/:stadium', signedIn, (call) => {
  const stadium = findStadium(call.params['stadium']);
  // The club that owns the stadium decides, not the one in the path.
  requireStaff(call, stadium.clubId);
  db.stadiums.splice(db.stadiums.indexOf(stadium), 1);
  // Games outlive their stadium, so the reference is cleared to keep them from pointing to a
  // missing record.
  for (const game of db.games) if (game.stadiumId === stadium.id) game.stadiumId = null;
  return {};
});

// Geocoding

/** Returns every address that the maps know, each once. */
function knownPlaces() {
  // The gazetteer comes last because a `Map` keeps the last value for a repeated key: its
  // coordinates win over those of a stadium with the same address.
  const places = [...db.stadiums.filter(isPlaced), ...gazetteer];
  return [
    ...new Map(places.map(({ address, latitude, longitude }) => [address, { address, latitude, longitude }])).values(),
  ];
}

/** Words are separated by blanks: a "+" that arrives as such finds nothing. */
function search(text: string) {
  const wordsOf = (address: string) =>
    foldText(address)
      .split(/[\s,]+/)
      .filter(Boolean);
  const wanted = wordsOf(text);
  // Each wanted word must begin some word of the address, in any order: "mad may" matches the
  // words "calle", "mayor" and "madrid". The check of `wanted.length` is needed because `every` is
  // true for an empty list, so a blank text would otherwise find every place.
  return knownPlaces().filter(
    ({ address }) => wanted.length && wanted.every((start) => wordsOf(address).some((word) => word.startsWith(start))),
  );
}

get('/maps/search', signedIn, ({ query }) => search(query['address'] ?? '').slice(0, 5));

post('/games/map', anyone, ({ body }) => ({
  results: db.stadiums
    .filter(({ id }) => id === String(body.stadiumId))
    .flatMap((stadium) => (isPlaced(stadium) ? [stadium] : search(stadium.address)))
    .map(({ address, latitude: lat, longitude: lng }) => ({
      formatted_address: address,
      geometry: { location: { lat, lng } },
    })),
}));

/** Stands in for the map service's geocoder: the nearest known address within some 50 kilometres. */
get('/assets/maps/geocode', anyone, ({ query }) => {
  // A missing `latlng` splits into one empty text, so `lng` is undefined and the request counts as
  // invalid.
  const [lat, lng] = (query['latlng'] ?? '').split(',').map(Number);
  if (!Number.isFinite(lat) || !Number.isFinite(lng)) return { status: 'INVALID_REQUEST', results: [] };
  // Distances are in degrees, with latitude and longitude weighted alike: 0.3 and 0.1 apart gives
  // about 0.32, which is within the limit of 0.5.
  const [nearest] = knownPlaces()
    .map(({ address, latitude, longitude }) => ({ address, distance: Math.hypot(latitude - lat, longitude - lng) }))
    .filter(({ distance }) => distance < 0.5)
    .sort((a, b) => a.distance - b.distance);
  return { status: 'OK', results: nearest ? [{ formatted_address: `${nearest.address}, España` }] : [] };
});

/** Stands in for the map service's tiles: a grid of streets with a park that moves from tile to tile. */
get('/assets/maps/tiles/:z/:x/:y', anyone, ({ params }) => {
  // Gives 0 to 3, so the park of one unit stays inside the grid of four: 5 gives 15 % 4 = 3. Text
  // that is not a number gives 0.
  const park = (key: string) => ((Math.abs(Number(params[key])) || 0) * 3) % 4;
  return new FileAnswer(
    'image/svg+xml',
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 4" width="256" height="256">
<path d="M0 0h4v4H0z" fill="#ece8df"/><path d="M${park('x')} ${park('y')}h1v1h-1z" fill="#cfe5c3"/>
<path d="M0 0h4M0 1h4M0 2h4M0 3h4M0 4h4M0 0v4M1 0v4M2 0v4M3 0v4M4 0v4" stroke="#fff" stroke-width=".12"/></svg>`,
  );
});
