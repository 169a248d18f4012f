import type { Injector, Signal } from '@angular/core';
import { isChargedAgain, isSummedIn, settlementOf } from '@features/accounting/shared/movement-copies';
import type { TransactionRow, TransactionStatus } from '@core/records';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import type { CodeNames } from '../../shared/accounting-label-cell.component';
import { AccountingTransactionTableExpansionPanelComponent } from '../rows/expansion-panel.component';
import { movementColumns, pickColumns } from '../rows/movement-columns';
import type { MovementColumn } from '../rows/movement-columns';

const shownFirst: MovementColumn[] = [
  'actions',
  'concept',
  'value',
  'paymentStatus',
  'date',
  'payUser_firstName',
  'paymentDate',
  'sportSection_name',
  'team_finalName',
];
const offered: MovementColumn[] = [
  'id',
  ...shownFirst,
  'savings_name',
  'accountingCategory_name',
  'paymentMethod',
  'paymentOrderId',
  'description',
];
const forTreasurers: MovementColumn[] = ['id', 'actions', 'accountingCategory_name'];

interface Viewer {
  keepsBooks: boolean;
  fillsWindow: boolean;
  /** The list opens with the movements that this status sums up. */
  status?: string;
  canAdd: () => boolean;
  /** Whether anybody but the holder and the person whose table it is pays any of the movements. */
  hasOtherPayers: boolean;
  /** Whether any of them is for somebody else, such as a child. */
  isForOthers: boolean;
}

/** The table of one person's or one request's movements. It shares its saved columns with the club's table. */
export function personTableSettings(
  injector: Injector,
  methods: Signal<CodeNames>,
  { keepsBooks, fillsWindow, status, canAdd, hasOtherPayers, isForOthers }: Viewer,
): TableConfigPrototype<TransactionRow> {
  const columns = movementColumns(injector, methods);
  Object.assign(columns.concept, { role: 'name', class: 'long-text' });
  for (const column of [columns.sportSection_name, columns.team_finalName]) column.class = 'long-text tight';
  const { paymentStatus } = columns;
  // What a copy asks for in its place reads "charged again", and not "unpaid".
  paymentStatus.customFilterFunction = (row, wanted) =>
    Number([wanted].flat().includes(row.paymentStatus) && !(isChargedAgain(row) && !settlementOf(row).amount));
  if (status) {
    paymentStatus.defaultValue = paymentStatus.filterType?.options?.filter(({ searchValue }) =>
      isSummedIn(status, { paymentStatus: searchValue as TransactionStatus }),
    );
  }
  // Two children with the same fee would look like one that is charged twice.
  const holder: MovementColumn[] = isForOthers ? ['user_firstName'] : [];
  const people: MovementColumn[] = hasOtherPayers ? [...holder, 'payUser_firstName'] : holder;
  Object.assign(columns.user_firstName, { type: 'text', role: 'line', class: 'long-text tight' });
  return {
    title: 'transactions',
    noDataMessage: 'no_transaction_found',
    class: fillsWindow ? 'full-height-zaldek-table' : '',
    paginator: { size: 20, paginatorType: 'vertical' },
    expansionPanel: { renderComponent: AccountingTransactionTableExpansionPanelComponent },
    columns: pickColumns(
      columns,
      [...holder, ...offered].filter((key) => keepsBooks || !forTreasurers.includes(key)),
    ),
    columnsVisible: shownFirst.flatMap((key) => (key === 'payUser_firstName' ? people : key)),
    columnsRequired: holder,
    buttonsDesktop: [
      { type: 'filter' },
      { type: 'configuration' },
      {
        type: 'custom-icon',
        broadcastKey: 'export',
        icon: 'fas fa-file-export',
        tooltip: 'module.accounting.export_transactions',
      },
      {
        type: 'primary',
        broadcastKey: 'add_transaction',
        icon: 'fas fa-plus',
        text: 'module.accounting.add_transaction',
        condition: canAdd,
      },
    ],
  };
}
