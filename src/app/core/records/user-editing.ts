import type { FiscalData } from './accounting';
import type { Editable, FileText, Id } from './base';
import type { UserAddress, UserClub, UserDocumentation, UserMedical, UserRecord } from './users';

/** A new account. If its e-mail address has accounts already, `sendMail` mails them and `force` adds one more. */
export type NewAccount = Pick<UserRecord, 'firstName' | 'lastName' | 'secondSurname' | 'email' | 'birthdate'> & {
  dataProtection: boolean;
  clubNotificationsPermission: boolean;
  sendMail?: true;
  force?: true;
};

type PersonalField =
  | 'username'
  | 'firstName'
  | 'lastName'
  | 'secondSurname'
  | 'email'
  | 'birthdate'
  | 'gender'
  | 'birthplace'
  | 'textBirthplace'
  | 'civilState'
  | 'biography'
  | 'twitter'
  | 'facebook'
  | 'instagram'
  | 'tittok'
  | 'youtube'
  | 'twitch'
  | 'linkedin'
  | 'dataProtection';

/** The changes to a user. A stored address or document that is neither listed nor removed stays as it is. */
export type UserChanges = Editable<Pick<UserRecord, PersonalField>> & {
  userClub?: Editable<UserClub>;
  userAddress?: Editable<UserAddress>[];
  userAddressRemove?: Id[];
  userDocumentation?: Editable<UserDocumentation>[];
  userDocumentationRemove?: Id[];
  /** A client's tax id travels as a text, a billing profile's as a record. */
  userCif?: string[] | UserRecord['userCif'];
  userCifRemove?: string | null;
  facturationProfile?: FiscalData;
  locked?: boolean;
  /** With `locked`: a child's account waits for its tutor's consent. */
  validating?: boolean;
  deletedAt?: boolean;
};

/** The whole medical record. The id of a new document is -1. */
export type UserMedicalBody = Editable<Omit<UserMedical, 'document'>> & {
  documentNumber: string | null;
  document: { id: Id | -1; identificationDocument: string | null; imageDocument: FileText | null };
};
