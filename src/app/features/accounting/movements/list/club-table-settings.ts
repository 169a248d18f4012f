/*
 * Builds the settings of the club's movements table: its columns, buttons, first filters and the
 * menu for selected rows. clubTableSettings takes the opening view and category, and columnsOf
 * adapts the shared movement columns to them. The menu's entries are fixed at module level; each
 * carries a refusalOf that runs a row through lockOf and turns the lock into a text. The broadcast
 * keys tie the menu to statusActions and to the bulk fields, so a renamed key has to change on
 * both sides.
 */
import type { Injector } from '@angular/core';
import { unpaidStatuses } from '@features/accounting/shared/movement-copies';
import type { TransactionRow } from '@core/records';
import type { MultipleSelectSection, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { fieldLock } from '../bulk/bulk-rules';
import type { BulkField } from '../bulk/bulk-rules';
import { bulkStatusLock, lockTexts, removalLock } from '../locks';
import type { Lock } from '../locks';
import { AccountingTransactionTableExpansionPanelComponent } from '../rows/expansion-panel.component';
import { colouredBySign, commonStatuses, movementColumns } from '../rows/movement-columns';
import type { ClubChoices } from './club-choices.service';
import { statusActions } from './status-actions';
import type { View } from './views';

type Settings = TableConfigPrototype<TransactionRow>;

/** Returns what keeps a movement from an action of the selection's menu. */
function lockOf(row: TransactionRow, key: string): Lock | null {
  // Removal has its own rule and must be caught first, as its key is neither in statusActions nor
  // that of a field.
  if (key === 'remove_transactions') return removalLock(row);
  // Finds the three mark_as_ entries. For an edit_ key it gives undefined, which leads to the
  // field's rule below.
  const action = statusActions[key];
  // Cutting off the prefix turns "edit_teamId" into the field "teamId". The cast is not checked at
  // run time, so whatever follows edit_ in the menu below must be a real BulkField. A status key
  // without an entry in statusActions would end up here as well: "mark_as_x" would be cut to
  // "as_x".
  return action ? bulkStatusLock(row, action.status) : fieldLock(row, key.slice('edit_'.length) as BulkField);
}

const actionsOf = (texts: Record<string, string>) =>
  Object.entries(texts).map(([broadcastKey, text]) => ({
    type: 'custom' as const,
    broadcastKey,
    text,
    // Gives null for a row that the action may change, or else the text for the lock that holds it
    // back.
    refusalOf: (row: TransactionRow) => {
      const lock = lockOf(row, broadcastKey);
      return lock && lockTexts[lock];
    },
  }));

/**
 * The object keys become the broadcast keys of the entries, and their order is the order of the
 * menu. The keys in the first section, apart from remove_transactions, must exist in
 * statusActions.
 */
const sections: MultipleSelectSection<TransactionRow>[] = [
  {
    title: 'quick_actions',
    actions: actionsOf({
      mark_as_paid: 'module.accounting.paid_transactions',
      mark_as_unpaid: 'module.accounting.not_paid_transactions',
      mark_as_pending: 'module.accounting.pending_transactions',
      remove_transactions: 'global.common.remove',
    }),
  },
  {
    title: 'multiple_edition',
    actions: actionsOf({
      edit_concept: 'module.accounting.concept',
      edit_value: 'module.accounting.value_without_symbol',
      edit_savingId: 'module.accounting.saving',
      edit_teamId: 'module.accounting.section_team',
      edit_categoryId: 'module.accounting.category',
      edit_userId: 'module.accounting.client_provider',
      edit_payUserId: 'module.accounting.payer',
      edit_description: 'module.accounting.description',
      edit_paymentStatus: 'module.accounting.paymentStatus',
      edit_paymentMethod: 'module.accounting.paymentMethod',
      edit_date: 'module.accounting.transactionDate',
      edit_paymentDate: 'module.accounting.paymentDate',
    }),
  },
];

interface Opening {
  view: View;
  /** The category by which the list starts filtered. Without its id, all categories of that name count. */
  catName: string | null;
  /**
   * Has an effect only together with catName, since columnsOf sets no category filter without a
   * name.
   */
  catId: string | null;
  /**
   * Handed on uncalled as the condition of the remove_filters button, so the answer can change
   * after the settings are built.
   */
  usingFilters: () => boolean;
}

export function clubTableSettings(injector: Injector, choices: ClubChoices, opening: Opening): Settings {
  // A view without statuses leaves initialFilters undefined, so the list starts with no status
  // filter. Otherwise the statuses are copied into a new array for the query.
  const { statuses } = opening.view;
  return {
    title: 'transactions',
    class: 'full-height-zaldek-table',
    noDataMessage: 'no_transaction_found',
    serverFiltered: true,
    serverModel: 'Transactions',
    paginator: { size: 20, paginatorType: 'vertical' },
    expansionPanel: { renderComponent: AccountingTransactionTableExpansionPanelComponent },
    multipleSelect: { selectAllMessage: 'users', sections },
    initialFilters: statuses && { queries: { paymentStatus: [...statuses] } },
    columns: columnsOf(injector, choices, opening),
    columnsVisible: [
      'actions',
      'concept',
      'user_firstName',
      'value',
      'paymentStatus',
      'date',
      'paymentDate',
      'sportSection_name',
      'team_finalName',
      'accountingCategory_name',
    ],
    columnsRequired: ['accountingCategory_name'],
    buttonsDesktop: [
      { type: 'filter' },
      { type: 'configuration' },
      {
        type: 'custom-icon',
        broadcastKey: 'add_filters',
        icon: 'fas fa-magnifying-glass',
        tooltip: 'module.accounting.search_transactions',
      },
      {
        type: 'custom',
        broadcastKey: 'remove_filters',
        icon: 'fas fa-xmark',
        text: 'module.shared.table.delete_search',
        class: 'danger',
        condition: opening.usingFilters,
      },
      {
        type: 'primary',
        broadcastKey: 'add_transaction',
        icon: 'fas fa-plus',
        text: 'module.accounting.add_transaction',
      },
      {
        type: 'list',
        options: [
          { broadcastKey: 'export', icon: 'fas fa-file-export', text: 'module.accounting.export_transactions' },
        ],
      },
    ],
  };
}

/**
 * Starts from the shared movement columns and changes them in place for the view. A view's range
 * also switches off the colouring by sign.
 */
function columnsOf(injector: Injector, choices: ClubChoices, { view, catName, catId }: Opening): Settings['columns'] {
  const columns: Settings['columns'] = movementColumns(injector, choices.methods, {
    statuses: [...commonStatuses, 'PENDINGCONFIRM', 'CONFIRM'],
    lists: choices,
  });
  Object.assign(columns['value'], { customRange: view.range, conditionalClass: view.range ? [] : colouredBySign });
  // Among the unpaid movements, the status tells which of them were charged again.
  const { statuses } = view;
  // The comparison is by identity, not by content: the column stays visible only if the view holds
  // the very unpaidStatuses array. An equal copy of it would hide the column.
  if (statuses)
    Object.assign(columns['paymentStatus'], { customFilter: statuses, hidden: statuses !== unpaidStatuses });
  // In a view limited to statuses other than PAID the payment date is removed altogether, so it
  // cannot be switched on in the configuration either. A view without statuses keeps it.
  if (statuses && !statuses.includes('PAID')) delete columns['paymentDate'];
  // With an id the filter starts with that one option, name and id together; with a name alone it
  // starts with the plain text. An empty or null name sets no default.
  if (catName) {
    columns['accountingCategory_name'].defaultValue = catId ? [{ nameValue: catName, searchValue: catId }] : catName;
  }
  return columns;
}
