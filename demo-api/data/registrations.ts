/*
 * Creates the demo registrations and the requests already made for them. Dates are counted from
 * `today`, so open, closed and future registrations keep their state whenever the demo starts.
 * Child registrations are built first, because the clinic copies their ids and titles, and the
 * same objects then join the main list. The requests come last: they look up their registration in
 * that list and draw applicants from the members of its club. `inscriptionIds` repeats the ids
 * written here, and the products and form plans rely on the two agreeing.
 */
import type { InscriptionPrivateData } from '../../src/app/core/records/registration-editing.ts';
import type { ConditionAnswer } from '../../src/app/core/records/registration-forms.ts';
import type { InscriptionRequestRecord } from '../../src/app/core/records/registrations.ts';
import { seasonIds } from './clubs.ts';
import { hoursBefore } from './dates.ts';
import { membersOfClub } from './people.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';

export interface Inscription {
  id: string;
  clubId: string;
  title: string;
  description: string;
  seasonId: string;
  initialDate: string | null;
  /**
   * The last millisecond of the closing day in local time, or null where there is no closing day.
   */
  finalDate: string | null;
  active: boolean;
  notStock: boolean;
  forTeam: boolean;
  tutorNumber: number;
  sections: string[];
  private: boolean;
  /** Limits who may sign up for a private registration. An empty list sets no limit. */
  privateData: InscriptionPrivateData;
  /**
   * The children that come with this registration by necessity; the ones to choose from are in the
   * groups below.
   */
  childInscriptions: { id: string; title: string }[];
  /**
   * The link back from a child. Both directions are written separately: the bus names 1101 here,
   * and 1101 lists the bus in a group, so a change to one side needs the other.
   */
  parentInscriptions: { id: string }[];
  childInscriptionsGroups: {
    id: string;
    title: string;
    description: string;
    /**
     * Null leaves a side open, and 0 is a real bound: the clinic's trips have a `max` of 0 while
     * lunch has null. A plain truth test would confuse the two.
     */
    min: number | null;
    max: number | null;
    childInscriptionsOptional: { id: string; title: string }[];
  }[];
  inscriptionImage?: string;
  inscriptionPrice: { id: string; price: number; description: string }[];
}

/**
 * The requests created here leave all three added fields out, so code that reads them meets
 * undefined as well as null.
 */
export interface InscriptionRequest extends InscriptionRequestRecord {
  inscriptionRequestCheckForm?: ConditionAnswer[];
  /** The user who pays, if they have an account. */
  ownerId?: string | null;
  /** The user who sent it; null for a visitor. */
  senderId?: string | null;
}

/** The registrations by what they are there to show. */
export const inscriptionIds = {
  /** One optional group; one price with tax. */
  campus: '1101',
  /** Puts into a team; options by birth year, gender and stock; dues. */
  school: '1102',
  /** Two tutors; two payments in one price; an account without a mandate. */
  futsal: '1103',
  soldOut: '1104',
  future: '1105',
  privateByRole: '1106',
  closed: '1107',
  bus: '1108',
  /** Free, and asks next to nothing. */
  openDay: '1109',
  /** A mandatory child, and optional groups with every kind of bound. */
  clinic: '1110',
  insurance: '1118',
  /** Free, and asks for every field there is. */
  playerFile: '1119',
  /** 10.00 plus 21 % in every way of paying. */
  supporter: '1120',
  deletedTax: '1121',
  privateByTeam: '1122',
  football: '1201',
  privateByYears: '1202',
};

/**
 * Builds children, then the full list, then the requests, each step using the one before. `onDay`
 * lets the Date constructor carry days over month ends. `endOfDay` takes the next midnight less
 * one millisecond, so `endOfDay(-2)` closed at 23:59:59.999 two days ago.
 */
export function createRegistrations(today: Date, { people }: { people: Person[] }) {
  // A generator of its own with a fixed seed, so random draws made elsewhere cannot shift the
  // times of these requests.
  const ago = hoursBefore(today, randomFrom(78));
  /** Returns local midnight, a number of days from today. */
  const onDay = (days: number) => new Date(today.getFullYear(), today.getMonth(), today.getDate() + days).toISOString();
  /** A registration is still open on its closing day. */
  const endOfDay = (days: number) => new Date(Date.parse(onDay(days + 1)) - 1).toISOString();

  // Ages go by calendar year. In 2025 the handball registration accepts birth years 2014 to 2019,
  // which is ages 6 to 11.
  const startYear = today.getFullYear();
  // Fills in a registration that opened 20 days ago, closes in 40 and needs one tutor. `more` is
  // spread last and so wins, even where it holds undefined: that is how a registration loses its
  // default image. Price lines get the registration id plus their position, so 1101 has '11010'
  // and '11011'.
  const inscription = (
    clubId: string,
    id: number,
    title: string,
    description: string,
    prices: [string, number][],
    more: Partial<Inscription> = {},
  ): Inscription => ({
    id: String(id),
    clubId,
    title,
    description,
    seasonId: seasonIds.running,
    initialDate: onDay(-20),
    finalDate: endOfDay(40),
    active: true,
    notStock: false,
    forTeam: false,
    tutorNumber: 1,
    sections: [],
    private: false,
    privateData: { dates: [], teams: [], roles: [] },
    childInscriptions: [],
    parentInscriptions: [],
    childInscriptionsGroups: [],
    // The image has the same id as its form.
    inscriptionImage: String(id),
    inscriptionPrice: prices.map(([line, price], index) => ({ id: `${id}${index}`, price, description: line })),
    ...more,
  });
  /** Adds a registration that is reached through another one or by its link. */
  const unlisted = (id: number, title: string, description: string, more: Partial<Inscription> = {}) =>
    inscription('1', id, title, description, [], {
      active: false,
      inscriptionImage: undefined,
      tutorNumber: 0,
      ...more,
    });
  // The spread copies only the reference, so all eight children of the clinic share this one
  // parent array. Adding a parent to one of them in place would add it to the others.
  const ofClinic = { parentInscriptions: [{ id: inscriptionIds.clinic }] };
  // The group asks for exactly two of these five. One is out of stock and one closed two days ago,
  // which leaves three to choose from. The third has a description with markup but no text, and
  // the last two have an empty one.
  const workshops = [
    unlisted(1111, 'Taller de tiro', '<p>Mecánica y tiro tras bote.</p>', { ...ofClinic, inscriptionImage: '1111' }),
    unlisted(1112, 'Taller de bote', '<p>Manejo con las dos manos.</p>', ofClinic),
    unlisted(1113, 'Taller de defensa', '<p><br></p>', ofClinic),
    unlisted(1114, 'Taller de mates', '', { ...ofClinic, notStock: true }),
    unlisted(1115, 'Taller de arbitraje', '', { ...ofClinic, finalDate: endOfDay(-2) }),
  ];
  const lunch = unlisted(1116, 'Comedor', '<p>Menú completo, de 14:00 a 15:30.</p>', ofClinic);
  const trip = unlisted(1117, 'Excursión a las islas', '', ofClinic);
  const insurance = unlisted(1118, 'Seguro deportivo', '<p>Cubre toda la semana.</p>', ofClinic);
  // Keeps just the id and title of each option, taken from the registration itself so that the two
  // cannot differ.
  const group = (
    id: string,
    title: string,
    min: number | null,
    max: number | null,
    options: Inscription[],
    description = '',
  ) => ({
    id,
    title,
    description,
    min,
    max,
    childInscriptionsOptional: options.map(({ id, title }) => ({ id, title })),
  });

  // Products look up their registration here by id and fail if it is gone, so removing an entry
  // means removing its product too. The children built above are added as the same objects, not as
  // copies.
  const inscriptions: Inscription[] = [
    inscription(
      '1',
      1101,
      'Campus del Faro',
      '<p>Balón por la mañana, playa por la tarde. Para niñas y niños de 6 a 14 años, con monitores titulados del club.</p><ul><li>De 9:00 a 14:00</li><li>Camiseta y almuerzo incluidos</li></ul>',
      [
        ['Una semana', 85],
        ['Hermanos y jugadores del club', 70],
      ],
      {
        sections: ['101', '102'],
        childInscriptionsGroups: [
          {
            id: '1',
            title: 'Extras del campus',
            description: 'Elige lo que necesites',
            min: null,
            max: 1,
            childInscriptionsOptional: [{ id: '1108', title: 'Autobús del campus' }],
          },
        ],
      },
    ),
    inscription(
      '1',
      1102,
      'Escuela Municipal de Baloncesto del Faro · Iniciación y minibasket',
      '<p>Martes y jueves por la tarde. No hace falta experiencia, solo ganas.</p>',
      [['Cuota trimestral', 60]],
      { sections: ['101'], finalDate: null, forTeam: true },
    ),
    inscription(
      '1',
      1103,
      'Fútbol Sala: próxima temporada',
      '<p>Reserva de plaza para todas las categorías.</p>',
      [['Reserva', 30]],
      {
        sections: ['102'],
        seasonId: seasonIds.next,
        initialDate: onDay(-3),
        tutorNumber: 2,
      },
    ),
    inscription(
      '1',
      1104,
      'Torneo 3x3 de la Playa',
      '<p>Equipos de tres o cuatro. Se juega con la marea baja.</p>',
      [['Por equipo', 24]],
      {
        sections: ['101'],
        forTeam: true,
        notStock: true,
        tutorNumber: 0,
      },
    ),
    inscription('1', 1105, 'Curso de anotadores', '<p>Se abre dentro de unos días.</p>', [], {
      initialDate: onDay(9),
      tutorNumber: 0,
      inscriptionImage: undefined,
    }),
    inscription('1', 1106, 'Renovación de socios', '<p>Solo para quienes ya son socios.</p>', [['Cuota anual', 90]], {
      private: true,
      privateData: { dates: [], teams: [], roles: ['MEM'] },
      tutorNumber: 0,
    }),
    inscription('1', 1107, 'Inscripción de baloncesto', '<p>Plazo cerrado.</p>', [['Cuota anual', 240]], {
      sections: ['101'],
      initialDate: onDay(-120),
      finalDate: endOfDay(-30),
    }),
    inscription('1', 1108, 'Autobús del campus', '<p>Ida y vuelta desde la plaza.</p>', [['Una semana', 18]], {
      parentInscriptions: [{ id: '1101' }],
      active: false,
      inscriptionImage: undefined,
    }),
    inscription('1', 1109, 'Jornada de puertas abiertas', '<p>Ven a probar un entrenamiento. Es gratis.</p>', [], {
      tutorNumber: 0,
    }),
    inscription(
      '1',
      1110,
      'Semana de tecnificación',
      '<p>Cinco mañanas de técnica individual en grupos pequeños.</p>',
      [['Semana', 95]],
      {
        sections: ['101'],
        tutorNumber: 0,
        childInscriptions: [{ id: insurance.id, title: insurance.title }],
        childInscriptionsGroups: [
          group('2', 'Talleres', 2, 2, workshops, 'Uno antes del descanso y otro después'),
          group('3', 'Mediodía', 1, null, [lunch]),
          group('4', 'Salidas', null, 0, [trip], 'Todavía no tienen fecha'),
        ],
      },
    ),
    ...workshops,
    lunch,
    trip,
    insurance,
    unlisted(1119, 'Ficha del jugador', '<p>Todos los datos que pide la federación.</p>', { sections: ['101'] }),
    inscription(
      '1',
      1120,
      'Carné de simpatizante',
      '<p>Entrada libre a todos los partidos de casa.</p>',
      [['Un mes', 12.1]],
      {
        tutorNumber: 0,
        finalDate: null,
      },
    ),
    unlisted(1121, 'Cena de fin de temporada', '<p>Para jugadores y familias.</p>'),
    unlisted(1122, 'Viaje del sénior femenino', '<p>Solo para la plantilla.</p>', {
      private: true,
      privateData: { dates: [], teams: ['11'], roles: [] },
    }),
    inscription('2', 1201, 'Escola de futbol', '<p>De 6 a 12 anys, dimarts i dijous.</p>', [['Quota anual', 42000]], {
      sections: ['201'],
    }),
    inscription('2', 1202, 'Iniciació a l’handbol', '<p>El primer mes és de franc.</p>', [], {
      sections: ['202'],
      private: true,
      privateData: { dates: [{ min: startYear - 11, max: startYear - 6 }], teams: [], roles: [] },
    }),
  ];

  const inscriptionRequests: InscriptionRequest[] = [];
  // Each number in a list becomes one request with that status, 28 in all. `as const` keeps the
  // numbers as literal types, so they can be checked against the type of `status`.
  for (const [formId, statuses] of [
    ['1101', [2, 5, 5, 4, 5, 3, 5]],
    ['1102', [2, 5, 5, 3, 1]],
    ['1107', [5, 5, 5, 3, 5, 5, 5, 3, 1]],
    ['1201', [2, 2, 5, 4, 5, 3]],
    ['1121', [3]],
  ] as const) {
    // Must find the registration, since its club is read on the next line.
    const form = inscriptions.find(({ id }) => id === formId)!;
    // Keeps members who turn less than 18 this year and drops those without a birthdate. In 2025
    // someone born in 2008 counts as 17 and stays, while 2007 gives 18 and is left out.
    const children = membersOfClub(people, form.clubId).filter(
      ({ birthdate }) => birthdate && startYear - Number(birthdate.slice(0, 4)) < 18,
    );
    for (const [place, status] of statuses.entries()) {
      // Steps through the children by seven from a start that depends on the form. With 20
      // children, form 1101 takes positions 1, 8, 15 and 2. Children repeat early if their number
      // is a multiple of seven. An empty list would make the index NaN, and reading the child
      // below would throw.
      const child = children[(place * 7 + Number(formId)) % children.length];
      // Takes the first person who supervises the child. If there is none, `tutorData` stays
      // empty; otherwise that person is its one tutor and is marked as owner.
      const guardian = people.find(({ supervised }) => supervised.includes(child.id));
      const { firstName, lastName, secondSurname, email, birthdate, gender } = child;
      // Ids run on across the forms from 1301, so the first request for 1102 is 1308. `ago` is
      // given 4, 35, 66 hours and so on, 31 more for each place. Every request has a relation of
      // its own, such as 'order-1101-0', so no two belong to the same order. `purchaseId` is null
      // because no purchases exist at the start.
      inscriptionRequests.push({
        id: String(1301 + inscriptionRequests.length),
        inscriptionId: formId,
        userId: child.id,
        status,
        createdAt: ago(place * 31 + 4),
        forTeam: false,
        inscriptionRelation: `order-${formId}-${place}`,
        inscriptionRelationIdentifier: `${formId}-${place}`,
        purchaseId: null,
        userData: { firstName, lastName, secondSurname, email, birthdate, gender },
        data: {},
        playerData: {},
        auxForm: {},
        tutorData: guardian ? [{ userId: guardian.id, owner: true }] : [],
      });
    }
  }

  return { inscriptions, inscriptionRequests };
}
