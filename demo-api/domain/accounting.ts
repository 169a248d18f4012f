import { roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import { basicMethods } from '../data/accounting.ts';
import type { BankAccount, PaymentMethod, Saving } from '../data/accounting.ts';
import { findPerson } from './people.ts';

/** Who may read the books, and add and change movements. */
export const bookkeepers = roles('ADM', 'ACC');
/** Who may change the accounts and settings, and collect remittances. */
export const treasurers = roles('ADM');

export const holdsRole = ({ me, club }: Call, ...codes: string[]): boolean =>
  !!me && rolesIn(me, club.id).some((code) => code === 'SDM' || codes.includes(code));

export const ofClub = <T extends { clubId: string }>(records: T[], clubId: string): T[] =>
  records.filter((record) => record.clubId === clubId);

export const findSaving = (clubId: string, id: unknown): Saving =>
  findOr404(ofClub(db.savings, clubId), String(id), 'ESAVINGNOTEXISTS');

export function savingRecord({ clubId: _club, files: _files, ...saving }: Saving, withProfile = false) {
  const profile = withProfile && findPerson(saving.facturactionProfile);
  return { ...saving, ...(profile && { facturaction: { id: profile.id, firstName: profile.firstName } }) };
}

/** Returns the club's payment methods with their secret keys, the card processor first. */
export function paymentMethodsOf(clubId: string): PaymentMethod[] {
  if (!ofClub(db.paymentMethods, clubId).length) db.paymentMethods.push(...basicMethods(clubId));
  return ofClub(db.paymentMethods, clubId);
}

export const bankAccountOf = (clubId: string, userId: string | null): BankAccount | undefined =>
  db.bankAccounts.find((account) => account.clubId === clubId && account.userId === userId);

/** Returns the `facturationProfile` of a billing profile. */
export function billingData(profileId: string) {
  const savings = db.savings.filter(({ facturactionProfile }) => facturactionProfile === profileId);
  return { ...db.fiscalData[profileId], savings: savings.map(({ id, name }) => ({ id, name })) };
}
