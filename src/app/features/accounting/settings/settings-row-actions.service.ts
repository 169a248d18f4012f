/*
 * Builds the menu column of the settings tables and carries out what its entries start. Which
 * entries a row gets depends on its `key` and state: accounts can be hidden or activated, while
 * the other kinds may be removable. Editing goes through the lazily loaded settings dialog, and
 * deleting first asks for confirmation. Each action that succeeds ends in the same success
 * message, and the tables are not touched from here.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiUsersService } from '@communications/api-users.service';
import { Refused } from '@core/requests/api-error';
import type { Id } from '@core/records';
import type { ConfirmDialogData } from '@shared/dialogs/confirm-dialog/confirm-questions';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type { AccountingEditDialogData, SettingsKind, SettingsRow } from './templates';

/**
 * The dynamic import keeps the dialog's code out of the initial load until a dialog is first
 * opened.
 */
export const openSettingsDialog = dialogOpener<AccountingEditDialogData, object>(
  async () => (await import('./edit-dialog.component')).AccountingEditDialogComponent,
);

type Row = SettingsRow<Exclude<SettingsKind, 'categories'>>;
type Removable = Exclude<Row, { key: 'boxes' }>;

/**
 * Decides whether a row offers removal, and narrows its type so that `delete` cannot be given an
 * account. Addresses always pass.
 */
function isRemovable(row: Row): row is Removable {
  if (row.key === 'taxes') return row.deleteable;
  // A profile needs a list of accounts that is present and empty. If the list is missing, the
  // comparison is undefined against 0, and removal is not offered.
  if (row.key === 'billing') return row.facturationProfile?.savings?.length === 0;
  return row.key !== 'boxes';
}

/** The menus of the settings tables. */
@Injectable({ providedIn: 'root' })
export class AccountingSettingsRowActions {
  private readonly api = inject(ApiAccountingService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  /** A table of addresses names their billing profile. */
  column<Listed extends Row>(profileId?: () => Id) {
    // `profileId` is a function and is called when an entry runs, so the action uses the profile
    // current at that moment. An entry whose condition fails leaves `false` in the list.
    return menuColumn<Listed>(
      (row: Row) => [
        { text: 'global.common.edit', icon: 'fas fa-pen', run: () => this.edit(row, profileId?.()) },
        row.key === 'billing' && {
          text: 'global.common.see',
          icon: 'fas fa-link',
          link: ['/admin/accounting/billing', row.id],
        },
        isRemovable(row) && {
          text: 'global.common.remove',
          icon: 'fas fa-trash',
          danger: true,
          run: () => this.delete(row, profileId?.()),
        },
        row.key === 'boxes' && {
          text: row.active ? 'global.common.hide' : 'global.common.activate',
          icon: row.active ? 'fas fa-eye-slash' : 'fas fa-eye',
          run: () => this.changeVisibility(row),
        },
      ],
      (row: Row) => [row.key === 'boxes' && !row.active && { text: 'global.common.hidden', icon: 'fas fa-eye-slash' }],
    );
  }

  async edit({ key: type, id }: Row, profileId?: Id): Promise<void> {
    if (await openSettingsDialog(this.injector, { type, id, profileId })) this.confirm();
  }

  private async changeVisibility({ id, active }: SettingsRow<'boxes'>): Promise<void> {
    // Sends nothing but the flipped flag, so an active account is saved with `active: false`.
    if (await attempt(this.injector, this.api.editSaving({ active: !active }, id))) this.confirm();
  }

  /**
   * Nothing is requested until the user has confirmed; a declined question ends here without a
   * message.
   */
  private async delete(row: Removable, profileId?: Id): Promise<void> {
    if (
      !(await openConfirmDialog(this.injector, { type: 'confirm-delete-accounting', ...wordsFor(row, this.translate) }))
    )
      return;
    const removal = this.removal(row, profileId).pipe(
      map(({ succes }) => {
        // The server can answer normally and still report that nothing was deleted. Throwing makes
        // `attempt` see a failure, with a text of its own that differs from the one passed for
        // other errors.
        if (!succes) throw new Refused('module.accounting.not_deleted_in_use');
      }),
    );
    if (await attempt(this.injector, removal, 'module.accounting.not_deleted_later')) this.confirm();
  }

  private confirm(): void {
    showSuccess(this.injector, 'module.accounting.information_saved');
  }

  private removal({ key, id }: Removable, profileId?: Id): Observable<{ succes: boolean }> {
    if (key === 'taxes') return this.api.deleteTax(id);
    if (key === 'billing') return this.api.deleteBillingProfile(id);
    // An address is removed by editing its owner. That answer is replaced by `succes: true`, so
    // `delete` can check all kinds alike; a failed request still comes through as an error.
    return this.apiUsersService.editUser(profileId!, { userAddressRemove: [id] }).pipe(map(() => ({ succes: true })));
  }
}

/**
 * A profile is named by its first name alone, whereas a tax or an address combines a translated
 * phrase with its own title or text. Only a tax adds a warning, about the prices that use it.
 */
function wordsFor(
  row: Removable,
  translate: TranslateService,
): Pick<ConfirmDialogData, 'subject' | 'typeData' | 'warning'> {
  if (row.key === 'billing') return { typeData: row.firstName };
  if (row.key === 'taxes') {
    return {
      typeData: translate.instant('module.accounting.this_tax'),
      subject: row.title,
      warning: translate.instant('module.accounting.tax_in_prices'),
    };
  }
  return { typeData: translate.instant('module.accounting.this_address'), subject: row.address };
}
