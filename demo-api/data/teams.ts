import { apiAddress } from '../settings.ts';
import { seasonIds } from './clubs.ts';

/** A team of a demo club, or of one of the clubs that they play against. */
export interface Team {
  id: string;
  clubId: string;
  seasonId: string;
  /** The section of its demo club; teams of other clubs have none. */
  sectionId: string | null;
  name: string;
  editableName: string;
  febName: string | null;
  description: string;
  imageId: string | null;
  isFeatured: boolean;
  visibility: boolean;
  shieldUrl: string | null;
  /** The team's colour in the club's calendar. */
  color: string | null;
  /** HTML that the coach writes about the season. */
  report: string | null;
  /** The club has removed the team. */
  isRemoved?: true;
}

/** A club that is not a customer of the platform and only appears in competitions. */
export interface OtherClub {
  id: string;
  name: string;
  sportId: string;
}

const ownTeams: [id: string, sectionId: string, name: string, febName: string | null, description: string][] = [
  [
    '11',
    '101',
    'Sénior Femenino',
    'C.D. VALMARIN SENIOR F',
    'El primer equipo femenino. Defensa intensa, contraataque y un pabellón que empuja.',
  ],
  [
    '12',
    '101',
    'Sénior Masculino',
    'C.D. VALMARIN SENIOR M',
    'Veteranos de la casa y juveniles que llaman a la puerta.',
  ],
  ['13', '101', 'Júnior Femenino', 'C.D. VALMARIN JUNIOR F', 'Segundo año juntas y la vista puesta en la fase final.'],
  ['14', '101', 'Cadete Masculino', null, 'Aprender a competir, partido a partido.'],
  [
    '15',
    '101',
    'Alevín Mixto · Escuela Municipal de Baloncesto del Faro',
    null,
    'Jugar, pasarla y pasarlo bien. Entrenan martes y jueves.',
  ],
  ['16', '102', 'Fútbol Sala Sénior', 'VALMARIN F.S.', 'Ritmo alto y portería a cero siempre que se puede.'],
  ['17', '102', 'Fútbol Sala Cadete', null, 'La cantera de la sala.'],
  ['18', '101', 'Veteranos', null, 'Los jueves a las diez, y después cena.'],
  ['21', '201', 'Primer Equip Masculí', 'PUIGSERENA U.E. "A"', 'El primer equip, al Camp del Molí des de 1954.'],
  ['22', '201', 'Primer Equip Femení', 'PUIGSERENA U.E. FEM', 'Ascendides la temporada passada.'],
  ['23', '201', 'Juvenil Masculí', null, 'El planter que ve.'],
  ['24', '201', 'Cadet Femení', null, ''],
  ['25', '201', 'Prebenjamí Mixt', null, 'Aquí tothom juga.'],
  ['26', '202', 'Handbol Sènior Femení', 'HANDBOL PUIGSERENA', ''],
  ['27', '202', 'Handbol Juvenil Masculí', null, ''],
  ['111', '101', 'Sénior Femenino', 'C.D. VALMARIN SENIOR F', 'Terceras de la liga y semifinalistas de copa.'],
  ['112', '101', 'Sénior Masculino', 'C.D. VALMARIN SENIOR M', ''],
  ['113', '101', 'Júnior Femenino', 'C.D. VALMARIN JUNIOR F', ''],
  ['114', '101', 'Cadete Masculino', null, ''],
];

/** These teams have small children, so their pages hide the roster. */
export const teamsWithoutRoster = ['15', '25'];

const teamColours = ['#1f5fbf', '#d9480f', '#2b8a3e', '#9c36b5', '#c2255c', '#0b7285', '#e67700', '#495057'];

const otherClubNames: Record<string, string> = {
  // Basketball and futsal around Valmarín.
  18: 'CB Benisolana|BC Torremarjal|Básquet Pinarmar|CB Vallserrada|CD Aguasbrunas|Basket Peñarisca|CB Marenosa|AB Solanera|CB Fontenebro|BC Cerroviento|Básquet Ribalmar|CB Almadrilla del Campo',
  22: 'Puertocobre FS|Barrancal Sala|AD Garrofera|Sala Naranjera|FS Cerroviento|Marenosa FS|CFS Torremarjal|Atlético Salobral FS',
  // Football and handball around Puigserena.
  23: 'CF Vallboira|UE Molinou|AE Riucendrós|CE Fontsorda|UE Pradoliva|CF Torrentviu|AE Masvermell|FC Pontvellut|UE Coll de Gebre|CE Rocadolça',
  19: 'Handbol Molinou|CH Fontsorda|Handbol Torrentviu|BM Masvermell|CH Pontvellut|Handbol Rocadolça|CH Vallboira|BM Riucendrós',
  // The clubs of the volleyball federation.
  31: 'CV Puntanegra|CV Salinas Altas|Voley Cabo Ocre|CV Arenal Menor|Voley Marjalejo|CV Faro de Lebeche|Voley Jaloque|CV Torre Lucía',
};

export function createTeams() {
  const teams: Team[] = ownTeams.map(([id, sectionId, name, febName, description], index) => {
    const clubId = sectionId.charAt(0);
    const plainName = name.split(' · ')[0];
    return {
      id,
      clubId,
      seasonId: id.length === 3 ? seasonIds.last : seasonIds.running,
      sectionId,
      name: plainName,
      editableName: name,
      febName,
      description,
      imageId: ['17', '24'].includes(id) ? null : `9${id}`,
      isFeatured: id === '12' || id === '22',
      visibility: id !== '18',
      shieldUrl: apiAddress(`/clubs/${clubId}/images/clubTransparent.png`),
      color: teamColours[index % teamColours.length],
      report:
        id === '11'
          ? '<h3>Primera vuelta</h3><p>Hemos crecido en defensa y en rebote. Queda pendiente <strong>cuidar el balón</strong> en los finales igualados.</p><ul><li>Asistencia media a entrenamientos: 91 %</li><li>Objetivo: terminar entre las cuatro primeras</li></ul>'
          : null,
    };
  });

  const otherClubs: OtherClub[] = Object.entries(otherClubNames).flatMap(([sportId, names]) =>
    names.split('|').map((name, index) => ({ id: `${9000 + Number(sportId) * 20 + index}`, name, sportId })),
  );

  return { teams, otherClubs };
}

/** Returns a team of a demo club as it is when newly created. */
export function blankTeam(id: string, clubId: string, seasonId: string, sectionId: string | null, name: string): Team {
  return {
    id,
    clubId,
    seasonId,
    sectionId,
    name,
    editableName: name,
    febName: null,
    description: '',
    imageId: null,
    isFeatured: false,
    visibility: true,
    shieldUrl: apiAddress(`/clubs/${clubId}/images/clubTransparent.png`),
    color: null,
    report: null,
  };
}

/** Adds a team of a rival club to `teams` and returns it. */
export function addRivalTeam(teams: Team[], club: OtherClub, seasonId: string): Team {
  const id = String(3000 + teams.length);
  const team: Team = {
    ...blankTeam(id, club.id, seasonId, null, club.name),
    editableName: '',
    // Some clubs have no crest image.
    shieldUrl: Number(club.id) % 11 === 3 ? null : apiAddress(`/assets/images/shields/${club.id}.png`),
  };
  teams.push(team);
  return team;
}
