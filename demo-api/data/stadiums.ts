/*
 * Builds a fixed set of demo venues and picks the home venue of a team. The gazetteer is computed
 * once at load, and createStadiums reuses it for the address of venue 57 and for a block of venues
 * of its own. Ids stay apart by range: 51 to 58 written by hand, 100 upwards for otherClubs, 400
 * upwards for the gazetteer. homeStadiumId searches the list it is given from the front, so the
 * order of the venues matters.
 */
import type { OtherClub, Team } from './teams.ts';

export interface Stadium {
  id: string;
  clubId: string;
  name: string;
  address: string;
  latitude: number;
  longitude: number;
}

/** This venue has neither coordinates nor an address that the maps know. */
export const unplacedStadiumId = '58';

/**
 * The order counts: a street's position sets its latitude and the ids from 400 on, and
 * gazetteer[1] must stay number 8 of the first street for venue 57.
 */
const streets = [
  'Avenida del Puerto',
  'Calle de los Pescadores',
  'Calle del Salitre',
  'Paseo de las Dunas',
  'Camino del Arrozal',
  'Ronda de Levante',
  'Plaza de la Lonja',
];

/** The addresses of Valmarín that the maps know, besides those of its venues. */
export const gazetteer = streets.flatMap((street, row) =>
  [1, 8, 15, 22, 29, 36].map((number, column) => ({
    address: `${street} ${number}, 46991 Valmarín`,
    latitude: Number((39.41 + row * 0.0013).toFixed(4)),
    longitude: Number((-0.345 + column * 0.0017).toFixed(4)),
  })),
);

/**
 * There are as many kinds as house numbers per street, so each street gets each kind once and no
 * two gazetteer venues share a name.
 */
const kinds = ['Pista', 'Gimnasio', 'Frontón', 'Campo', 'Colegio', 'Sala'];

export function createStadiums(_today: Date, { otherClubs }: { otherClubs: OtherClub[] }) {
  const stadiums: Stadium[] = [
    {
      id: '51',
      clubId: '1',
      name: 'Pabellón Municipal del Faro',
      address: 'Avenida del Faro 14, 46991 Valmarín',
      latitude: 39.4312,
      longitude: -0.3187,
    },
    {
      id: '52',
      clubId: '1',
      name: 'Pista cubierta del IES La Almadraba',
      address: 'Calle de las Redes 2, 46991 Valmarín',
      latitude: 39.4268,
      longitude: -0.3224,
    },
    {
      id: '53',
      clubId: '1',
      name: 'Polideportivo Poniente',
      address: 'Camino de la Marjal s/n, 46991 Valmarín',
      latitude: 39.4225,
      longitude: -0.3301,
    },
    {
      id: '54',
      clubId: '2',
      name: 'Camp del Molí',
      address: 'Carrer de la Resclosa 3, 17991 Puigserena',
      latitude: 42.1127,
      longitude: 2.7641,
    },
    {
      id: '55',
      clubId: '2',
      name: 'Pavelló de la Unió',
      address: 'Passeig dels Til·lers 21, 17991 Puigserena',
      latitude: 42.1153,
      longitude: 2.7688,
    },
    {
      id: '56',
      clubId: '3',
      name: 'Centro de Voleibol del Litoral',
      address: 'Calle de la Red 9, 30201 Cartagena',
      latitude: 37.6051,
      longitude: -0.9862,
    },
  ];
  // Ids follow the position in otherClubs, so inserting a club shifts the later ones, and more
  // than 300 clubs would run into the gazetteer's ids.
  for (const [index, club] of otherClubs.entries()) {
    // Drops whole words only, so "CB Benisola" gives "Benisola"; trim removes the space left when
    // the dropped word came last.
    const town = club.name
      .replace(/\b(CB|BC|CD|AB|AD|AE|CE|CF|FC|UE|FS|CFS|CH|BM|CV|Básquet|Basket|Sala|Handbol|Voley|Atlético)\b ?/g, '')
      .trim();
    const catalan = club.sportId === '23' || club.sportId === '19';
    const grass = club.sportId === '23';
    const id = String(100 + index);
    // The remainders spread the venues by less than 0.125 degrees around a base point. Index 3
    // with the default base gives 39.4 + 11/400 = 39.4275 and -0.4 - 19/400 = -0.4475.
    stadiums.push({
      id,
      clubId: club.id,
      name: catalan ? `${grass ? 'Camp municipal' : 'Pavelló'} de ${town}` : `Pabellón de ${town}`,
      address: catalan ? `Carrer Major ${(index % 40) + 1}, ${town}` : `Calle Mayor ${(index % 40) + 1}, ${town}`,
      latitude: Number(((catalan ? 42.1 : club.sportId === '31' ? 37.6 : 39.4) + ((index * 37) % 50) / 400).toFixed(4)),
      longitude: Number(
        ((catalan ? 2.75 : club.sportId === '31' ? -0.99 : -0.4) - ((index * 23) % 50) / 400).toFixed(4),
      ),
    });
  }

  // Two venues were stored without coordinates.
  const unplaced = { clubId: '1', latitude: 0, longitude: 0 };
  // These come after venue 51, so a search for club 1 still finds 51 first.
  stadiums.push(
    { ...unplaced, id: '57', name: 'Anexo del Puerto', address: gazetteer[1].address },
    { ...unplaced, id: unplacedStadiumId, name: 'Antigua pista de la Era', address: 'Partida de la Era s/n' },
    ...gazetteer.map((place, index) => ({
      ...place,
      id: String(400 + index),
      clubId: '1',
      name: `${kinds[index % kinds.length]} ${place.address.replace(/^\S+ | \d.*$/g, '')}`,
    })),
  );

  return { stadiums };
}

/**
 * A team with a section uses this table alone: section 301 gives null even though club 3 has a
 * venue. Only teams without a section fall back to their club's first venue.
 */
const sectionStadiums: Record<string, string> = { 101: '51', 102: '53', 201: '54', 202: '55' };

/** Returns the id of the stadium where a team plays its home games. */
export const homeStadiumId = (stadiums: Stadium[], { sectionId, clubId }: Team): string | null =>
  (sectionId ? sectionStadiums[sectionId] : stadiums.find((stadium) => stadium.clubId === clubId)?.id) ?? null;
