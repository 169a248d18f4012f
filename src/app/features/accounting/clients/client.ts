import { isPlaceholderEmail } from '@core/people';
import { compactPhone, isPhone } from '@core/phones';
import type { Id, UserChanges, UserRecord } from '@core/records';

export type ClientFormData = { type: 'create' } | { type: 'modify'; id: Id };

/** A user of type CLI or PRO. */
export type ClientProvider = UserRecord & { phone1?: string | number | null };

export interface ClientValues {
  firstName: string;
  email: string;
  cif: string;
  phone1: string;
}

export const clientCreated = 'module.accounting.client_created';
export const clientRefused = 'module.accounting.client_refused';

const realEmail = (email: string | null) => (email && !isPlaceholderEmail(email) ? email : '');

export function valuesOf({ firstName, email, userCif, phone1, userClub }: ClientProvider): ClientValues {
  return {
    firstName,
    email: realEmail(email),
    cif: userCif?.[0]?.cif ?? '',
    phone1: String(phone1 || userClub?.[0]?.phone1 || ''),
  };
}

/** Returns the body that changes a client. The platform has no way to remove an e-mail address. */
export function bodyOf({ firstName, email, cif, phone1 }: ClientValues, present: ClientProvider): UserChanges {
  return {
    firstName,
    // An old number that the platform takes no longer stays as it is.
    ...(isPhone(phone1) && { userClub: { phone1: compactPhone(phone1) } }),
    ...(cif ? { userCif: [cif] } : { userCifRemove: valuesOf(present).cif || null }),
    ...(realEmail(email) && { email }),
  };
}
