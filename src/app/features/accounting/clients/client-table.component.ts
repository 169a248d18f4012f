/*
 * Lists user records page by page from the server and leads from a row to a profile page or to the
 * form dialog. The route data is read once, when the component is created, and settles the title,
 * the starting filter, the hidden surname column and the page that a row click opens. Both opening
 * and editing put the record into AppService before they go on. The table does not reload after a
 * save by itself: it reloads when a change of a person is announced.
 */
import { Component, inject, Injector } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { ApiClubsService } from '@communications/api-clubs.service';
import { followRecords } from '@core/requests/record-changes';
import type { UserRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { showFailure, showSuccess } from '@shared/feedback/attempt';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import type { TableConfigPrototype, TableRowConfig } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { clientCreated, clientRefused } from './client';
import type { ClientFormData } from './client';

interface Row {
  name: string;
  lastName: string;
  cif?: string;
  /** The user. */
  actions: UserRecord;
}

/**
 * The form sits behind a dynamic import, so its code is loaded when the function runs and not
 * together with the table.
 */
const openClientForm = dialogOpener<ClientFormData, { clientCreated: 'success' }>(
  async () => (await import('./client-form.component')).default,
);

/**
 * `key` and `column` tell the server what to search. The column stays `id` unless a caller names
 * another: the surname filter sends `surnames` with `id`, the tax number sends `cif` with `cif`.
 */
const searchable = (title: string, filterName: string, key: string, column = 'id'): TableRowConfig<Row> => ({
  title,
  sort: true,
  filter: true,
  filterType: { type: 'text', filterName, filterServerName: key, filterServerColumn: column },
});

/** The club's clients and providers or, with the route data `clients` false, its users. */
@Component({
  selector: 'app-accounting-client-provider-table',
  imports: [ZaldekTableComponent],
  template: `
    <app-zaldek-table
      [settings]="settings"
      [source]="rows"
      (onRowClicked)="open($event.actions)"
      (onButtonClicked)="openForm({ type: 'create' })"
    />
  `,
})
export default class AccountingClientProviderTableComponent {
  private readonly appService = inject(AppService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly route = inject(ActivatedRoute).snapshot;
  /**
   * Must stay above `settings`, whose initializer reads it: fields are set in the order in which
   * they are written. Without the route data it is undefined and the table shows users.
   */
  private readonly showsClients: boolean = this.route.data['clients'];

  protected readonly rows = new ServerDataSource<Row>(inject(ApiClubsService), 'User');
  protected readonly settings: TableConfigPrototype<Row> = {
    title: this.showsClients ? 'clients_providers' : 'users',
    class: 'full-height-zaldek-table',
    noDataMessage: 'no_user_found',
    serverFiltered: true,
    serverModel: 'User',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
    rowClickEvent: true,
    initialFilters: this.showsClients ? { queries: { userTypeId: ['2', '3', '4'] } } : undefined,
    buttonsDesktop: [
      { type: 'filter' },
      { type: 'primary', broadcastKey: 'add', icon: 'fas fa-plus', text: 'module.accounting.add_client' },
    ],
    columns: {
      actions: menuColumn(({ actions: user }) => [
        { text: 'global.common.show_profile', icon: 'fas fa-user', run: () => this.open(user, true) },
        { text: 'global.common.edit_profile', icon: 'fas fa-pen', run: () => this.edit(user) },
      ]),
      name: { ...searchable('name', 'User_name', 'id'), role: 'name' },
      lastName: { ...searchable('surname', 'User_surnames', 'surnames'), role: 'name', hidden: this.showsClients },
      cif: searchable('cif_nif', 'User_cif', 'cif', 'cif'),
    },
  };

  /**
   * The outcome of a creation can also arrive in the address: `danger` shows the refusal, another
   * non-empty value the success, and a missing one nothing.
   */
  constructor() {
    followRecords(['person'], () => this.rows.reload());
    const outcome = this.route.queryParamMap.get('clientCreated');
    if (outcome === 'danger') showFailure(this.injector, clientRefused);
    else if (outcome) showSuccess(this.injector, clientCreated);
  }

  /**
   * A row click follows the kind of table, while the profile entry of the menu passes true and so
   * leads to the client page from the users table, too. The client page is addressed by id, the
   * edit page by username.
   */
  protected open(user: UserRecord, asClient = this.showsClients): void {
    this.appService.setData(user);
    void this.globalVars.navigate(
      asClient ? ['/admin/users/clients', user.id] : ['/admin/users/edit', user.username, 'transactions'],
    );
  }

  /**
   * A dialog that closes without a truthy result shows no message.
   */
  protected async openForm(data: ClientFormData): Promise<void> {
    const isSaved = await openClientForm(this.injector, data);
    const message = data.type === 'create' ? clientCreated : 'module.accounting.information_changed';
    if (isSaved) showSuccess(this.injector, message);
  }

  /**
   * The form receives just the id, so the record is stored before the dialog opens.
   */
  private edit(user: UserRecord): void {
    this.appService.setData(user);
    void this.openForm({ type: 'modify', id: user.id });
  }
}
