/*
 * Creates the messages that clubs receive through their contact form and the notifications that
 * their staff have sent. Short tables written by hand are mapped to full records, and club 2 also
 * gets a long inbox made from its members and a few repeated letters. Both kinds take their times
 * from one shared generator, so adding a row shifts the seconds of those that follow. Users, clubs
 * and publications are looked up in the sources, which must be complete beforehand.
 */
import type {
  ClubMessage as ClubMessageRecord,
  SentNotification as SentNotificationRecord,
} from '../../src/app/core/records/site.ts';
import type { DemoClub } from './clubs.ts';
import type { Publication } from './news.ts';
import { hoursBefore } from './dates.ts';
import { membersOfClub } from './people.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';

export type ClubMessage = ClubMessageRecord & { clubId: string };

/** An e-mail or push notification that staff sent to several users. */
export interface SentNotification extends Omit<SentNotificationRecord, 'remitter' | 'numUsersMail' | 'numUsersPush'> {
  clubId: string;
  /**
   * Holds an id in place of the omitted `remitter`, so the sender's details have to be joined from
   * the people.
   */
  remitterId: string;
  /** The number of phones reached on which nobody is signed in. */
  anonymous: number;
}

/** Two of three people have the club's phone application. */
export const hasPhoneApp = (userId: string): boolean => Number(userId) % 3 !== 2;

/** These messages fill the long inbox of club 2. */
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

export function createMessages(
  today: Date,
  sources: { clubs: DemoClub[]; people: Person[]; publications: Publication[] },
) {
  const { clubs, people, publications } = sources;
  const ago = hoursBefore(today, randomFrom(77));
  // Each row holds club, age in hours, name, title, text, status and perhaps a phone. The e-mail
  // name comes from the sender: normalizing splits an accent from its letter, so that just the
  // accent is dropped, and "Un vecino" becomes unvecino. Ids follow the order of rows from 901.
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
  // Takes at most 119 members, so these ids end at 1119 and the inbox is as long as the club
  // allows.
  for (const [place, { firstName, lastName, email }] of membersOfClub(people, '2').slice(0, 119).entries()) {
    // The letters repeat in turn: with seven of them, place 8 gets the second one again.
    const [title, description] = letters[place % letters.length];
    // The messages lie 19 hours apart, from 30 hours ago to 2272 for place 118. Just the three
    // newest have a false status.
    clubMessages.push({
      ...{ id: String(1001 + place), clubId: '2', firstName: `${firstName} ${lastName}`, email, title, description },
      dataProtection: {},
      createdAt: ago(30 + place * 19),
      status: place > 2,
    });
  }
  // Each row holds club, age in hours, sender's username, type, subject and text. The type decides
  // the channels and the recipients below.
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
    // Every member of the club receives the notification, whatever audience its data names.
    const users = membersOfClub(people, clubId).map(({ id }) => id);
    const link = `${clubs.find(({ id }) => id === clubId)!.record.clubUrl}/es/club/contact?q=año`;
    // The second team no longer exists.
    const audience = type === 'MSG' && { roles: ['PLA', 'TUT'], teams: [`${clubId}1`, '9999'] };
    // MSG goes to all users by mail and to those with the application by push, so user 4 gets both
    // and user 5 only the mail. ALL goes by push alone and also counts anonymous phones. `data` is
    // text, as JSON, and a false `audience` adds nothing to it. Every fifth user has read it: of
    // ten users, those at places 0 and 5.
    return {
      id: String(951 + index),
      clubId,
      channels: type === 'ALL' ? ['PUSH'] : ['MAIL', 'PUSH'],
      type,
      remitterId: idOf(remitter),
      data: JSON.stringify({ subject, message, link, linkText: '', ...audience }),
      anonymous: type === 'ALL' ? 42 : 0,
      createdAt: ago(hours),
      users,
      mailUsers: type === 'ALL' ? [] : users,
      pushUsers: type === 'ALL' ? users : users.filter(hasPhoneApp),
      read: users.filter((_, place) => place % 5 === 0),
    };
  });
  // Serves as the base of the two extra records below, which keep its club, sender and users.
  const [first] = sentNotifications;
  // Takes the last active publication in list order, not by date. Club 1 must have one, since its
  // fields are read at once.
  const post = publications.findLast(({ clubId, active }) => clubId === '1' && active)!;
  // A PUB notification has data of another shape: it carries the publication's master id and title
  // instead of a subject and a link.
  const notice = JSON.stringify({
    id: post.publicationMasterId,
    title: post.title,
    message: 'Ya en la web.',
    images: [],
  });
  sentNotifications.push(
    { ...first, id: '960', type: 'PUB', channels: ['PUSH', 'MAIL'], data: notice, anonymous: 12, createdAt: ago(200) },
    // An old record whose content was cut off.
    { ...first, id: '961', channels: ['MAIL'], pushUsers: [], data: '{"subject":"Lote', createdAt: ago(900) },
  );

  return { clubMessages, sentNotifications };
}
