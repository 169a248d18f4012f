/*
 * Lists the remittances in a table from which one can be opened, downloaded, deleted or added. Two
 * loads run side by side, the remittances and the permission for the DOM payment method, and the
 * table appears once both have a value. Each remittance is flattened into a row, which keeps the
 * full record for the download cell and the delete dialog. Row clicks and the first menu entry
 * lead to the same page.
 */
import { Component, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { followingResource } from '@core/requests/following-resource';
import type { SepaRemittance } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openDialog } from '@shared/dialogs/open-dialog';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { SepaDeleteDialogComponent } from './delete-dialog.component';
import { SepaXmlDownloadCell } from './xml-download-cell.component';

/**
 * The dialog is imported dynamically, so its code stays out of this page's own imports and is
 * fetched when the loader runs.
 */
const openCreateDialog = dialogOpener(
  async () => (await import('./create-dialog.component')).AccountingSepaCreateDialogComponent,
  { size: 'modal-md', fillsPhone: true },
);

/**
 * Gives the table flat values to filter and sort by. A remittance without a saving leaves both of
 * its texts undefined, and one without transactions counts 0. The whole record stays under xml
 * because the download and the deletion need more than the flat fields.
 */
const rowOf = (sepa: SepaRemittance) => ({
  id: sepa.id,
  name: sepa.name,
  date: sepa.createdAt,
  saving: sepa.saving?.name,
  facturactionProfile: sepa.saving?.facturaction?.firstName,
  transactionCount: sepa.transactions?.length ?? 0,
  xml: sepa,
});

type Row = ReturnType<typeof rowOf>;

const pageOf = ({ id }: Row) => ['/admin/accounting/sepa/element', id];

/** The club's direct-debit remittances. */
@Component({
  selector: 'app-accounting-sepa-list',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (rows.hasValue() && isDomAllowed.hasValue()) {
      <app-zaldek-table
        [settings]="settings"
        [source]="rows.value()"
        (onRowClicked)="open($event)"
        (onButtonClicked)="add()"
      />
    } @else {
      <app-load-state [of]="[rows, isDomAllowed]" />
    }
  `,
})
export default class AccountingSepaListComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);

  /**
   * Array.from reads an object without a length, such as {}, as an empty list, where calling map
   * on it would throw. A list of three remittances gives three rows.
   */
  protected readonly rows = followingResource(['remittance', 'movement'], {
    // An empty answer arrives as an empty record.
    stream: () => this.api.getSepaList().pipe(map((all) => Array.from(all, rowOf))),
  });
  /**
   * The double negation turns a missing DOM entry into false. Left undefined, it would make
   * hasValue fail in the template, and the page would stay on its load state instead of showing
   * the table without the add button.
   */
  protected readonly isDomAllowed = rxResource({
    stream: () => this.apiPaymentService.getPaymentConfigAsMap().pipe(map((methods) => !!methods.get('DOM')?.allow)),
  });

  /**
   * The column keys have to match the fields of Row, since each cell is filled from the field of
   * its name. The id column shows the row menu in place of the id, and the xml column hands the
   * remittance to the download cell.
   */
  protected readonly settings: TableConfigPrototype<Row> = {
    title: 'sepa-list',
    noDataMessage: 'no_sepa_found',
    paginator: { size: 20, paginatorType: 'vertical' },
    rowClickEvent: true,
    buttonsDesktop: [
      {
        type: 'primary',
        broadcastKey: 'add_sepa',
        icon: 'fas fa-plus',
        text: 'module.accounting.add_sepa',
        // Read when the table asks, not when the settings are built, because the permission has
        // not loaded at that point.
        condition: () => !!this.isDomAllowed.value(),
      },
    ],
    columns: {
      id: menuColumn((row) => [
        { text: 'module.accounting.see-sepa', icon: 'fas fa-eye', link: pageOf(row) },
        { text: 'global.button.remove', icon: 'fas fa-trash', danger: true, run: () => this.askToDelete(row.xml) },
      ]),
      name: { title: 'name', filter: true },
      date: { ...dateColumn('date'), role: 'line', timezone: true },
      saving: { title: 'saving', role: 'line', filter: true },
      // On a phone the account stands for its profile.
      facturactionProfile: { title: 'facturactionProfile', class: 'decoration', filter: true },
      transactionCount: { title: 'transactions', type: 'number', role: 'line', sort: true },
      xml: {
        type: 'custom',
        role: 'icon',
        class: 'column-button',
        noExport: true,
        renderComponent: SepaXmlDownloadCell,
      },
    },
  };

  protected open(row: Row): void {
    void this.globalVars.navigate(pageOf(row));
  }

  protected add(): void {
    void openCreateDialog(this.injector);
  }

  /**
   * Asks first and deletes afterwards; the dialog gets the whole remittance, the request only its
   * id.
   */
  private async askToDelete(sepa: SepaRemittance): Promise<void> {
    const answer = await openDialog<{ confirm: true }>(
      this.injector,
      SepaDeleteDialogComponent,
      { sepa },
      { size: 'modal-sm' },
    );
    // Closing the dialog without an answer gives undefined, which ends here too, so only an
    // explicit confirmation reaches the request.
    if (!answer?.confirm) return;
    // A conflict reported by the server gets its own message, which says that this remittance
    // cannot be deleted.
    const errors = { 409: 'module.accounting.cant-info-delete-sepa' };
    await attemptOnRows(this.injector, { rows: 'sepa-list' }, 1, this.api.deleteSepaList(sepa.id), errors);
  }
}
