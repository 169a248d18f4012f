/*
 * Maps the five kinds of settings records onto the accounting and users services. Reading yields a
 * row tagged with its kind, or nothing if the record is not found; creating and updating reshape
 * the form's values into the body that each call takes. Addresses have no calls of their own and
 * travel inside the billing profile that owns them, so they need its `profileId`. Creating a
 * profile goes through the user import, whose refusal becomes an error of the stream.
 */
import { inject, Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiUsersService } from '@communications/api-users.service';
import { plainIban } from '@core/iban';
import type { AccountingCategory, BillingProfile, Id, SavingChanges, UserChanges } from '@core/records';
import { Refused } from '@core/requests/api-error';
import { UserImportCsv } from '@features/users/shared/user-import-csv';
import { parentOf } from '@shared/ordering/tree';
import { isRefused } from '../import-text';
import { generateSEPACode } from './billing-profile';
import type { AccountingEditDialogData, SettingsRow, SettingsValues } from './templates';

/**
 * The casts to this type check nothing at run time. They rest on the billing template, which marks
 * all five fields as required.
 */
type ProfileValues = Record<'firstName' | 'email' | 'cif', string> & Record<'fiscalDay' | 'fiscalMonth', number>;

/** Reads and writes the records of the accounting settings for their dialog. */
@Injectable({ providedIn: 'root' })
export class SettingsRecords {
  private readonly api = inject(ApiAccountingService);
  private readonly apiUsersService = inject(ApiUsersService);

  read({ type, profileId }: AccountingEditDialogData, id: Id): Observable<SettingsRow | undefined> {
    // Passes a missing record on untouched; spreading it would yield an object with nothing but a
    // `key`, which would look like a found row.
    const tagged = map((found: object | undefined) => found && ({ ...found, key: type } as SettingsRow));
    switch (type) {
      case 'taxes':
        return this.api.getAllTaxes().pipe(
          map((all) => all.find((tax) => tax.id === id)),
          tagged,
        );
      case 'boxes':
        return this.api.getOneSaving(id).pipe(tagged);
      case 'categories':
        return this.api.getAllCategories().pipe(
          map((tree) => categoryIn(tree, id)),
          tagged,
        );
      case 'billing':
        return this.apiUsersService.getUserById(id, true).pipe(
          map(([profile]) => profile),
          tagged,
        );
      case 'userAddress':
        // The address is looked up in its owner's list, so the same `id` under a wrong `profileId`
        // finds nothing.
        return this.apiUsersService.getUserById(profileId!, true).pipe(
          map(([profile]) => profile?.userAddress?.find((address) => address.id === id)),
          tagged,
        );
    }
  }

  create({ type, profileId }: AccountingEditDialogData, values: SettingsValues): Observable<object> {
    switch (type) {
      case 'taxes':
        return this.api.createTax(values);
      case 'boxes':
        return this.api.createSaving(boxBody(values));
      case 'categories':
        return this.api.createCategory(withText(values));
      case 'billing':
        return this.addProfile(values as ProfileValues);
      case 'userAddress':
        return this.apiUsersService.editUser(profileId!, { userAddress: [values] });
    }
  }

  /**
   * Branches on the key of the stored row, not on the dialog's `type`, which lets the compiler
   * narrow `present` to a billing profile where `profileBody` needs one.
   */
  update({ profileId }: AccountingEditDialogData, values: SettingsValues, present: SettingsRow): Observable<object> {
    const { id } = present;
    switch (present.key) {
      case 'taxes':
        return this.api.editTax(id, values);
      case 'boxes':
        return this.api.editSaving(boxBody(values), id);
      case 'categories':
        return this.api.editCategory(withText(values), id);
      case 'billing':
        return this.apiUsersService.editUser(id, profileBody(values as ProfileValues, present));
      case 'userAddress':
        // The `id` follows the spread so that the stored one wins over anything in the values.
        return this.apiUsersService.editUser(profileId!, { userAddress: [{ ...values, id }] });
    }
  }

  private addProfile(values: ProfileValues) {
    // The import also takes a last name and a birth date, which the form does not ask for, so they
    // are filled in here. The date is today's in UTC, cut to its first ten characters, as in
    // 2024-03-09.
    const csv = UserImportCsv.encodeUser('billingProfile', {
      ...values,
      lastName: 'EMP',
      birthdate: new Date().toISOString().slice(0, 10),
      code: generateSEPACode(values.firstName, values.cif),
    });
    return this.apiUsersService.importUsers(csv, 'PEF').pipe(
      map((answer) => {
        // A refusal arrives as an ordinary answer. Throwing inside `map` turns it into an error,
        // so subscribers cannot mistake it for a saved profile.
        if (isRefused(answer)) throw new Refused('module.accounting.profile_refused');
        return answer;
      }),
    );
  }
}

/** A profile keeps the code that it got at its first save. */
const profileBody = (values: ProfileValues, { facturationProfile }: BillingProfile): UserChanges => {
  const { firstName, email, cif, fiscalDay, fiscalMonth } = values;
  // Changing the name or `cif` later does not alter a stored code. A missing or empty one is
  // generated from the values being saved.
  const code = facturationProfile?.code || generateSEPACode(firstName, cif);
  return { firstName, email, userCif: [{ cif }], facturationProfile: { fiscalDay, fiscalMonth, code } };
};

/** A description that nobody has given is left out, and one that was emptied is stored so. */
const withText = ({ description, ...rest }: SettingsValues) => ({
  ...rest,
  description: (description as string | null) ?? undefined,
});

/**
 * An IBAN that is not a string, such as the null of an untouched field, becomes undefined.
 */
const boxBody = ({ IBAN, ...rest }: SettingsValues): SavingChanges => ({
  ...withText(rest),
  IBAN: typeof IBAN === 'string' ? plainIban(IBAN) : undefined,
});

function categoryIn(tree: readonly AccountingCategory[], id: Id): AccountingCategory | undefined {
  // A top-level category has no parent, so the search falls back to the tree itself. If category 4
  // sits under category 1, asking for 4 searches the children of 1 and returns `categoryParent` 1,
  // while asking for 1 returns null there. The form's parent selector starts from that value.
  const parent = parentOf(tree, id);
  const category = (parent?.children ?? tree).find((entry) => entry.id === id);
  return category && { ...category, categoryParent: parent?.id ?? null };
}
