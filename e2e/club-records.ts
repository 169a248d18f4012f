/*
 * Condenses the stored records of the demo API into a few short texts for each person, so that two
 * states can be compared. The records are fetched whole with readRecords, and factsOf turns them
 * into a map by person id. Phone, roles, account, card and medical record are taken from club 1,
 * while movements are matched by person alone. Missing values become empty texts in the named
 * fields, and what has no field of its own lands in the others.
 */
import type { World } from '../demo-api/data/world.ts';
import type { CallAs } from './fixtures.ts';

/** What the club has stored of a person, in short texts that can be compared and read. */
export interface Facts {
  name: string;
  birthdate: string;
  email: string;
  phone: string;
  size: string;
  /** The numbers of identity documents. */
  documents: string[];
  /** The last digits. */
  account: string;
  /** The holder's name and document. */
  holder: string;
  /**
   * The third part of the card's id between underscores: "a_b_c" gives "c".
   */
  card: string;
  tutors: string[];
  roles: string[];
  teams: string[];
  /**
   * Concept, value, method, section and payer in one text. A missing section or payer leaves its
   * place empty, as in "Ficha, 1200, DOM, , ".
   */
  movements: string[];
  /** Everything else, so that no change stays unseen. */
  others: object;
}

export const readRecords = (callAs: CallAs) => callAs<World>(null, 'GET', '/dev/records');

/**
 * Missing parts are dropped before joining, so no double spaces arise.
 */
export const nameOf = (person: { firstName?: string; lastName?: string; secondSurname?: string | null }) =>
  [person.firstName, person.lastName, person.secondSurname].filter(Boolean).join(' ');

/** What is known of everybody, by their ids. */
export type Club = Map<string, Facts>;

export function factsOf({ people, clubs, bankAccounts, storedCards, medicalRecords, movements, teams }: World): Club {
  const names = new Map(people.map((person) => [person.id, nameOf(person)]));
  const sections = new Map(clubs.flatMap(({ record }) => record.section.map(({ id, name }) => [id, name])));
  const isOf = (id: string) => (entry: { userId: string; clubId: string }) =>
    entry.userId === id && entry.clubId === '1';
  const entries = people.map((person): [string, Facts] => {
    const { id, birthdate, email, roles, playerIn, body, clubs: parts, documents, ...others } = person;
    // A person who does not belong to club 1 gets an empty part here, and so an empty phone.
    const { phone1 = '', ...club } = parts.find(({ clubId }) => clubId === '1') ?? {};
    const account = bankAccounts.find(isOf(id));
    const { sizeShirt = null, ...equipment } = body?.equipment ?? {};
    // The equipment is spread out among the measures and its own key is emptied. Empty values are
    // filtered out, so a measure stored as null equals one that was never stored.
    const measures = Object.entries({ ...body, ...equipment, equipment: null }).filter(([, value]) => value);
    const own = movements.filter(({ userId }) => userId === id);
    // Documents, tutors and teams are sorted, so their stored order makes no difference, whereas
    // roles and movements keep theirs. The supervised ids are blanked among the others because the
    // same link already shows as a tutor of the supervised person.
    return [
      id,
      {
        ...{ name: nameOf(person), birthdate: birthdate ?? '', email, phone: phone1, size: sizeShirt ?? '' },
        documents: documents.map(({ identificationDocument }) => identificationDocument ?? '').sort(),
        ...{
          account: account?.IBAN.slice(-4) ?? '',
          holder: account ? `${account.owner}, ${account.ownerIdentificationDocument}` : '',
        },
        card: storedCards.find(isOf(id))?.cardId?.split('_')[2] ?? '',
        tutors: people
          .filter(({ supervised }) => supervised.includes(id))
          .map(nameOf)
          .sort(),
        roles: roles.filter(({ clubId }) => clubId === '1').map(({ code }) => code),
        teams: [...new Set(Object.keys(playerIn).map((team) => teams.find((entry) => entry.id === team)!.name))].sort(),
        movements: own.map(({ concept, value, paymentMethod, sectionId, payUserId }) =>
          [concept, value, paymentMethod, sections.get(sectionId ?? ''), names.get(payUserId ?? '')].join(', '),
        ),
        others: { ...others, supervised: null, club, measures, medical: medicalRecords.find(isOf(id)) },
      },
    ];
  });
  return new Map(entries);
}
