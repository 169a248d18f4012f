/*
 * Loads the billing profiles, accounts and taxes into three resources and describes the table that
 * shows each of them. Each loaded row is tagged with a `key` for its kind, on which the row menus
 * from `AccountingSettingsRowActions` branch. The profiles also feed the detail view of a single
 * profile and decide whether the accounts table shows its profile column. Adding a record opens
 * the shared settings dialog with just a kind. No method here reloads a table after a save:
 * keeping the lists current is left to the resources, which are given `shownKinds`.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { map, of, switchMap } from 'rxjs';
import { DateService } from '@core/services/date.service';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiUsersService } from '@communications/api-users.service';
import { followingResource } from '@core/requests/following-resource';
import type { BillingProfile } from '@core/records';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { PaymentMethodsBlockComponent } from '../payment-methods/methods-block.component';
import { getFiscalDate } from './billing-profile';
import { CategoriesBlockComponent } from './categories-block.component';
import { SettingsBlockComponent } from './settings-block.component';
import { AccountingSettingsRowActions, openSettingsDialog } from './settings-row-actions.service';
import type { SettingsKind, SettingsRow } from './templates';

/**
 * Spread first into the settings of the three tables, so a property written after it would win.
 */
const common = {
  showTotalResults: false,
  rowClickEvent: true,
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
} as const;

/**
 * Spread into the columns that can be both sorted and filtered; the balance of an account only
 * sorts.
 */
const searchable = { sort: true, filter: true };

/** Accounts show their profile's name, and a profile with accounts cannot be removed. */
const shownKinds = ['accounting', 'person'] as const;

/** The club's billing profiles, accounts, taxes, categories and payment methods. */
@Component({
  selector: 'app-accounting-config',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    CategoriesBlockComponent,
    LabelPipe,
    LoadStateComponent,
    MatButton,
    PaymentMethodsBlockComponent,
    SettingsBlockComponent,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  templateUrl: './settings-page.component.html',
  styleUrls: ['./settings-page.component.scss', './info-card.scss'],
})
export default class AccountingConfigComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly dateService = inject(DateService);
  protected readonly actions = inject(AccountingSettingsRowActions);

  /** A club's only profile is shown in detail, which the list does not hold. */
  protected readonly billingTable = followingResource(shownKinds, {
    // Asks for the list first. If it holds exactly one profile, a second request fetches that
    // profile by its id and its answer, also an array, takes the list's place. With none, or with
    // two or more, the list passes through as it came. The `cif` is lifted from the first entry of
    // `userCif`, so that the table column and `userData` can read it directly; a profile without
    // entries gets undefined.
    stream: () =>
      this.apiUsersService.getUsersAndListRoles('FACTURATION_PROFILE').pipe(
        switchMap((all) => (all.length === 1 ? this.apiUsersService.getUserById(all[0].id, true) : of(all))),
        map((all: BillingProfile[]) =>
          all.map((one) => ({ ...one, key: 'billing' as const, cif: one.userCif?.[0]?.cif })),
        ),
      ),
  });
  /**
   * The profile's first name is copied to a flat `facturactionProfileName`, the key under which
   * the table settings declare that column. An account without a profile gets undefined there.
   */
  protected readonly boxesTable = followingResource(shownKinds, {
    stream: () =>
      this.api
        .getAllSavings('all', true, true)
        .pipe(
          map((all) =>
            all.map((one) => ({ ...one, key: 'boxes' as const, facturactionProfileName: one.facturaction?.firstName })),
          ),
        ),
  });
  /** A new account starts inactive, and then takes no movements. */
  protected readonly hasActiveAccount = computed(() => this.boxesTable.value()?.some(({ active }) => active));
  protected readonly taxesTable = followingResource(shownKinds, {
    stream: () => this.api.getAllTaxes().pipe(map((all) => all.map((one) => ({ ...one, key: 'taxes' as const })))),
  });

  /**
   * Describes the first profile only. It may be read only once `billingTable` holds at least one
   * row, since destructuring an empty or missing list throws.
   */
  protected readonly userData = computed(() => {
    const [{ facturationProfile, firstName, email, cif }] = this.billingTable.value()!;
    // These two lines disappear when they have no value, whereas the fiscal year, name and email
    // keep their place even when empty.
    const optional = [
      { name: 'module.accounting.cif', value: cif },
      { name: 'module.accounting.billing_code', value: facturationProfile?.code },
    ];
    return [
      { name: 'module.accounting.fiscal_year', value: getFiscalDate(facturationProfile, this.dateService) },
      { name: 'global.common.name', value: firstName },
      { name: 'global.common.email', value: email },
      ...optional.filter(({ value }) => value),
    ];
  });

  /**
   * Unlike the accounts table, this one depends on no loaded data, so a plain object built once is
   * enough.
   */
  protected readonly billingSettings: TableConfigPrototype<SettingsRow<'billing'>> = {
    ...common,
    title: 'facture_profiles',
    noDataMessage: 'facturation_profile_not_found',
    columns: {
      actions: this.actions.column(),
      firstName: { title: 'name', ...searchable },
      cif: { title: 'cif', ...searchable },
    },
  };
  /**
   * False until the profiles have loaded, so the accounts table starts without its profile column
   * and gains it when two or more arrive.
   */
  private readonly hasSeveralProfiles = computed(
    () => this.billingTable.hasValue() && this.billingTable.value().length > 1,
  );
  /**
   * Computed because `hidden` must follow the number of profiles: with one profile the column
   * would repeat the same name in its rows. Inactive accounts stay listed and get the `disabled`
   * class.
   */
  protected readonly boxesSettings = computed((): TableConfigPrototype<SettingsRow<'boxes'>> => ({
    ...common,
    title: 'savings',
    isFurtherTable: true,
    noDataMessage: 'saving_not_found',
    conditionalDataClass: [{ columnName: 'active', operator: '==', value: false, trueClass: 'disabled' }],
    columns: {
      actions: this.actions.column(),
      name: { title: 'name', ...searchable },
      facturactionProfileName: {
        title: 'facturactionProfile',
        class: 'long-text',
        hidden: !this.hasSeveralProfiles(),
        ...searchable,
      },
      cash: { title: 'balance', type: 'money', sort: true },
    },
  }));
  protected readonly taxesSettings: TableConfigPrototype<SettingsRow<'taxes'>> = {
    ...common,
    title: 'taxes',
    isFurtherTable: true,
    noDataMessage: 'taxes_not_found',
    columns: {
      actions: this.actions.column(),
      title: { title: 'name', ...searchable },
      percent: { title: 'value', type: 'number', role: 'key', ...searchable },
    },
  };

  constructor() {
    usePage({ title: 'module.accounting.configuration' });
  }

  /**
   * Passes no id, which makes the dialog add a record instead of editing one. A dialog that closes
   * without a result shows no message.
   */
  protected async addInfo(type: SettingsKind): Promise<void> {
    if (await openSettingsDialog(this.injector, { type }))
      showSuccess(this.injector, 'module.accounting.information_saved');
  }

  protected goToBilling({ id }: BillingProfile): void {
    void this.globalVars.navigate(['/admin/accounting/billing', id]);
  }
}
