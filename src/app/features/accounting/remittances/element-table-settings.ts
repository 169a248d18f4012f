/*
 * Builds the settings of the table that lists a remittance's movements, from the columns that the
 * movements define for their own rows. Some columns are offered without being visible at first.
 * The export and confirm buttons carry just a broadcast key, so whoever shows the table has to
 * react to it. The check for confirming is handed over uncalled, so its answer is not fixed when
 * the settings are built.
 */
import type { Injector, Signal } from '@angular/core';
import type { TransactionRow } from '@core/records';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { AccountingTransactionTableExpansionPanelComponent } from '../movements/rows/expansion-panel.component';
import { movementColumns, pickColumns } from '../movements/rows/movement-columns';
import type { CodeNames } from '../shared/accounting-label-cell.component';

/**
 * Used twice, for the columns that are picked and for those visible at first, so an entry added
 * here joins both.
 */
const shownFirst = [
  'actions',
  'concept',
  'user_firstName',
  'value',
  'paymentStatus',
  'date',
  'sepa_paymentDate',
  'sportSection_name',
  'team_finalName',
] as const;

/** The table of a remittance's movements. */
export function elementTableSettings(
  injector: Injector,
  methods: Signal<CodeNames>,
  canConfirm: () => boolean,
): TableConfigPrototype<TransactionRow> {
  const all = movementColumns(injector, methods);
  // The rows hold the remittance's own payment day under sepa_paymentDate, so the paymentDate
  // column is offered under that key too, with the same settings.
  const columns = { ...all, sepa_paymentDate: all.paymentDate };
  return {
    title: 'SepaTransactions',
    noDataMessage: 'no_transactions_found',
    paginator: { size: 20, paginatorType: 'vertical' },
    expansionPanel: { renderComponent: AccountingTransactionTableExpansionPanelComponent },
    columns: pickColumns(columns, [
      'id',
      ...shownFirst,
      'payUser_firstName',
      'accountingCategory_name',
      'savings_name',
      'description',
    ]),
    columnsVisible: shownFirst,
    buttonsDesktop: [
      { type: 'filter' },
      { type: 'configuration' },
      {
        type: 'custom',
        broadcastKey: 'export',
        icon: 'fas fa-file-export',
        text: 'module.accounting.export_transactions',
      },
      {
        type: 'primary',
        broadcastKey: 'confirm',
        icon: 'fas fa-check',
        text: 'module.accounting.confirm_sepa',
        condition: canConfirm,
      },
    ],
  };
}
