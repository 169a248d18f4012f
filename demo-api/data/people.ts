/*
 * Creates the people of the demo clubs and the squads they form, and holds the helpers that read
 * or change a person's roles and club data. `createPeople` first makes the named demo accounts,
 * then fills the squads from the team plans, adds guardians for minors, derives last season's
 * squads from the current ones and ends with members and fans. A role, a club record, a squad
 * entry and the data in a team are stored separately, so joining a team has to update all of them.
 * Names, user names and ids are kept unique by state that lives inside `createPeople`.
 */
import type { RoleCode } from '../../src/app/core/records/platform.ts';
import type { PlayerData, TeamMemberRecord } from '../../src/app/core/records/teams.ts';
import type {
  PermissionCode,
  UserAddress,
  UserClub,
  UserDocumentation,
  UserRecord,
} from '../../src/app/core/records/users.ts';
import { positions } from './catalogues.ts';
import { randomFrom } from './random.ts';

/**
 * A person holds one of these for each pair of code and club. Further teams are added to
 * `teamRole` and not as further roles.
 */
export interface PersonRole {
  /**
   * Person id, code and club id joined together, which is unique because the pair of code and club
   * is.
   */
  id: string;
  code: RoleCode;
  clubId: string;
  club: { id: string };
  /** The teams of the role; empty for roles that belong to the whole club. */
  teamRole: { teamId: string }[];
}

/** A person's data in one club. */
export interface PersonClub extends UserClub {
  /**
   * One record for each club. `giveRole` creates it, and it stays when a role is dropped.
   */
  clubId: string;
}

export type { PlayerData };
export type CoachData = Required<TeamMemberRecord>['coachOne'];
/** Centimetres and grams. */
export type SeasonBody = Required<TeamMemberRecord>['userDataSeason'];

/** The parts of a user record that are built on request from the fields below. */
type ExpandedPart = Exclude<Extract<keyof UserRecord, `user${string}`>, 'username'>;

/** All data of one person. `domain/people.ts` decides what others may read of it. */
export interface Person extends Omit<UserRecord, ExpandedPart> {
  /** Ordinary person, client, provider or billing profile. */
  type: UserRecord['userType']['type'];
  cif: string[];
  /**
   * In the order in which they were granted.
   */
  roles: PersonRole[];
  clubs: PersonClub[];
  documents: UserDocumentation[];
  addresses: UserAddress[];
  /** The person's permission overrides by club id; they take precedence over role permissions. */
  permissions: Record<string, Partial<Record<PermissionCode, boolean>>>;
  favouriteTeams: string[];
  /** Ids of the people in this person's care. */
  supervised: string[];
  /** The person's data in each team, by team id. */
  playerIn: Record<string, PlayerData>;
  coachIn: Record<string, CoachData>;
  /** What was known of the person in teams that they have left, for the day when they come back. */
  playedIn?: Record<string, PlayerData>;
  /**
   * Shared by all teams of the person, and null until they first play in one.
   */
  body: SeasonBody | null;
  /** "demo" accepts the shared demo password; null means that no password is set. */
  password: { salt: string; hash: string } | 'demo' | null;
}

/**
 * Lists of person ids. The same membership is also stored in the person's roles and in `playerIn`
 * or `coachIn`, so a change here alone leaves them out of step.
 */
export interface Squad {
  players: string[];
  coaches: string[];
  coordinators: string[];
}

interface TeamPlan {
  id: string;
  clubId: string;
  sportId: string;
  gender: 'male' | 'female' | 'mixed';
  ages: [from: number, to: number];
  /**
   * The number of players wanted, counting the demo accounts that are placed in the squad
   * beforehand.
   */
  size: number;
  coaches: number;
  /** The coordinator of its section. */
  coordinator?: string;
}

/**
 * Reads the club from the first character of the team id, so '26' is a team of club '2'.
 */
const team = (
  id: string,
  sportId: string,
  gender: TeamPlan['gender'],
  from: number,
  to: number,
  size: number,
  coaches: number,
  coordinator?: string,
): TeamPlan => ({ id, clubId: id.charAt(0), sportId, gender, ages: [from, to], size, coaches, coordinator });

/**
 * The squads are filled in this order. The coordinator is given as an id that follows from the
 * place in `demoAccounts`: coo1 is at index 3, hence 1001 + 3 = 1004. Inserting an account before
 * it would break the link.
 */
const teamPlans: TeamPlan[] = [
  team('11', '18', 'female', 19, 33, 12, 2, '1004'),
  team('12', '18', 'male', 19, 35, 12, 2, '1004'),
  team('13', '18', 'female', 16, 17, 11, 1, '1004'),
  team('14', '18', 'male', 14, 15, 12, 2, '1004'),
  team('15', '18', 'mixed', 10, 11, 14, 2, '1004'),
  team('16', '22', 'male', 19, 34, 12, 1),
  team('17', '22', 'male', 14, 15, 10, 2),
  team('18', '18', 'male', 36, 52, 10, 1),
  team('21', '23', 'male', 19, 34, 14, 2),
  team('22', '23', 'female', 18, 31, 14, 2),
  team('23', '23', 'male', 16, 18, 14, 1),
  team('24', '23', 'female', 14, 15, 13, 1),
  team('25', '23', 'mixed', 8, 9, 12, 2),
  team('26', '19', 'female', 19, 32, 13, 2),
  team('27', '19', 'male', 16, 18, 12, 1),
];

/** Maps the id of each of last season's teams to that of its successor. */
const followedBy: Record<string, string> = { '111': '11', '112': '12', '113': '13', '114': '14' };

/** Demo people with a user name that says what they are; see the list printed at start. */
export const demoAccounts: { username: string; about: string }[] = [
  { username: 'adm1', about: 'administrator of club 1' },
  { username: 'edi1', about: 'editor of club 1' },
  { username: 'acc1', about: 'accountant of club 1' },
  { username: 'coo1', about: 'coordinator of basketball, club 1' },
  { username: 'coa1', about: 'coach of team 11' },
  { username: 'pla1', about: 'player of team 11' },
  { username: 'pla2', about: 'player of team 14, aged 13, supervised by tut1' },
  { username: 'tut1', about: 'guardian of pla2, pla3 and new2' },
  { username: 'mem1', about: 'member of club 1' },
  { username: 'fan1', about: 'fan of club 1' },
  { username: 'adm2', about: 'administrator of club 2' },
  { username: 'coa2', about: 'coach of team 21, club 2' },
  { username: 'adm3', about: 'administrator of club 3' },
  { username: 'sdm', about: 'super administrator of every club' },
  { username: 'multi1', about: 'player and member of club 1, coach in club 2' },
  { username: 'noconsent1', about: 'has not accepted data protection' },
  { username: 'noroles1', about: 'no role in any club' },
  { username: 'new1', about: 'not activated yet: the link is among the mails of /dev' },
  { username: 'twin1', about: 'shares an e-mail address with twin2' },
  { username: 'twin2', about: 'shares an e-mail address with twin1' },
  { username: 'new2', about: 'not activated yet, aged 13, supervised by tut1: the link is among the mails of /dev' },
  { username: 'pla7', about: 'player of three teams of club 7' },
  { username: 'adm8', about: 'administrator of club 8, an organizer' },
  { username: 'adm6', about: 'administrator of club 6, which offers every language' },
  { username: 'pla3', about: 'player of team 13, aged 16, supervised by tut1, with documents and two addresses' },
  { username: 'private1', about: 'member of club 1 with a private profile' },
  { username: 'nomail1', about: 'member of club 1 without an e-mail address' },
  { username: 'plus1', about: 'member of club 1 with a plus sign in the e-mail address' },
];

/**
 * The strings are split at spaces, so each name has to be a single word. Club 2 draws from the
 * Catalan names and the other clubs from the Spanish ones.
 */
export const names = {
  es: {
    female:
      'Lucía Martina Paula Daniela Carla Alba Noa Valeria Claudia Irene Marta Laura Elena Nerea Aitana Carmen Sara Julia Inés Rocío Candela Vega Olivia Jimena Blanca Amparo Silvia Nuria Patricia Beatriz Ioana Yasmin Adriana Lorena Raquel Miriam Teresa Ainhoa Leire Celia',
    male: 'Hugo Mateo Martín Lucas Leo Daniel Alejandro Manuel Pablo Álvaro Adrián Enzo Mario Diego David Iker Marcos Izan Nicolás Javier Sergio Carlos Gonzalo Rubén Óscar Andrés Samuel Víctor Ismael Jorge Yassine Andrei Raúl Joaquín Emilio Tomás Bruno Rafael Ignacio Guillermo',
    surnames:
      'Albiach Bermejo Calatrava Casanueva Cervantes Chillón Domenech Escrivá Ferrándiz Folgado Galiana Gandía Garrigós Izquierdo Lahoz Llopis Machancoses Marchante Marzal Mengual Monzó Olmedo Pallarés Pardiñas Pastrana Peñalver Peris Quesada Requena Ribelles Roselló Sahuquillo Sanchis Segarra Sepúlveda Soriano Tamarit Tejedor Torregrosa Valcárcel Vicedo Villaplana Zamorano Zaragozá Alarcón Bañuls Cardona Cuenca Estellés Fuentes',
  },
  ca: {
    female:
      'Laia Martina Júlia Aina Mariona Berta Queralt Ona Carlota Jana Abril Clàudia Mireia Gemma Anna Txell Roser Núria Emma Lia Bruna Ivet Cesca Judit Neus Alba Paula Rita Marina Helena Fatima Elna Ariadna Montserrat Raquel Xènia',
    male: 'Pol Marc Jan Biel Arnau Nil Roc Jordi Oriol Martí Quim Guillem Aleix Bernat Gerard Èric Ferran Adrià Pau Ignasi Sergi Joan Narcís Roger Lluc Pere Ot Xavier Albert Eloi Mamadou Isaac Àlex Josep Ramon Miquel',
    surnames:
      'Alsina Batlle Bosch Brugada Cabanas Callís Canadell Casadevall Clapés Colomer Comas Corominas Dalmau Esteve Fàbrega Feliu Ferrer Figueras Fontdevila Garriga Güell Illa Juanola Llach Llorens Masgrau Masó Mitjà Noguer Oliveras Palahí Perpinyà Planella Pratdesaba Puigdemunt Pujolràs Rabassa Ribot Roura Sala Serrat Sureda Teixidor Trias Vilanova Vilardell Vinyoles Xargay',
  },
};

/**
 * NFD separates a letter from its accent, and the filter then removes accents, hyphens and spaces
 * alike: "Chillón" becomes "chillon".
 */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[^a-z]/gi, '')
    .toLowerCase();

/** Builds a Spanish identity number with its check letter, in a range that is never issued. */
export const nif = (id: string) => {
  // Expects an id of four digits, which makes eight in all. For id 1101 the number is 99991101,
  // its remainder by 23 is 4, and the letter at index 4 is G.
  const digits = `9999${id}`;
  return digits + 'TRWAGMYFPDXBNJZSQVHLCKE'[Number(digits) % 23];
};

/**
 * Returns a new object each time, so that two people never share one. A record starts as verified;
 * whoever needs the opposite has to set it.
 */
const emptyClub = (clubId: string): PersonClub => ({
  clubId,
  phone1: '',
  phone2: '',
  phone3: '',
  company: '',
  work: '',
  brotherNumber: 0,
  familiarStatus: '',
  school: '',
  course: '',
  grade: '',
  exitTime: '',
  additionalActivities: '',
  extra: '',
  otherObservations: '',
  medicalObservations: '',
  member: false,
  memberNumber: '',
  verified: true,
  userPhoto: '',
});

/** Returns an empty person, as a sign-up creates one. */
export function blankPerson(id: string): Person {
  // The arrays and objects are new on each call and can be changed freely. Callers spread this
  // first and their own values after it, and must supply a user name and real names themselves.
  return {
    id,
    username: '',
    firstName: '',
    lastName: '',
    secondSurname: null,
    email: '',
    birthdate: null,
    gender: 'other',
    birthplace: '724',
    textBirthplace: '',
    civilState: null,
    biography: '',
    twitter: '',
    facebook: '',
    instagram: '',
    tittok: '',
    youtube: '',
    twitch: '',
    linkedin: '',
    dataPrivacy: false,
    dataProtection: false,
    registrationStatus: 2,
    lockedStatus: 1,
    lastLogin: null,
    type: 'NOR',
    cif: [],
    roles: [],
    clubs: [],
    documents: [],
    addresses: [],
    permissions: {},
    favouriteTeams: [],
    supervised: [],
    playerIn: {},
    coachIn: {},
    body: null,
    password: null,
  };
}

/** Returns an activated person for one of `demoAccounts`, who belongs to no club yet. */
export const demoAccount = (username: string, firstName: string, lastName: string): Person => ({
  ...blankPerson(String(1001 + demoAccounts.findIndex((account) => account.username === username))),
  ...{ username, firstName, lastName, email: `${username}@correo.example`, birthdate: '1990-04-12' },
  ...{ dataProtection: true, registrationStatus: 3, lockedStatus: 2, password: 'demo' },
});

/** Returns the person's data in a club, or an empty, unstored record if they do not belong to it. */
export const clubPart = (person: Person, clubId: string): PersonClub =>
  person.clubs.find((part) => part.clubId === clubId) ?? emptyClub(clubId);

/** Grants a role, optionally for a team, and adds the person to the club. */
export function giveRole(person: Person, code: RoleCode, clubId: string, teamId?: string): void {
  // Safe to call again with the same arguments: an existing role is reused, a team is added once,
  // and an existing club record keeps its data. Without a team the role is held for the whole
  // club, and teams that it already has stay.
  let held = person.roles.find((role) => role.code === code && role.clubId === clubId);
  if (!held) {
    held = { id: `${person.id}${code}${clubId}`, code, clubId, club: { id: clubId }, teamRole: [] };
    person.roles.push(held);
  }
  if (teamId && !held.teamRole.some((entry) => entry.teamId === teamId)) held.teamRole.push({ teamId });
  if (!person.clubs.some((part) => part.clubId === clubId)) person.clubs.push(emptyClub(clubId));
}

export function dropRole(person: Person, code: RoleCode, clubId: string): void {
  // Removes the role with all its teams. The club record, the squads and the data in each team are
  // left alone. The array is replaced, so a reference taken earlier still shows the old roles.
  person.roles = person.roles.filter((role) => role.code !== code || role.clubId !== clubId);
}

/**
 * The least that `add` needs. Whatever else is given replaces the generated value.
 */
type Given = Partial<Person> & Pick<Person, 'firstName' | 'lastName' | 'gender'>;

/**
 * Goes by club records and not by roles, so a person whose last role was dropped still counts.
 */
export const membersOfClub = (people: Person[], clubId: string): Person[] =>
  people.filter((person) => person.clubs.some((part) => part.clubId === clubId));

export function createPeople(today: Date): { people: Person[]; squads: Record<string, Squad> } {
  // The random choices below all use this one source, so an additional draw early on changes the
  // people made after it.
  const random = randomFrom(20);
  const people: Person[] = [];
  const squads: Record<string, Squad> = {};
  const shortNames = new Set<string>();
  // Filled with every demo account in advance, so a generated user name can never take one, even
  // if that account is created later or elsewhere.
  const usernames = new Set<string>(demoAccounts.map(({ username }) => username));
  // Generated people start at 1101. Demo accounts count up from 1001, which leaves room for a
  // hundred of them.
  let lastId = 1100;

  /** The birth date of someone of that age whose next or latest birthday is `inDays` away. */
  const bornAt = (age: number, inDays = random.whole(-170, 170)) => {
    const date = new Date(Date.UTC(today.getUTCFullYear(), today.getUTCMonth(), today.getUTCDate() + inDays));
    // If the birthday is still to come, one more year has to go. On 10 June 2025, age 14 with
    // `inDays` 5 gives 15 June 2010, and with -5 it gives 5 June 2011; both are 14 today. The year
    // is read from the shifted date, so this also holds around New Year.
    date.setUTCFullYear(date.getUTCFullYear() - age - (inDays > 0 ? 1 : 0));
    return date.toISOString().slice(0, 10);
  };

  const freeUsername = ({ firstName, lastName }: Given) => {
    // At most nine letters of the first name and eight of the surname. If the result is taken, the
    // copies are numbered from 2: laura_peris, then laura_peris2.
    const base = `${plain(firstName).slice(0, 9)}_${plain(lastName).slice(0, 8)}`;
    let username = base;
    for (let copy = 2; usernames.has(username); copy++) username = base + copy;
    usernames.add(username);
    return username;
  };

  // Stores the person without any role or club; `join` does that afterwards. The given values are
  // spread last and win over the generated ones, and the e-mail address follows from the user name
  // unless one is given.
  const add = (clubId: string, given: Given): Person => {
    const id = given.id ?? String(++lastId);
    const username = given.username ?? freeUsername(given);
    const catalan = clubId === '2';
    const street = random.pick(
      catalan
        ? ['Carrer del Pont', 'Carrer Nou', 'Plaça de l’Om', 'Carrer de la Font']
        : ['Calle del Faro', 'Calle de las Redes', 'Avenida del Puerto', 'Calle del Molino'],
    );
    const person: Person = {
      ...blankPerson(id),
      username,
      email: `${username.replace('_', '.')}@correo.example`,
      birthplace: random.chance(0.93) ? '724' : random.pick(['642', '504', '170', '620']),
      textBirthplace: catalan ? 'Girona' : 'Valencia',
      dataProtection: true,
      registrationStatus: 3,
      lockedStatus: 2,
      lastLogin: new Date(today.getTime() - random.whole(1, 100_000) * 60_000).toISOString(),
      password: 'demo',
      documents: [
        {
          id: `${id}1`,
          identificationDocumentType: 'NIF',
          identificationDocument: nif(id),
          imageDocument: null,
          imageDocumentAux: null,
        },
      ],
      addresses: [
        {
          id: `${id}1`,
          address: `${street}, ${random.whole(1, 60)}`,
          countryId: '724',
          regionId: catalan ? '17' : '46',
          townId: catalan ? '17900' : '46900',
          postalCodeId: catalan ? '17991' : '46991',
        },
      ],
      ...given,
    };
    people.push(person);
    return person;
  };

  // With `family` the surnames are fixed and only the first name is drawn.
  const newName = (clubId: string, gender: 'male' | 'female', family?: { lastName: string; secondSurname: string }) => {
    const pool = clubId === '2' ? names.ca : names.es;
    const surnames = pool.surnames.split(' ');
    // Repeats until first name and surname form an unused pair and the two surnames differ. It has
    // no other way out, so the name lists must stay larger than the number of people drawn from
    // them.
    for (;;) {
      const firstName = random.pick(pool[gender].split(' '));
      const lastName = family?.lastName ?? random.pick(surnames);
      const secondSurname = family?.secondSurname ?? random.pick(surnames);
      const shortName = `${firstName} ${lastName}`;
      if (shortNames.has(shortName) || lastName === secondSurname) continue;
      shortNames.add(shortName);
      return { firstName, lastName, secondSurname, gender };
    }
  };

  // The role comes first, because it creates the club record that `clubPart` then returns. A phone
  // number that is already there is kept, so joining again for another role or team changes
  // nothing.
  const join = (clubId: string, person: Person, code: RoleCode, teamId?: string) => {
    giveRole(person, code, clubId, teamId);
    const part = clubPart(person, clubId);
    part.phone1 ||= `60000${person.id}`;
    return person;
  };

  // These are the demo accounts.
  const account = (username: string, clubId: string, fullName: string, gender: 'male' | 'female', age: number) => {
    // The full name must be exactly three words, or a part would be missing or dropped.
    const [firstName, lastName, secondSurname] = fullName.split(' ') as [string, string, string];
    // Reserves the name, so that `newName` does not give it to a generated person later.
    shortNames.add(`${firstName} ${lastName}`);
    // The index in `demoAccounts` fixes the id: pla2 is at index 6 and gets 1007.
    const id = String(1001 + demoAccounts.findIndex((entry) => entry.username === username));
    return add(clubId, { id, username, firstName, lastName, secondSurname, gender, birthdate: bornAt(age) });
  };
  join('1', account('adm1', '1', 'Amparo Casanueva Llopis', 'female', 46), 'ADM');
  join('1', account('edi1', '1', 'Bruno Tejedor Marzal', 'male', 29), 'EDI');
  join('1', account('acc1', '1', 'Celia Pardiñas Soriano', 'female', 51), 'ACC');
  // The coordinator, the coaches and the players are created without a role here. They get it
  // below, together with their team. The squad loop looks the coordinator up by id, so the account
  // must exist before it starts.
  account('coo1', '1', 'Joaquín Escrivá Peris', 'male', 44);
  const coach1 = account('coa1', '1', 'Nuria Torregrosa Gandía', 'female', 38);
  const player1 = account('pla1', '1', 'Vega Sahuquillo Mengual', 'female', 24);
  const player2 = account('pla2', '1', 'Leo Ribelles Quesada', 'male', 13);
  const guardian1 = join('1', account('tut1', '1', 'Teresa Quesada Folgado', 'female', 43), 'TUT');
  const member1 = join('1', account('mem1', '1', 'Emilio Villaplana Chillón', 'male', 63), 'MEM');
  const fan1 = join('1', account('fan1', '1', 'Miriam Zamorano Bañuls', 'female', 21), 'FAN');
  join('2', account('adm2', '2', 'Roser Casadevall Illa', 'female', 49), 'ADM');
  const coach2 = account('coa2', '2', 'Narcís Planella Roura', 'male', 41);
  join('3', account('adm3', '3', 'Gonzalo Peñalver Cuenca', 'male', 55), 'ADM');
  join('3', account('sdm', '3', 'Silvia Olmedo Requena', 'female', 37), 'SDM');
  const everywhere = account('multi1', '1', 'Ismael Cardona Alsina', 'male', 33);
  join('1', account('noconsent1', '1', 'Lorena Valcárcel Fuentes', 'female', 26), 'FAN').dataProtection = false;
  // Never passed to `join`, so this person has neither a role nor a club record.
  account('noroles1', '1', 'Andrei Marchante Lahoz', 'male', 30);
  const new1 = join('1', account('new1', '1', 'Irene Galiana Estellés', 'female', 22), 'FAN');
  const notActivated = {
    dataProtection: false,
    registrationStatus: 2,
    lockedStatus: 1,
    lastLogin: null,
    password: null,
  } as const;
  // Overwrites the activated state that `add` gives to everyone.
  Object.assign(new1, notActivated);
  for (const twin of [
    account('twin1', '1', 'Carla Monzó Alarcón', 'female', 18),
    account('twin2', '1', 'Mario Monzó Alarcón', 'male', 18),
  ]) {
    join('1', twin, 'MEM').email = 'familia.monzo@correo.example';
  }
  fan1.favouriteTeams = ['11', '12'];
  member1.favouriteTeams = ['12'];
  // This person has roles in clubs 1, 2 and 1, in that order.
  join('1', everywhere, 'PLA', '16');
  // The squad loop joins this person to the same teams again. By then the roles exist and are
  // reused, so the order set here survives.
  join('2', everywhere, 'COA', '27');
  join('1', everywhere, 'MEM');

  // The squads.
  const supervise = (guardian: Person, child: Person, clubId: string) => {
    // The link has two sides: the id in the guardian's list, and the roles SUP for the child and
    // TUT for the guardian. A guardian of several children holds TUT once.
    guardian.supervised.push(child.id);
    join(clubId, child, 'SUP');
    join(clubId, guardian, 'TUT');
  };
  const guardianOf = (child: Person, clubId: string) => {
    const gender = random.chance(0.6) ? 'female' : 'male';
    // A father shares the child's first surname and a mother the second, as with Leo Ribelles
    // Quesada and Teresa Quesada Folgado. The child therefore needs a second surname; the one
    // generated player without any is in an adult team.
    const shared = gender === 'male' ? child.lastName : child.secondSurname!;
    const pool = (clubId === '2' ? names.ca : names.es).surnames.split(' ');
    // The shared surname is left out of the draw. Otherwise both surnames could be equal, and
    // `newName` would reject that fixed pair for ever.
    const family = { lastName: shared, secondSurname: random.pick(pool.filter((name) => name !== shared)) };
    return add(clubId, { ...newName(clubId, gender, family), birthdate: bornAt(random.whole(36, 54)) });
  };

  const bodyOf = (age: number, gender: Person['gender']): SeasonBody => {
    const grown = gender === 'male' ? 186 : 174;
    // Each year below 17 takes off 5.4 cm. A boy of 13 starts from 186 - 4 * 5.4 = 164.4 before
    // the random spread.
    const height = Math.round(grown - Math.max(0, 17 - age) * 5.4 + random.whole(-9, 9));
    const sizes = ['8', '10', '12', 'S', 'M', 'L', 'XL', '2XL'] as const;
    // One size for every 10 cm above 122, held within the list at both ends: 164 cm gives index 4,
    // which is M.
    const size = sizes[Math.min(sizes.length - 1, Math.max(0, Math.floor((height - 122) / 10)))];
    // The weight comes from a body mass index between 20 and 24.5, held as ten times its value,
    // and is rounded to 100 grams. For 180 cm and 220 this is 712.8, rounded to 713, hence 71,300
    // grams.
    return {
      height,
      weight: Math.round((height * height * random.whole(200, 245)) / 10_000) * 100,
      wingspan: height + random.whole(-3, 7),
      laterality: random.pick(['RIGHT', 'RIGHT', 'RIGHT', 'LEFT', 'BOTH']),
      equipment: { sizeShirt: size, sizeTrouser: size },
    };
  };

  // Stores all that makes a person a player of the team except the squad list, which the caller
  // writes. An earlier entry for the same team is replaced. The seasons played are limited by age:
  // at most 2 for a child of 10, and never more than 9.
  const playFor = (person: Person, { id, clubId, sportId }: TeamPlan, number: number, age: number) => {
    join(clubId, person, 'PLA', id);
    const playable = positions.filter((entry) => entry.sportId === sportId);
    // The shirt number decides the position, so a squad spreads evenly over those of its sport.
    // The sport needs at least one position in the catalogue.
    const place = number % playable.length;
    // Kept if it exists, so a second team or last season's squad does not change a person's
    // measurements.
    person.body ??= bodyOf(age, person.gender);
    person.playerIn[id] = {
      teamId: id,
      number,
      numberSeasons: random.whole(1, Math.max(1, Math.min(9, age - 8))),
      position: playable[place].id,
      secondPosition: random.chance(0.4) ? playable[(place + 1) % playable.length].id : null,
      thirdPosition: null,
      sportsName: random.chance(0.15) ? person.firstName.slice(0, 4).toUpperCase() : null,
      licenseNumber: `L${clubId}${person.id}`,
      coachOpinion: '',
      // One player per squad has no photo.
      imageId: number === 9 ? null : `${id}${person.id}`,
    };
  };

  const train = (person: Person, { id, clubId }: TeamPlan, place: number) => {
    join(clubId, person, 'COA', id);
    // The first coach gets the first staff position and the second the next. The catalogue needs
    // at least as many as the largest number of coaches in a plan.
    const staff = positions.filter(({ type }) => type === 'COA');
    person.coachIn[id] = {
      teamId: id,
      position: staff[place].id,
      numberSeasons: random.whole(1, 8),
      imageId: `${id}${person.id}`,
    };
  };

  // These people take the first places in their squads and keep the age of their account, so pla2
  // plays at 13 in a team of 14 and 15 year olds.
  const known: Record<string, { players?: Person[]; coaches?: Person[] }> = {
    '11': { players: [player1], coaches: [coach1] },
    '14': { players: [player2] },
    '16': { players: [everywhere] },
    '21': { coaches: [coach2] },
    '27': { coaches: [everywhere] },
  };
  // These long names test narrow columns.
  const unusual: Record<string, Pick<Person, 'firstName' | 'lastName' | 'secondSurname'>> = {
    '12': {
      firstName: 'Maximiliano Alejandro',
      lastName: 'Fernández-Montesinos',
      secondSurname: 'de la Encina Valcárcel',
    },
    '16': { firstName: 'Yassine', lastName: 'Benhaddar', secondSurname: null },
    '22': { firstName: 'Maria dels Àngels', lastName: 'Puigdemunt-Casadevall', secondSurname: 'de Sant Esteve' },
  };

  for (const [index, plan] of teamPlans.entries()) {
    const { id, clubId, ages, gender } = plan;
    // A copy, so that adding players does not change `known`.
    const players = [...(known[id]?.players ?? [])];
    while (players.length < plan.size) {
      const age = random.whole(...ages);
      const sex = gender === 'mixed' ? random.pick(['male', 'female'] as const) : gender;
      const place = players.length;
      // The places 1 and 3 are always generated people, because a squad has at most one known
      // player, at place 0. The spread of `unusual` follows the drawn name and replaces it; for
      // teams without an entry it adds nothing.
      const person = add(clubId, {
        ...newName(clubId, sex),
        ...(place === 3 && unusual[id]),
        // Every squad has one player whose birthday is within a few days of today.
        birthdate: place === 1 ? bornAt(age, (index % 7) - 1) : bornAt(age),
        dataPrivacy: random.chance(age < 18 ? 0.4 : 0.06),
      });
      players.push(person);
      // Only generated players get a guardian here. The guardian of pla2 is set after the loop.
      if (age < 18) {
        const guardian = guardianOf(person, clubId);
        supervise(guardian, person, clubId);
        // A child under 14 uses the guardian's address and has never logged in. From 14 on they
        // keep their own.
        if (age < 14) Object.assign(person, { email: guardian.email, lastLogin: null });
      }
    }
    players.forEach((person, place) => {
      // A difference of calendar years, so it can be one more than the real age before the
      // birthday.
      const age = today.getUTCFullYear() - Number(person.birthdate!.slice(0, 4));
      // Numbers start at 4 for sport 18 and at 1 for the others.
      playFor(person, plan, place + (plan.sportId === '18' ? 4 : 1), age);
    });

    const coaches = [...(known[id]?.coaches ?? [])];
    while (coaches.length < plan.coaches) {
      const sex = random.pick(['male', 'female'] as const);
      coaches.push(add(clubId, { ...newName(clubId, sex), birthdate: bornAt(random.whole(24, 58)) }));
    }
    coaches.forEach((person, place) => train(person, plan, place));

    // Plans without a coordinator find nobody here. For teams 11 to 15 the same person collects
    // the teams in one role.
    const coordinator = people.find((person) => person.id === plan.coordinator);
    if (coordinator) join(clubId, coordinator, 'COO', id);
    squads[id] = {
      players: players.map((person) => person.id),
      coaches: coaches.map((person) => person.id),
      coordinators: coordinator ? [coordinator.id] : [],
    };
  }
  supervise(guardian1, player2, '1');

  // Some users have permission overrides that grant or deny more than their role does.
  const { players, coaches } = squads['12'];
  // Replaces all overrides of the person in club 1 and does not merge them.
  const setting = (id: string, permissions: Partial<Record<PermissionCode, boolean>>) =>
    (people.find((person) => person.id === id)!.permissions['1'] = permissions);
  setting(coaches[1], { PUB: false });
  setting(players[0], { PUB: true, COM: true });
  setting(players[3], { COM: false });

  // Last season's squads: most of today's, and two players who have left since.
  for (const [id, now] of Object.entries(followedBy)) {
    // Today's plan under last season's team id, so that `playFor` and `train` store the data next
    // to the current entry and do not overwrite it.
    const plan = { ...teamPlans.find((entry) => entry.id === now)!, id };
    const { players, coaches, coordinators } = squads[now];
    // All but the last two: of the 12 players in team 11, ten were there last season.
    const stayed = players.slice(0, -2).map((playerId) => people.find((person) => person.id === playerId)!);
    const sex = plan.gender === 'female' ? 'female' : 'male';
    const left = [0, 1].map(() => add('1', { ...newName('1', sex), birthdate: bornAt(plan.ages[1] + 1) }));
    const squad = [...stayed, ...left];
    // The places of those who stayed are the same as today, so they keep their shirt numbers. The
    // lowest age of the plan stands in for each player's own and limits the seasons played.
    squad.forEach((person, place) => playFor(person, plan, place + 4, plan.ages[0]));
    coaches.forEach((coachId, place) =>
      train(
        people.find((person) => person.id === coachId)!,
        plan,
        place,
      ),
    );
    for (const coordinatorId of coordinators)
      join(
        '1',
        people.find(({ id }) => id === coordinatorId)!,
        'COO',
        id,
      );
    // Copies of the lists, so a later change to one season's staff does not reach the other.
    squads[id] = { players: squad.map((person) => person.id), coaches: [...coaches], coordinators: [...coordinators] };
  }

  // Members and fans, some of them not activated, not verified yet or blocked.
  const crowd: [clubId: string, code: RoleCode, count: number][] = [
    ['1', 'MEM', 16],
    ['1', 'FAN', 9],
    ['2', 'MEM', 8],
    ['2', 'FAN', 5],
    ['3', 'MEM', 7],
  ];
  for (const [clubId, code, count] of crowd) {
    for (let place = 0; place < count; place++) {
      const sex = random.pick(['male', 'female'] as const);
      const person = add(clubId, { ...newName(clubId, sex), birthdate: bornAt(random.whole(18, 79)) });
      join(clubId, person, code);
      // The places repeat in groups of eight. In a crowd of 16, places 3 and 11 are not activated,
      // 4 and 12 not verified, and 5 and 13 blocked; a crowd of five has no blocked person.
      if (place % 8 === 3)
        Object.assign(person, { registrationStatus: 2, lockedStatus: 1, lastLogin: null, password: null });
      // `join` has stored the club record by now, so this change lasts.
      if (place % 8 === 4) clubPart(person, clubId).verified = false;
      if (place % 8 === 5) person.lockedStatus = 3;
    }
  }

  const new2 = account('new2', '1', 'Aina Quesada Ferrer', 'female', 13);
  Object.assign(new2, notActivated);
  // Gives tut1 a second child, in addition to pla2.
  supervise(guardian1, new2, '1');

  // Players and members have a member number.
  for (const person of people) {
    for (const { code, clubId } of person.roles) {
      // Goes by the role MEM and runs last, when all roles have been granted. The number is the id
      // without its first digit, so mem1 with id 1009 gets 009. It stays unique while all ids have
      // four digits and start with 1.
      if (code === 'MEM') Object.assign(clubPart(person, clubId), { member: true, memberNumber: person.id.slice(1) });
    }
  }
  return { people, squads };
}
