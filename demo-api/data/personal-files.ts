/*
 * Adds three members and a junior player to the demo data, then builds the papers that belong to
 * individual people. The people and squads passed in are changed in place, while mandates, medical
 * records and private files come back as new lists. The junior has to be added before those lists
 * are built, because one medical record and the certificate file need her id. A second call on the
 * same records would append the same accounts again.
 */
import type { NotificationPreference, UserMedical } from '../../src/app/core/records/users.ts';
import { pdf } from '../pictures/pdf.ts';
import { placeholderEmail } from '../settings.ts';
import { clubPart, demoAccount, giveRole, nif } from './people.ts';
import type { Person, Squad } from './people.ts';

/** A file is kept as a data URL. */
export interface PrivateFile {
  name: string;
  userId: string;
  file: string;
}
export interface Mandate {
  id: string;
  clubId: string;
  userId: string;
  title: string;
  file: string;
}
export type MedicalRecord = { clubId: string; userId: string } & Partial<Omit<UserMedical, 'document'>>;
export type OptOut = { clubId: string; userId: string } & Omit<NotificationPreference, 'active'>;

interface Records {
  people: Person[];
  squads: Record<string, Squad>;
}

/**
 * Used both as the imageDocument of the junior's MED paper and as the name of the private file.
 * The two must stay equal for the paper to point at a stored file.
 */
const certificate = 'reconocimiento-pla3';
const pdfUrl = (title: string, text: string) => `data:application/pdf;base64,${pdf(title, text).toString('base64')}`;

/** What people keep in their settings, and the accounts that show its special cases. */
export function createPersonalFiles(today: Date, records: Records) {
  addMembers(records);
  const junior = addJunior(today, records);
  const player = { clubId: '1', userId: '1006' };
  // Ids count from 1, so the first mandate is 1 with the title "Mandato cuota anual.pdf". The
  // suffix goes on the record's title only; the PDF itself is drawn with the bare title.
  const mandates: Mandate[] = ['Mandato cuota anual', 'Mandato equipación', 'Mandato campus'].map((title, index) => ({
    ...player,
    id: String(index + 1),
    title: `${title}.pdf`,
    file: pdfUrl(title, 'Orden de domiciliación de adeudo directo SEPA'),
  }));
  const medicalRecords: MedicalRecord[] = [
    { ...player, allergies: 'Frutos secos', injuries: 'Esguince del tobillo derecho, recuperado', privatePolicy: true },
    { clubId: '1', userId: junior.id, observations: 'Asma leve: lleva inhalador' },
  ];
  const privateFiles: PrivateFile[] = [
    { name: certificate, userId: junior.id, file: pdfUrl('Reconocimiento médico', 'Apta para la práctica deportiva') },
  ];
  return { mandates, medicalRecords, privateFiles, noticeOptOuts: [] as OptOut[] };
}

function addMembers({ people }: Records): void {
  const members: Person[] = [
    { ...demoAccount('private1', 'Olga', 'Reservado'), gender: 'female', dataPrivacy: true },
    { ...demoAccount('nomail1', 'Fermín', 'Ortells'), gender: 'male', email: placeholderEmail },
    { ...demoAccount('plus1', 'Sonia', 'Mascarell'), gender: 'female', email: 'sonia+club@correo.example' },
  ];
  for (const member of members) {
    giveRole(member, 'MEM', '1');
    // The result of Object.assign is dropped, so this relies on clubPart handing back the object
    // that belongs to the member. The member number is the id without its first character: 1006
    // would give 006.
    Object.assign(clubPart(member, '1'), { member: true, memberNumber: member.id.slice(1) });
  }
  people.push(...members);
}

/** The second child of tut1. Her second address lies in a country without regions. */
function addJunior(today: Date, { people, squads }: Records): Person {
  const teamId = '13';
  const junior = demoAccount('pla3', 'Noa', 'Ribelles');
  const { id } = junior;
  const papers = [
    ['NIF', nif(id), null],
    ['Pasaporte', 'XDA000416', null],
    ['Libro de familia', '000416', null],
    ['MED', 'RM-416', certificate],
  ] as const;
  // The first player of the squad serves as a template for address, body and playing details.
  // Squad 13 must already have a player who is in people, otherwise the reads below fail on
  // undefined.
  const teammate = people.find((person) => person.id === squads[teamId].players[0])!;
  // Fills the existing account in place, and satisfies checks the literal without widening it. The
  // body is cloned deeply so that editing one girl leaves the other alone. The birthdate is 1
  // January sixteen UTC years back, so she is 16 throughout the current year.
  Object.assign(junior, {
    secondSurname: 'Quesada',
    gender: 'female',
    birthdate: `${today.getUTCFullYear() - 16}-01-01`,
    documents: papers.map(([identificationDocumentType, identificationDocument, imageDocument], index) => ({
      ...{ id: `${id}${index + 1}`, identificationDocumentType, identificationDocument },
      ...{ imageDocument, imageDocumentAux: null },
    })),
    addresses: [
      { ...teammate.addresses[0], id: `${id}1`, address: 'Calle del Faro, 8' },
      { id: `${id}2`, address: 'Calle Mayor, 12', countryId: '32', regionId: '', townId: '', postalCodeId: '' },
    ],
    body: structuredClone(teammate.body),
    playerIn: {
      [teamId]: { ...teammate.playerIn[teamId], number: 3, sportsName: null, licenseNumber: `L1${id}`, imageId: null },
    },
  } satisfies Partial<Person>);
  giveRole(junior, 'PLA', '1', teamId);
  giveRole(junior, 'SUP', '1');
  // Membership is recorded on both sides: here in the squad and above in the junior's playerIn
  // under the same teamId. Change them together.
  squads[teamId].players.push(id);
  // The tutor must already be in people, since a failed lookup would throw here.
  people.find(({ username }) => username === 'tut1')!.supervised.push(id);
  people.push(junior);
  return junior;
}
