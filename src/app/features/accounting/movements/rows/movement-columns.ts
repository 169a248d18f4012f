/*
 * Builds the column settings for tables of movements. `movementColumns` returns one object with a
 * setting per column, and a table takes the ones it wants through `pickColumns`. The small
 * builders return partial settings that are spread into one another, so a column is a title and a
 * type plus, where wanted, sorting and a filter. `methods` is passed on as a signal and read only
 * when options are loaded or a row is exported, so names that arrive after the columns were built
 * still count.
 */
import type { Injector, Signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import type { Observable } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { methodsOfSomeClubs } from '@core/payment-methods';
import type { TransactionRow, TransactionStatus } from '@core/records';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type {
  ColumnRole,
  ConditionalClass,
  FilterOption,
  FilterTypeConfig,
  TableRowConfig,
} from '@shared/zaldek-table/table-settings';
import { AccountingLabelCell, labelOf } from '../../shared/accounting-label-cell.component';
import type { CodeNames } from '../../shared/accounting-label-cell.component';
import { isAbout, isPaidByOther, MovementPersonCellComponent } from './person-cell.component';
import { TransactionRowActions } from './transaction-row-actions.service';
import { CustomRenderTransactionStatusComponent, statusOf } from './transaction-status.component';

type Column = TableRowConfig<TransactionRow>;

/**
 * The default choices of the status filter, in the order in which they are offered. A table that
 * passes its own `statuses` replaces this list and does not add to it.
 */
export const commonStatuses: TransactionStatus[] = ['PENDING', 'PAID', 'NOTPAID', 'ERRORPAID', 'VOIDED'];

/** Income in green and expenses in red. Only the amount is coloured, because the status has a colour of its own. */
export const colouredBySign: ConditionalClass[] = [
  { operator: '>', value: 0, trueClass: 'success', falseClass: 'danger' },
];

/**
 * The user reads the label, but the filter searches for the code.
 */
export const codeOption = (code: string, names?: CodeNames): FilterOption => ({
  nameValue: labelOf(code, names),
  searchValue: code,
});

/** The menu has no `configTitle`, so it stays whatever columns were saved. */
export function actionsColumn(injector: Injector): Column {
  // Getting the service also creates it if nothing has done so yet, and its constructor subscribes
  // the handlers that carry out what the menu asks for.
  const actions = injector.get(TransactionRowActions);
  // The `undefined` must follow the spread, or a title set by `menuColumn` would win.
  return { ...menuColumn<TransactionRow>((row) => actions.menuOf(row)), configTitle: undefined };
}

/**
 * `more` is spread last, so a column can replace even the title or the type given here.
 */
const column = (title: string, type: Column['type'], more: Column = {}): Column => ({
  title,
  configTitle: title,
  type,
  ...more,
});

/**
 * The names come as one array so that `ownField` can supply them. The third falls back to the
 * second: `['User_slug', 'userId', 'id']` keeps `id` as the server's column, while two names use
 * the second for both.
 */
const filter = (
  type: FilterTypeConfig['type'],
  [filterName, filterServerName, filterServerColumn = filterServerName]: string[],
  choices: Pick<FilterTypeConfig, 'options' | 'loadOptions' | 'optionsAreValues'> = {},
): Column => ({
  filter: true,
  filterType: { type, filterName, filterServerName, filterServerColumn, ...choices },
});

/**
 * Names for a field of the movement itself: `date` gives `['Transactions_date', 'date']`.
 */
const ownField = (name: string) => [`Transactions_${name}`, name];

/** Load the records that the selector filters offer, with their ids. A table that holds all its movements offers those of its rows. */
export type FilterLists = Record<'savings' | 'categories' | 'sections' | 'teams', () => Observable<FilterOption[]>>;

/**
 * What may differ between tables. Without `lists` the filters for section, group, saving and
 * category get an undefined `loadOptions`.
 */
interface Variant {
  statuses?: TransactionStatus[];
  lists?: FilterLists;
}

/** Returns every column that a table of movements can have. Each table picks its own. */
export function movementColumns(
  injector: Injector,
  methods: Signal<CodeNames>,
  { statuses = commonStatuses, lists }: Variant = {},
) {
  const translate = injector.get(TranslateService);
  const globalVars = injector.get(GlobalVars);
  const sorted = (settings: Column): Column => ({ ...settings, sort: true });
  // The title and the field are separate, because they can differ: `day('paymente_date',
  // 'paymentDate')` filters by `Transactions_paymentDate`.
  const day = (title: string, name: string, role?: ColumnRole) =>
    column(
      title,
      'date',
      sorted({ role, class: 'tight', dateFormat: 'L', timezone: true, ...filter('date', ownField(name)) }),
    );
  // Shows a name but filters by the id of the linked record: `['Section_name', 'sectionId']`
  // becomes `['Section_name', 'sectionId', 'id']`.
  const named = (title: string, lookup: string[], loadOptions?: () => Observable<FilterOption[]>) =>
    column(title, 'text', sorted(filter('selector', [...lookup, 'id'], { loadOptions, optionsAreValues: true })));
  // Five codes are offered to every club, and those in `methodsOfSomeClubs` only if the club's map
  // has them. While the map is still empty that leaves the five, so this is a function to call on
  // loading and not a fixed list.
  const methodOptions = () =>
    ['STR', 'DOM', 'TRA', 'CAS', 'INT', ...methodsOfSomeClubs.filter((code) => methods().has(code))].map((code) =>
      codeOption(code, methods()),
    );

  return {
    actions: actionsColumn(injector),
    id: column(translate.instant('module.accounting.identifier'), 'number', {
      dontTranslateTitle: true,
      ...filter('number', ownField('id')),
    }),
    date: day('transactionDate', 'date', 'line'),
    paymentDate: day('paymente_date', 'paymentDate'),
    value: column('amount', 'money', sorted(filter('money', ownField('value')))),
    user_firstName: column(
      'titular',
      'custom',
      sorted({
        role: 'name',
        class: 'long-text full-name',
        stickedFront: false,
        renderComponent: MovementPersonCellComponent,
        // The cell can show both a holder and a payer, so a match with either counts. It is
        // returned as 1, and no match as 0.
        customFilterFunction: (row, name) => Number(isAbout(row, String(name))),
        ...filter('text', ['User_slug', 'userId', 'id']),
      }),
    ),
    payUser_firstName: column('payer', 'text', {
      ...sorted(filter('text', ['User_name', 'payUserId', 'id'])),
      // The lists name another payer below the holder, which an export has no room for.
      exportWhen: isPaidByOther,
    }),
    payUser_phone1: column('phone1', 'text'),
    payUser_email: column('email', 'text'),
    concept: column(
      'concept',
      'text',
      sorted({
        role: 'line',
        tellsApart: true,
        class: 'long-text',
        stickedFront: true,
        ...filter('text', ownField('concept')),
      }),
    ),
    sportSection_name: named('section', ['Section_name', 'sectionId'], lists?.sections),
    team_finalName: named('group', ['Team_finalName', 'teamId'], lists?.teams),
    paymentStatus: column('paymentStatus', 'custom', {
      role: 'line',
      class: 'tight exceptions',
      renderComponent: CustomRenderTransactionStatusComponent,
      // The text comes from the same `statusOf` as the chip, but an export gets the whole text
      // with its amounts, not the brief form of a narrow column.
      customExportFunction: (row) => {
        const { text, values } = statusOf(row, globalVars);
        return translate.instant(text, values);
      },
      ...filter('selector', ownField('paymentStatus'), { options: statuses.map((code) => codeOption(code)) }),
    }),
    savings_name: named('saving', ['Savings_name', 'savingId'], lists?.savings),
    accountingCategory_name: named('category', ['AccountingCategory_name', 'categoryId'], lists?.categories),
    paymentOrderId: column('paymentOrderId', 'text', filter('text', ownField('paymentOrderId'))),
    paymentMethod: column('paymentMethod', 'custom', {
      renderComponent: AccountingLabelCell,
      types: methods,
      customExportFunction: ({ paymentMethod }) => translate.instant(labelOf(paymentMethod, methods())),
      ...filter('selector', ownField('paymentMethod'), { loadOptions: () => of(methodOptions()) }),
    }),
    description: column('description', 'text', { class: 'long-text' }),
  };
}

/**
 * Derived from the returned object, so a column added or renamed there changes this union too.
 */
export type MovementColumn = keyof ReturnType<typeof movementColumns>;

/**
 * `NoInfer` lets `Key` come from `all` alone, so the compiler rejects a key that `all` lacks. The
 * result keeps the order of `keys`, and a repeated key appears once, at its first place.
 */
export function pickColumns<Key extends string>(all: Record<Key, Column>, keys: readonly NoInfer<Key>[]) {
  return Object.fromEntries(keys.map((key) => [key, all[key]]));
}
