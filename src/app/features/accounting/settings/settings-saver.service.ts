/*
 * Turns the values of a settings form into one request, choosing by the kind of record and by
 * whether a stored one came along as `info`: with it the record is edited, without it one is
 * created. Accounts, categories and profiles pass through helpers that shape their bodies, while
 * taxes are sent as they are. Addresses are saved through the profile that owns them, which makes
 * `profileId` necessary for that kind.
 */
import { inject, Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiUsersService } from '@communications/api-users.service';
import { plainIban } from '@core/iban';
import type { AccountingCategory, BillingProfile, Id, SavingChanges } from '@core/records';
import { UserImportCsv } from '@features/users/shared/user-import-csv';
import { isRefused } from '../import-text';
import { generateSEPACode } from './billing-profile';
import type { AccountingEditDialogData, FieldValue } from './templates';

type ProfileValues = Record<'firstName' | 'email' | 'cif', string> & Record<'fiscalDay' | 'fiscalMonth', number>;

/** Sends the form of the settings dialog for each kind of record. */
@Injectable({ providedIn: 'root' })
export class SettingsSaver {
  private readonly api = inject(ApiAccountingService);
  private readonly apiUsersService = inject(ApiUsersService);

  /** Emits the server's answer, or null if it refuses a new billing profile. */
  save(
    { type, info, profileId }: AccountingEditDialogData,
    values: Record<string, FieldValue>,
  ): Observable<object | null> {
    switch (type) {
      case 'taxes':
        return info ? this.api.editTax(info.id, values) : this.api.createTax(values);
      case 'boxes':
        return this.saveBox(values, info?.id);
      case 'categories':
        return this.saveCategory(values, info as AccountingCategory | undefined);
      case 'billing':
        return info
          ? this.editProfile(values as ProfileValues, info as BillingProfile)
          : this.addProfile(values as ProfileValues);
      case 'userAddress':
        // A new address has no `info`, so its `id` is undefined.
        return this.apiUsersService.editUser(profileId!, { userAddress: [{ ...values, id: info?.id }] });
    }
  }

  /**
   * A null description becomes undefined, but an empty string is kept and sent.
   */
  private saveBox({ description, IBAN, ...rest }: SavingChanges, id?: Id) {
    const body = {
      ...rest,
      description: description ?? undefined,
      IBAN: typeof IBAN === 'string' ? plainIban(IBAN) : undefined,
    };
    return id ? this.api.editSaving(body, id) : this.api.createSaving(body);
  }

  /** An empty description is left out, unless it replaces a stored one. */
  private saveCategory({ description, ...rest }: Partial<AccountingCategory>, stored?: AccountingCategory) {
    // Spreading a falsy value adds no property. With "Pistas" stored, an emptied description is
    // sent as it is and overwrites it; with nothing stored, the property is absent from the body.
    const body = { ...rest, ...((description || stored?.description) && { description }) };
    return stored ? this.api.editCategory(body, stored.id) : this.api.createCategory(body);
  }

  private editProfile({ firstName, email, cif, fiscalDay, fiscalMonth }: ProfileValues, stored: BillingProfile) {
    // The stored code survives a change of name or `cif`; only a missing or empty one is
    // generated.
    const code = stored.facturationProfile?.code || generateSEPACode(firstName, cif);
    const facturationProfile = { fiscalDay, fiscalMonth, code };
    return this.apiUsersService.editUser(stored.id, { facturationProfile, firstName, email, userCif: [{ cif }] });
  }

  private addProfile(values: ProfileValues) {
    const csv = UserImportCsv.encodeUser('billingProfile', {
      ...values,
      lastName: 'EMP',
      birthdate: new Date().toISOString().slice(0, 10),
      code: generateSEPACode(values.firstName, values.cif),
    });
    // Only a refusal becomes null. A request that fails still errors, so callers have to handle
    // both.
    return this.apiUsersService.importUsers(csv, 'PEF').pipe(map((answer) => (isRefused(answer) ? null : answer)));
  }
}
