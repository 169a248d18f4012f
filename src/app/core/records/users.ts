import type { Day, FileText, Id, Instant } from './base';
import type { RoleCode } from './platform';
import type { TeamRecord } from './teams';

/** The permissions to publish, to comment and to notify. */
export type PermissionCode = 'PUB' | 'COM' | 'NTF';
export type UserRecord = {
  id: Id;
  username: string;
  firstName: string;
  lastName: string;
  secondSurname: string | null;
  email: string;
  birthdate: Day | null;
  gender: 'male' | 'female' | 'other';
  /** The id of a country. */
  birthplace: Id;
  textBirthplace: string;
  civilState: 'SINGLE' | 'MARRY' | 'WIDOW' | 'DIVORCE' | null;
  biography: string;
  twitter: string;
  facebook: string;
  instagram: string;
  tittok: string;
  youtube: string;
  twitch: string;
  linkedin: string;
  dataPrivacy: boolean;
  dataProtection: boolean;
  /** 2 not activated, 3 activated. */
  registrationStatus: 1 | 2 | 3;
  /** 1 new, 2 open, 3 blocked by the club, 4 blocked by a tutor. */
  lockedStatus: 1 | 2 | 3 | 4;
  lastLogin: Instant | null;
  userClub: UserClub[];
  userDocumentation: UserDocumentation[];
  userAddress: UserAddress[];
  userCif: { cif: string }[];
  userType: { type: 'NOR' | 'CLI' | 'PRO' | 'PEF' };
  userRole: { role_code: RoleCode }[];
  userCategories: { id: Id; name: string }[];
  userMedical?: UserMedical;
  userPaymentData?: UserPaymentData[];
};
/** A user's data in one club. `exitTime` is "HH:mm". */
export type UserClub = {
  phone1: string;
  phone2: string;
  phone3: string;
  company: string;
  work: string;
  brotherNumber: number;
  familiarStatus: string;
  school: string;
  course: string;
  grade: string;
  exitTime: string;
  additionalActivities: string;
  extra: string;
  otherObservations: string;
  medicalObservations: string;
  member: boolean;
  memberNumber: string;
  verified: boolean;
  userPhoto: FileText;
};
export type UserDocumentation = {
  id: Id;
  identificationDocumentType: 'NIF' | 'NIE' | 'Pasaporte' | 'Libro de familia' | 'Otro documento' | 'MED';
  identificationDocument: string;
  imageDocument: FileText | null;
  imageDocumentAux: FileText | null;
};
export type UserAddress = { id: Id; address: string; countryId: Id; regionId: Id; townId: Id; postalCodeId: string };
export type UserMedical = {
  observations: string;
  injuries: string;
  allergies: string;
  nutrition: string;
  psicology: string;
  reconDate: Day;
  finalReconDate: Day;
  privatePolicy: boolean;
  sanitaryDocument: unknown;
  document: UserDocumentation;
};
/** A user's bank account. Requests and the GET response spell the field `iban`; the POST response spells it `IBAN`. */
export type UserPaymentData = { owner: string; IBAN: string; ownerIdentificationDocument: string };
export type Me = UserRecord & {
  roles: { id: Id; code: RoleCode; clubId: Id; club: { id: Id }; teamRole: { teamId: Id; team?: TeamRecord }[] }[];
  permissions: Permissions;
  /** The clubs of all roles. `roles` itself is later reduced to those of the current club. */
  clubIds?: Id[];
};
export type SignIn = { token: string; user: Me; userPermissions?: Permissions };
/** A user's permissions. The user's own setting overrides that of the role. */
export type Permissions = { user: Partial<Record<PermissionCode, boolean>>; role: Record<PermissionCode, boolean> };
export type RolePermissions = Record<
  PermissionCode,
  Record<'ACC' | 'EDI' | 'COA' | 'COO' | 'TUT' | 'PLA' | 'MEM' | 'FAN', boolean>
>;
export type UserPermissionsEntry = {
  user: { id: Id; first_name: string; last_name: string; username: string; birthdate: Day };
  rolePermission: Record<PermissionCode, boolean>;
  userPermission: Partial<Record<PermissionCode, boolean>>;
};
/** A role of a user. `info` holds teams for PLA, COA, COO and TFN, and people for TUT and SUP. */
export type UserRole = {
  code: RoleCode;
  description?: string;
  info: ((TeamRecord & { teamMember?: unknown[]; player?: unknown }) | UserRecord)[] | null;
};
export type SupervisedInfo = {
  publicationPermissions: boolean;
  locked: boolean;
  lockedStatus: number;
  password: boolean;
};
export type UserCategory = {
  id: Id;
  name: string;
  description: string | null;
  lastSlug: string;
  active: boolean;
  user_category_id: Id | null;
  user_category: UserCategory[];
  userRole: { user: UserRecord }[];
};
export type RoleRequestRecord = {
  id: Id;
  userId: Id;
  userFirstName: string;
  userLastName: string;
  userSecondSurname: string;
  userBirthdate: Day;
  requestedRole: 'TUT' | 'PLA';
  data: {
    userId?: Id[];
    firstName?: string;
    lastName?: string;
    secondSurname?: string;
    birthdate?: Day;
    teamId?: Id;
    linkId?: Id;
  };
};
/** An opt-out: `active` is true if the user does not want this kind of notification. */
export type NotificationPreference = { type: 'PUSH' | 'EMAIL'; section: string; active: boolean };
export type UserSepaDocument = { id: Id; title: string };
export type Points = { pointsInfo?: { id: Id; clubId: Id; points: number; user: { id: Id } }; ranking: number };
export type Licence = { role: { code: RoleCode }; user: UserRecord };
export type BirthdayRecord = {
  id: Id;
  username: string;
  firstName: string;
  lastName: string;
  secondSurname: string;
  birthdate: Day;
  dataPrivacy: boolean;
};
/** A person's account state. Flags may arrive as the number 1. */
export type AccountState = {
  registrationStatus: number;
  lockedStatus: number;
  email: string;
  minor: boolean | number;
  password: boolean | number;
  tokenActive: boolean | number;
  dataProtection: boolean | number;
};
/** The server's table repeats the account state in columns with a prefix. */
export type StateColumns = { [Key in keyof AccountState as `state_${Key}`]?: AccountState[Key] };
/** A row of the server-filtered user table. */
export type UserTableRow = AccountState &
  StateColumns & {
    id: Id;
    firstName: string;
    lastName?: string;
    secondSurname?: string | null;
    surnames: string;
    username: string;
    birthdate: Day | null;
    userRole: { role_code: RoleCode; clubId?: Id }[];
    teams?: { id?: Id; title: string; link: string }[];
    seasons?: string[];
    userClubOne_verified: boolean;
  };
/** A relative of a listed user: tutors have the prefix "user", supervised people "supervised". */
export type RelativeEntry<Prefix extends 'user' | 'supervised'> = Partial<
  Record<`${Prefix}_${'id' | 'username' | 'firstName' | 'lastName' | 'secondSurname'}`, string | null>
>;
export type PositionEntry = {
  position: Id | null;
  sportPosition_code: string;
  type: string;
  code: string;
  team: string;
};
/** A row of `users_table`, which also answers a change of one user. */
export type UserDetailsRow = UserTableRow & {
  lastLogin: Instant | null;
  dataPrivacy: boolean | number;
  birthPlace_countryName?: string | null;
  Tutor?: RelativeEntry<'user'>[];
  Supervised?: RelativeEntry<'supervised'>[];
  coachPosition?: PositionEntry[];
  playerPosition?: PositionEntry[];
  userClub?: Partial<UserClub>[];
  userAddress?: Partial<UserAddress>[];
  userPaymentData?: UserPaymentData[];
  userRequests?: { status: number }[];
  userMedical_allergies?: string | null;
  userMedical_privatePolicy?: boolean | number | null;
  /** Only whether these are set is of use. */
  userFacebook_token?: unknown;
  userTwitter_token?: unknown;
} & Partial<Record<`user${'Nif' | 'Nie' | 'FamilyBook' | 'Passport'}_identificationDocument`, string | null>>;
/** An entry of the short lists that pickers load. */
export type ListedUser = UserRecord & Partial<Pick<UserClub, 'phone1' | 'phone2' | 'phone3'>>;
