/*
 * Lists the shop's products in a table of 20 rows a page, with a title column that can be sorted
 * and filtered. Until the products are there, or if they fail to load, the load state gets the
 * resource in place of the table. The button for a new product leads to the wizard.
 */
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ApiStoreService } from '@communications/api-store.service';
import type { ShopProductRecord } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';

@Component({
  selector: 'app-store-admin-product-list',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (products.hasValue()) {
      <app-zaldek-table [settings]="settings" [source]="products.value()" (onButtonClicked)="add()" />
    } @else {
      <app-load-state [of]="products" />
    }
  `,
})
export class StoreAdminProductListComponent {
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly globalVars = inject(GlobalVars);

  /**
   * Without `params` the request runs once for each instance of the component; a later refresh
   * would take a `reload()`.
   */
  protected readonly products = rxResource({ stream: () => this.apiStoreService.getAllProducts() });
  protected readonly settings: TableConfigPrototype<ShopProductRecord> = {
    title: 'products',
    class: 'full-height-zaldek-table',
    showTotalResults: true,
    noDataMessage: 'no_result_found',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
    buttonsDesktop: [
      { type: 'filter' },
      { type: 'configuration' },
      { type: 'primary', icon: 'fas fa-plus', text: 'module.user.add_product', broadcastKey: 'add_product' },
    ],
    columns: { title: { title: 'title', configTitle: 'title', sort: true, filter: true } },
  };

  /**
   * Ignores what the table's event carries, so a further button that raises it would open the
   * wizard too.
   */
  protected add(): void {
    void this.globalVars.navigate('/admin/store/product/new');
  }
}
