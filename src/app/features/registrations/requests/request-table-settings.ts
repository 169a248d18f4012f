/*
 * Builds the settings of three request lists: one that the server filters, a shorter one derived
 * from it, and one about a single person. Shared builders supply the columns, and each list then
 * overrides parts of them by spreading, so whatever stands later in an object wins. The right to
 * decide on requests selects the status texts and, in the server-filtered list, whether rows can
 * be selected at all.
 */
import { dateAndTime } from '@core/services/date.service';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype, TableRowConfig } from '@shared/zaldek-table/table-settings';
import {
  ExistingUserCellComponent,
  InscriptionRequestActionsCellComponent,
  InscriptionRequestStatusCellComponent,
} from './request-cells';
import type { InscriptionRequestRow } from './request-row';
import { statusOptions, teamRefusal } from './request-status';

export type RequestSettings = TableConfigPrototype<InscriptionRequestRow>;
export type RequestColumn = TableRowConfig<InscriptionRequestRow>;

export const textColumn = (title: string): RequestColumn => ({ title, type: 'text', sort: true, filter: true });

export const leadingColumns = (): Record<'actions' | 'image', RequestColumn> => ({
  actions: {
    type: 'custom',
    role: 'menu',
    stickedFront: true,
    hideSticky: true,
    noExport: true,
    renderComponent: InscriptionRequestActionsCellComponent,
  },
  // On a phone it would take from the name the room that the wide state leaves.
  image: { type: 'custom', role: 'line', hideSticky: true, noExport: true, renderComponent: ExistingUserCellComponent },
});

export const stateColumn = (mayDecide: boolean): RequestColumn => ({
  title: 'state',
  type: 'custom',
  role: 'key',
  class: 'beneath',
  renderComponent: InscriptionRequestStatusCellComponent,
  filter: true,
  filterType: { type: 'selector', options: statusOptions(mayDecide) },
  // `chosen` may be one value or a list, and `flat` makes a list of both. Status 4 gives 1 for [2,
  // 4] and 0 for 3. The comparison is strict, so the options must hold numbers, as `statusOptions`
  // does.
  customFilterFunction: ({ status }, chosen) => Number([chosen].flat().includes(status)),
});

/**
 * `RequestDesk.selectMultipleAction` compares the key with 'assing_roles' and treats any other as
 * the tag action, so the spelling has to stay the same in both places.
 */
export const multipleSelect = (): RequestSettings['multipleSelect'] => ({
  showMultipleSelect: true,
  // Both actions work on user ids, and a row without one would add nobody to the dialog.
  disableCondition: ({ userId }) => !userId,
  sections: [
    {
      actions: [
        { type: 'custom', text: 'module.teams.assign_team', broadcastKey: 'assing_roles', refusalOf: teamRefusal },
        { type: 'custom', text: 'module.user.add_tag', broadcastKey: 'assing_category' },
      ],
    },
  ],
});

const listSettings = (): Omit<RequestSettings, 'columns'> => ({
  title: 'registrations',
  class: 'full-height-padding-zaldek-table',
  noDataMessage: 'no_registration_found',
  showFilters: true,
  paginator: { size: 20, paginatorType: 'vertical' },
  rowClickEvent: true,
  buttonsDesktop: [{ type: 'filter' }],
});

/**
 * 'string' is only the default filter type: the column's own `filterType` is spread after it, so
 * the state column stays a selector with its options. The lookup comes last and wins.
 */
function lookedUp(column: RequestColumn, filterName: string, filterServerName: string, filterServerColumn = 'id') {
  const lookup = { filterName, filterServerName, filterServerColumn };
  return { ...column, filterType: { type: 'string' as const, ...column.filterType, ...lookup } };
}

/** Three lookups answer with request ids. Each has a query key of its own, so that a row must match them all. */
export const serverSettings = (mayDecide: boolean): RequestSettings => ({
  ...listSettings(),
  serverFiltered: true,
  serverModel: 'InscriptionRequest',
  ...(mayDecide && { multipleSelect: multipleSelect() }),
  columns: {
    ...leadingColumns(),
    fullName: lookedUp({ ...textColumn('person'), class: 'short-name' }, 'InscriptionRequest_fullName', 'id-1'),
    birthdate: lookedUp({ ...dateColumn('birthdate'), class: 'tight' }, 'InscriptionRequest_birthdate', 'id-2'),
    inscription_title: lookedUp(
      { ...textColumn('registration'), role: 'line', class: 'long-text short-name' },
      'Inscription_title',
      'inscriptionId',
    ),
    createdAt: lookedUp(
      { ...dateColumn('received', dateAndTime), role: 'line' },
      'InscriptionRequest_createdAt',
      'id-3',
    ),
    status: lookedUp(stateColumn(mayDecide), 'InscriptionRequest_status', 'status', 'status'),
  },
});

export function dashboardSettings(all: RequestSettings): RequestSettings {
  // Copies each column in its order, so the settings that were passed in stay as they are.
  const columns = Object.entries(all.columns).map(([key, column]): [string, RequestColumn] => [
    key,
    { ...column, sort: false, hidden: key === 'status' || key === 'actions' },
  ]);
  // The keys after `...all` replace its values: five rows a page, starting with the pending
  // requests (status 2).
  return {
    ...all,
    columns: Object.fromEntries(columns),
    paginator: { size: 5, paginatorType: 'vertical', verticalButton: true },
    initialFilters: { queries: { status: [2] } },
    showTotalResults: false,
    showFilters: false,
    buttonsDesktop: [],
  };
}

/** All rows are about the same person, so they tell what it signed up for and how far that is. */
export const userSettings = (mayDecide: boolean): RequestSettings => ({
  ...listSettings(),
  columns: {
    actions: leadingColumns().actions,
    inscription: { ...textColumn('registration'), role: 'name' },
    status: { ...stateColumn(mayDecide), role: 'line', class: '', sort: true },
    received: { ...dateColumn('received'), role: 'line' },
  },
});
