import { inject, Injectable } from '@angular/core';
import { from, map, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiUsersService } from '@communications/api-users.service';
import { plainIban } from '@core/iban';
import type { AccountingCategory, BillingProfile, Id, SavingChanges } from '@core/records';
import { UserImportCsv } from '@features/users/shared/user-import-csv';
import type { EditedRecord } from '@shared/forms/edited-record';
import { parentOf } from '@shared/ordering/tree';
import { isRefused } from '../import-text';
import { generateSEPACode } from './billing-profile';
import { startValues } from './templates';
import type { AccountingEditDialogData, SettingsRow, SettingsValues } from './templates';

type ProfileValues = Record<'firstName' | 'email' | 'cif', string> & Record<'fiscalDay' | 'fiscalMonth', number>;

/** Reads and writes the records of the accounting settings for their dialog. */
@Injectable({ providedIn: 'root' })
export class SettingsRecords {
  private readonly api = inject(ApiAccountingService);
  private readonly apiUsersService = inject(ApiUsersService);

  read({ type, profileId }: AccountingEditDialogData, id: Id): Observable<SettingsRow | undefined> {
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
        return this.apiUsersService.getUserById(profileId!, true).pipe(
          map(([profile]) => profile?.userAddress?.find((address) => address.id === id)),
          tagged,
        );
    }
  }

  /** Emits the server's answer, or null if it refuses a new billing profile. */
  create({ type, profileId }: AccountingEditDialogData, values: SettingsValues): Observable<object | null> {
    switch (type) {
      case 'taxes':
        return this.api.createTax(values);
      case 'boxes':
        return this.api.createSaving(boxBody(values));
      case 'categories':
        return this.api.createCategory({ ...values, description: (values['description'] as string) || undefined });
      case 'billing':
        return this.addProfile(values as ProfileValues);
      case 'userAddress':
        return this.apiUsersService.editUser(profileId!, { userAddress: [values] });
    }
  }

  /** Sends what the user has changed. */
  update(
    data: AccountingEditDialogData,
    id: Id,
    edited: EditedRecord<SettingsRow, SettingsValues>,
  ): Observable<object> {
    const changes = edited.changes();
    switch (data.type) {
      case 'taxes':
        return this.api.editTax(id, changes);
      case 'boxes':
        return this.api.editSaving(boxBody(changes), id);
      case 'categories':
        return this.api.editCategory(changes, id);
      case 'billing':
        return this.editProfile(edited, changes);
      case 'userAddress':
        // The platform replaces an address whole.
        return from(edited.present()).pipe(
          map((present) => ({ ...edited.onTopOf(startValues('userAddress', present)), id })),
          switchMap((address) => this.apiUsersService.editUser(data.profileId!, { userAddress: [address] })),
        );
    }
  }

  /**
   * The start of the fiscal year travels whole, with the code that the profile got at its first save. Both may have come from
   * somebody else since the editor opened.
   */
  private editProfile(edited: EditedRecord<SettingsRow, SettingsValues>, changes: Partial<ProfileValues>) {
    const { firstName, email, cif } = changes;
    return from(edited.present()).pipe(
      switchMap((present) => {
        const { id, facturationProfile } = present as BillingProfile;
        const values = edited.onTopOf(startValues('billing', present)) as ProfileValues;
        const code = facturationProfile?.code;
        return this.apiUsersService.editUser(id, {
          ...(firstName !== undefined && { firstName }),
          ...(email !== undefined && { email }),
          ...(cif !== undefined && { userCif: [{ cif }] }),
          ...((!code || changes.fiscalDay || changes.fiscalMonth) && {
            facturationProfile: {
              fiscalDay: values.fiscalDay,
              fiscalMonth: values.fiscalMonth,
              code: code || generateSEPACode(values.firstName, values.cif),
            },
          }),
        });
      }),
    );
  }

  private addProfile(values: ProfileValues) {
    const csv = UserImportCsv.encodeUser('billingProfile', {
      ...values,
      lastName: 'EMP',
      birthdate: new Date().toISOString().slice(0, 10),
      code: generateSEPACode(values.firstName, values.cif),
    });
    return this.apiUsersService.importUsers(csv, 'PEF').pipe(map((answer) => (isRefused(answer) ? null : answer)));
  }
}

const boxBody = ({ description, IBAN, ...rest }: SavingChanges) => ({
  ...rest,
  description: description ?? undefined,
  IBAN: typeof IBAN === 'string' ? plainIban(IBAN) : undefined,
});

function categoryIn(tree: readonly AccountingCategory[], id: Id): AccountingCategory | undefined {
  const parent = parentOf(tree, id);
  const category = (parent?.children ?? tree).find((entry) => entry.id === id);
  return category && { ...category, categoryParent: parent?.id ?? null };
}
