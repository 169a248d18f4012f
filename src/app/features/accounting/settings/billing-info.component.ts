/*
 * Shows one billing profile, found by the id in the parent route, with its fiscal date and a table
 * of its addresses. The profile is loaded once as a person record, and the page title, the date
 * and the address rows are all derived from it. Editing the general data and adding an address
 * both go through the shared settings dialog, and a success message follows when the dialog
 * returns a result.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { followingResource } from '@core/requests/following-resource';
import { DateService } from '@core/services/date.service';
import { usePage } from '@layout/use-page';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { getFiscalDate } from './billing-profile';
import { SettingsBlockComponent } from './settings-block.component';
import { AccountingSettingsRowActions, openSettingsDialog } from './settings-row-actions.service';
import type { SettingsRow } from './templates';

/** A billing profile's general data and addresses. */
@Component({
  selector: 'app-accounting-billing-info',
  imports: [
    ContactTextComponent,
    LabelPipe,
    LoadStateComponent,
    MatButton,
    SettingsBlockComponent,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  templateUrl: './billing-info.component.html',
  styleUrl: './info-card.scss',
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, var(--form-width));
      gap: var(--space-4);
    }
  `,
})
export default class AccountingBillingInfoComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);
  private readonly dateService = inject(DateService);

  /**
   * The id is declared on the parent route, so this page has to stay directly below it; the
   * assertion on parent depends on that.
   */
  private readonly params = toSignal(inject(ActivatedRoute).parent!.params, { requireSync: true });
  private readonly billingId = computed((): string => this.params()['billingId']);

  protected readonly billing = followingResource(['person'], {
    params: this.billingId,
    // The answer is a list, of which only the first entry is used.
    stream: ({ params: id }) =>
      this.apiUsersService.getUserById(id, true).pipe(
        map(([profile]): SettingsRow<'billing'> => {
          // Without this check an empty answer would spread into an object holding nothing but its
          // key, and the page would show a blank profile instead of a failed load.
          if (!profile) throw new Error(`There is no billing profile ${id}`);
          // The key tells the shared settings code which kind of record this row is.
          return { ...profile, key: 'billing' };
        }),
      ),
  });
  /**
   * Until the profile is there, and when its day or month is missing, this is a dash. Day 1 and
   * month 4 give "1 de abril" in Spanish.
   */
  protected readonly fiscalDate = computed(() =>
    getFiscalDate(this.billing.value()?.facturationProfile, this.dateService),
  );
  /**
   * Each address is copied with its key added, so the loaded record stays as it was. The const
   * assertion keeps the key's literal type, which the row type asks for. A profile without
   * addresses gives an empty table.
   */
  protected readonly addressesTable = computed(() =>
    (this.billing.value()?.userAddress ?? []).map((address) => ({ ...address, key: 'userAddress' as const })),
  );

  /**
   * The row actions are injected while the fields are initialised, where inject is allowed. They
   * receive billingId as a signal, so they can read the current id when an action runs.
   */
  protected readonly addressesSettings: TableConfigPrototype<SettingsRow<'userAddress'>> = {
    title: 'addresses',
    noDataMessage: 'direction_not_found',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
    buttonsDesktop: [
      { type: 'primary', broadcastKey: 'add_address', icon: 'fas fa-plus', text: 'module.accounting.add_direction' },
    ],
    columns: {
      actions: inject(AccountingSettingsRowActions).column(this.billingId),
      address: { title: 'name', sort: true, filter: true },
    },
  };

  constructor() {
    // Passed as a function so the title can change from the general text to the profile's name
    // once it has loaded. Asking hasValue first keeps the general text when the load fails.
    usePage(() => ({
      title: this.billing.hasValue() ? this.billing.value().firstName : 'module.accounting.configuration',
    }));
  }

  /**
   * The id makes the dialog edit an existing record. It closes without a result when nothing was
   * changed, and then no message is shown.
   */
  protected async editGeneralInfo(): Promise<void> {
    if (await openSettingsDialog(this.injector, { type: 'billing', id: this.billingId() }))
      showSuccess(this.injector, 'module.accounting.information_updated');
  }

  /**
   * No id is given, so the dialog adds a record; profileId says which profile the new address
   * belongs to.
   */
  protected async addAddress(): Promise<void> {
    if (await openSettingsDialog(this.injector, { type: 'userAddress', profileId: this.billingId() }))
      showSuccess(this.injector, 'module.accounting.address_added');
  }
}
