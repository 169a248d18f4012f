import { apiUrl } from '../settings.ts';
import { seasonIds } from './clubs.ts';
import type { DemoClub } from './clubs.ts';
import { contentPages, menus } from './content.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';
import type { Game } from './sport.ts';
import type { createNews } from './news.ts';

export interface Banner {
  id: string;
  clubId: string;
  name: string;
  url: string;
  position: 'top' | 'left' | 'right';
  visible: boolean;
  order: number;
}

export interface SponsorCategory {
  id: string;
  clubId: string;
  name: string;
  sectionId: string | null;
  order: number;
  visibility: boolean;
}

export interface Sponsor {
  id: string;
  clubId: string;
  categoryId: string;
  name: string;
  url: string;
  order: number;
  visibility: boolean;
}

export interface ClubMessage {
  id: string;
  clubId: string;
  firstName: string;
  email: string;
  phone?: number;
  title: string;
  description: string;
  dataProtection: Record<string, unknown>;
  createdAt: string;
  /** Read. */
  status: boolean;
}

/** A notification by mail or push that staff sent to many. */
export interface SentNotification {
  id: string;
  clubId: string;
  channels: ('MAIL' | 'PUSH')[];
  type: 'MSG' | 'PUB' | 'ALL';
  remitterId: string;
  subject: string;
  message: string;
  createdAt: string;
  users: string[];
  mailUsers: string[];
  pushUsers: string[];
  read: string[];
}

export interface InAppNotification {
  id: string;
  clubId: string;
  userId: string;
  notificationType: 'NTF' | 'TSK';
  schemaType: string;
  parameters: Record<string, string>;
  taskResource: string;
  date: string;
  url: string | null;
  read: boolean;
  interacted: boolean;
  done: boolean;
}

export interface Inscription {
  id: string;
  clubId: string;
  title: string;
  description: string;
  seasonId: string;
  initialDate: string | null;
  finalDate: string | null;
  active: boolean;
  notStock: boolean;
  forTeam: boolean;
  tutorNumber: number;
  sections: string[];
  private: boolean;
  /** Who may sign up for a private one; an empty list asks for nothing. */
  privateData: { dates: { min: number | null; max: number | null }[]; teams: string[]; roles: string[] };
  childInscriptions: { id: string; title: string }[];
  parentInscriptions: { id: string }[];
  childInscriptionsGroups: {
    id: string;
    title: string;
    description: string;
    min: number | null;
    max: number | null;
    childInscriptionsOptional: { id: string; title: string }[];
  }[];
  inscriptionImage?: string;
  inscriptionPrice: { id: string; price: number; description: string }[];
}

export interface InscriptionRequest {
  id: string;
  inscriptionId: string;
  userId: string | null;
  /** 1 incomplete, 2 to validate, 3 rejected, 4 to put in a team, 5 accepted. */
  status: 1 | 2 | 3 | 4 | 5;
  createdAt: string;
  forTeam: boolean;
  inscriptionRelation: string;
  inscriptionRelationIdentifier: string;
  purchaseId: string | null;
  userData: Record<string, unknown>;
  data: Record<string, unknown>;
  playerData: Record<string, unknown>;
  auxForm: Record<string, unknown>;
  tutorData: Record<string, unknown>[];
}

const banners = (): Banner[] => {
  const of = (clubId: string, list: [Banner['position'], string, string, boolean?][]): Banner[] =>
    list.map(([position, name, url, visible = true], index) => ({
      id: `${clubId}${index + 1}`,
      clubId,
      name,
      url,
      position,
      visible,
      order: index,
    }));
  return [
    ...of('1', [
      ['top', 'Hazte socio: Tu asiento en el Faro te espera', 'http://localhost/registrations'],
      ['top', 'Campus del Faro: Balón por la mañana, playa por la tarde', '/registrations'],
      ['top', 'Rebajas de otra temporada: Ya pasaron', '/', false],
      ['left', 'Tienda del club: Camisetas 12 €', 'https://tienda.example/valmarin'],
      ['right', 'Busca tu equipo: De 6 a 99 años', '/team/select'],
      ['right', 'Dona material: Gracias', '/club/contact'],
    ]),
    ...of('2', [
      ['top', 'Força Unió: Fes-te soci', 'http://club2.localhost/registrations'],
      ['right', 'Bar del Molí: Entrepans calents', 'https://bar.example/moli'],
    ]),
    ...of('3', [['top', 'Copa del Litoral: Cuartos de final', '/competitions/standings']]),
  ];
};

const sponsorPlan: [clubId: string, category: string, names: string, sectionId?: string][] = [
  ['1', 'Patrocinador principal', 'Aguas de Poniente'],
  ['1', 'Patrocinadores', 'Clínica Dársena|Horno Tres Espigas|Óptica Bahía Clara|Gráficas Salitre|Talleres Bujía'],
  ['1', 'Colaboradores', 'Ferretería Poniente|Frutas Abelarda|Nautilo|Copistería Eco|Heladería Brisa|Autoescuela Ceda'],
  ['1', 'Amigos del fútbol sala', 'Bar La Cantina|Pinturas Arcoíris', '102'],
  ['2', 'Patrocinador oficial', 'Molins Farigola'],
  ['2', 'Col·laboradors', 'Forn Crostó|Fusteria Xiprer|Taxi Vall|Ferreteria Clau'],
  ['3', 'Colaboran', 'Redes Marina|Hotel Levantisco'],
];

/** What families of the second club ask all season long. */
const letters = [
  [
    'Quota del trimestre',
    'Bon dia,\nens heu passat dues vegades la quota d’aquest trimestre. Ho podeu mirar?\nGràcies!',
  ],
  ['Canvi de talla', 'La samarreta li va petita. La podem canviar per una talla més?'],
  ['Foto de l’equip', 'No vam poder venir el dia de la foto. Se’n farà una altra?'],
  ['Autocar de dissabte', 'Queden dues places a l’autocar? Hi vindrien els avis.'],
  ['Ampolla perduda', 'S’ha deixat una ampolla verda a la banqueta del camp petit.'],
  ['Provar handbol', 'La meva filla té nou anys i voldria provar un entrenament. Quin dia pot venir?'],
  ['Certificat per a la feina', 'Necessito un justificant de les hores de delegat.\nEl podeu enviar a aquest correu?'],
] as const;

export function createSite(
  today: Date,
  {
    clubs,
    people,
    games,
    news,
  }: { clubs: DemoClub[]; people: Person[]; games: Game[]; news: ReturnType<typeof createNews> },
) {
  const random = randomFrom(77);
  const ago = (hours: number) => new Date(today.getTime() - hours * 3_600_000 - random.whole(0, 59_000)).toISOString();
  /** A day at local midnight, so many from today. */
  const onDay = (days: number) => new Date(today.getFullYear(), today.getMonth(), today.getDate() + days).toISOString();

  const sponsorCategories: SponsorCategory[] = [];
  const sponsors: Sponsor[] = [];
  for (const [clubId, name, firms, sectionId = null] of sponsorPlan) {
    const category: SponsorCategory = {
      id: String(801 + sponsorCategories.length),
      clubId,
      name,
      sectionId,
      order: sponsorCategories.filter((entry) => entry.clubId === clubId).length + 1,
      visibility: true,
    };
    sponsorCategories.push(category);
    firms.split('|').forEach((firm, order) => {
      const slug = firm
        .normalize('NFD')
        .replace(/[^a-z ]/gi, '')
        .toLowerCase()
        .replaceAll(' ', '-');
      sponsors.push({
        id: String(821 + sponsors.length),
        clubId,
        categoryId: category.id,
        name: firm,
        // Not every firm has a site of its own, and one has just ended its contract.
        url: order === 4 ? '' : `https://${slug}.example`,
        order,
        visibility: firm !== 'Copistería Eco',
      });
    });
  }

  const clubMessages: ClubMessage[] = (
    [
      [
        '1',
        5,
        'Marisa',
        'Horario de los alevines',
        'Hola, ¿a qué hora terminan los alevines los jueves? Es para organizar la recogida. Gracias.',
        false,
        600123987,
      ],
      [
        '1',
        26,
        'Jaume',
        'Alquiler de la pista',
        'Somos un grupo de ocho amigos y querríamos alquilar la pista 2 los domingos por la tarde.',
        false,
      ],
      [
        '1',
        49,
        'Ferretería Poniente',
        'Pedido de balones',
        'Los cuarenta balones llegan el miércoles. ¿Los dejamos en conserjería?',
        true,
        600456321,
      ],
      [
        '1',
        130,
        'Un vecino',
        'El megáfono',
        '<p>Con todo el cariño: ¿el megáfono de la peña tiene botón de apagado?</p>',
        true,
      ],
      [
        '1',
        300,
        'Olga',
        'Objetos perdidos',
        'Mi hijo se dejó una sudadera gris en el vestuario 3. Tiene su nombre en la etiqueta.',
        true,
      ],
      ['2', 8, 'Pilar', 'Camp petit', 'Bon dia, demà hi ha entrenament si plou?', false],
      [
        '3',
        12,
        'CV Puntanegra',
        'Acta del sábado',
        'Falta la firma del segundo árbitro. ¿Cómo lo resolvemos?',
        false,
        600789654,
      ],
    ] as const
  ).map(([clubId, hours, firstName, title, description, status, phone], index) => ({
    id: String(901 + index),
    clubId,
    firstName,
    email: `${firstName
      .normalize('NFD')
      .replace(/[^a-z]/gi, '')
      .toLowerCase()}@correo.example`,
    ...(phone && { phone }),
    title,
    description,
    dataProtection: {},
    createdAt: ago(hours),
    status,
  }));

  const idOf = (username: string) => people.find((person) => person.username === username)!.id;
  const membersOfClub = (clubId: string) =>
    people.filter((person) => person.clubs.some((part) => part.clubId === clubId));
  for (const [place, { firstName, lastName, email }] of membersOfClub('2').slice(0, 119).entries()) {
    const [title, description] = letters[place % letters.length]!;
    clubMessages.push({
      ...{ id: String(1001 + place), clubId: '2', firstName: `${firstName} ${lastName}`, email, title, description },
      dataProtection: {},
      createdAt: ago(30 + place * 19),
      status: place > 2,
    });
  }
  const sentNotifications: SentNotification[] = (
    [
      [
        '1',
        30,
        'adm1',
        'MSG',
        'Cambio de pista en el próximo partido',
        'El sénior femenino juega en la pista 1. La grada abre media hora antes.',
      ],
      [
        '1',
        170,
        'edi1',
        'ALL',
        'Normas de la grada',
        'Este año la grada se llena, y eso es una gran noticia. Para que todos podamos disfrutar, recordad tres cosas sencillas: las mochilas van debajo del asiento, los pasillos se dejan libres y los carritos se quedan en la entrada, donde hay un espacio vigilado. Si animáis con bombo, la zona de la peña es la del fondo norte. Y si tenéis alguna propuesta para que los partidos sean mejores, en conserjería hay una libreta. La leemos.',
      ],
      ['2', 90, 'adm2', 'MSG', 'Dissabte no hi ha entrenament', 'El camp descansa. Ens veiem dimarts.'],
    ] as const
  ).map(([clubId, hours, remitter, type, subject, message], index) => {
    const users = membersOfClub(clubId).map(({ id }) => id);
    return {
      id: String(951 + index),
      clubId,
      channels: ['MAIL', 'PUSH'],
      type,
      remitterId: idOf(remitter),
      subject,
      message,
      createdAt: ago(hours),
      users,
      mailUsers: users,
      pushUsers: users.filter((_, place) => place % 3 === 0),
      read: users.filter((_, place) => place % 5 === 0),
    };
  });

  const startYear = today.getFullYear();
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
    finalDate: onDay(40),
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
    // The picture has the number of its form.
    inscriptionImage: String(id),
    inscriptionPrice: prices.map(([line, price], index) => ({ id: `${id}${index}`, price, description: line })),
    ...more,
  });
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
      { sections: ['101'], finalDate: null },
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
      finalDate: onDay(-30),
    }),
    inscription('1', 1108, 'Autobús del campus', '<p>Ida y vuelta desde la plaza.</p>', [['Una semana', 18]], {
      parentInscriptions: [{ id: '1101' }],
      active: false,
      inscriptionImage: undefined,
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
  /** Three wait for the offices of club 1. */
  for (const [formId, statuses] of [
    ['1101', [2, 5, 5, 4, 5, 3, 5]],
    ['1102', [2, 5, 5, 3, 1]],
    ['1107', [5, 5, 5, 3, 5, 5, 5, 3, 1]],
    ['1201', [2, 2, 5, 4, 5, 3]],
  ] as const) {
    const form = inscriptions.find(({ id }) => id === formId)!;
    const children = membersOfClub(form.clubId).filter(
      ({ birthdate }) => birthdate && startYear - Number(birthdate.slice(0, 4)) < 18,
    );
    for (const [place, status] of statuses.entries()) {
      const child = children[(place * 7 + Number(formId)) % children.length];
      const guardian = people.find(({ supervised }) => supervised.includes(child.id));
      const { firstName, lastName, secondSurname, email, birthdate, gender } = child;
      inscriptionRequests.push({
        id: String(1301 + inscriptionRequests.length),
        inscriptionId: formId,
        userId: child.id,
        status,
        createdAt: ago(place * 31 + 4),
        forTeam: false,
        inscriptionRelation: '',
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

  const notifications: InAppNotification[] = [];
  const notify = (
    userId: string,
    clubId: string,
    [notificationType, schemaType]: [InAppNotification['notificationType'], string],
    hours: number,
    taskResource: string,
    path: string | null,
    parameters: Record<string, string> = {},
  ) => {
    const old = hours > 72;
    const { record, languages } = clubs.find(({ id }) => id === clubId)!;
    const language = languages[0].language.code.toLowerCase();
    notifications.push({
      id: String(1501 + notifications.length),
      clubId,
      userId,
      notificationType,
      schemaType,
      parameters,
      taskResource,
      date: ago(hours),
      url: path && `${record.clubUrl}/${language}${path}`,
      read: old && notificationType === 'NTF',
      interacted: old && random.chance(0.6),
      done: old && notificationType === 'TSK',
    });
  };
  for (const person of people) {
    for (const { id: clubId } of clubs.filter((club) => person.roles.some((role) => role.clubId === club.id))) {
      const held = person.roles.filter((role) => role.clubId === clubId);
      const teamIds = held.flatMap(({ teamRole }) => teamRole.map(({ teamId }) => teamId));
      const posts = news.publications.filter((post) => post.clubId === clubId && post.active && !post.isPrivate);
      for (const [place, post] of posts.slice(-4).entries()) {
        const hours = (today.getTime() - new Date(post.date).getTime()) / 3_600_000;
        if (place % 2 === Number(person.id) % 2) continue;
        notify(
          person.id,
          clubId,
          ['NTF', 'PUB'],
          hours,
          `${post.languageId}_${post.id}`,
          `/publication/${post.publicationMasterId}`,
        );
      }
      const message = sentNotifications.find((sent) => sent.clubId === clubId);
      if (message) notify(person.id, clubId, ['NTF', 'MSG'], 30, message.id, null);
      const theirs = games
        .filter(({ localTeamId, visitorTeamId }) => teamIds.includes(localTeamId) || teamIds.includes(visitorTeamId))
        .sort((a, b) => a.date.localeCompare(b.date));
      const next = theirs.find(({ status }) => status === 'pending');
      const last = theirs.findLast(({ status }) => status === 'finished');
      if (next) notify(person.id, clubId, ['NTF', 'NXGM'], 7, next.id, `/games/${next.id}`, { date: next.date });
      if (last) notify(person.id, clubId, ['NTF', 'EGM'], 100, last.id, `/games/${last.id}`, { date: last.date });
      if (held.some(({ code }) => code === 'COA')) {
        if (next) notify(person.id, clubId, ['TSK', 'SUM'], 9, next.id, `/games/${next.id}`, { gameId: next.id });
        if (last) notify(person.id, clubId, ['TSK', 'AGM'], 40, last.id, `/games/${last.id}`);
      }
      if (held.some(({ code }) => code === 'ADM')) {
        for (const request of inscriptionRequests.filter(({ status }) => status === 2)) {
          if (inscriptions.find(({ id }) => id === request.inscriptionId)!.clubId !== clubId) continue;
          const hours = (today.getTime() - new Date(request.createdAt).getTime()) / 3_600_000;
          notify(person.id, clubId, ['TSK', 'REG'], hours, request.id, '/admin/registrations/list');
        }
      }
    }
  }

  return {
    banners: banners(),
    sponsorCategories,
    sponsors,
    clubMessages,
    sentNotifications,
    inscriptions,
    inscriptionRequests,
    notifications,
    contentPages: contentPages(today),
    menuItems: menus(),
    contentSiteUrl: `${apiUrl.origin}/assets/content/`,
  };
}
