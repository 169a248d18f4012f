/*
 * Builds the complete configuration of the server-filtered user table from one context object. The
 * context decides the buttons, the filters sent with the first query and the columns, while the
 * look is shared with the advanced table. Columns start from common factories and then get the
 * server's names for their filters through lookedUp. Those drawn by a component mostly bring a
 * function that gives the export its text.
 */
import { emailOf } from '@core/people';
import type { Id, SeasonRecord, UserTableRow } from '@core/records';
import type { ExternalFilters, TableConfigPrototype, TableRowConfig } from '@shared/zaldek-table/table-settings';
import { actionsColumn, dateColumn, idColumn, selectorColumn, nameColumn, textColumn } from '../cells/columns';
import type { Choices } from '../cells/columns';
import { CustomRenderUserListRolesComponent } from '../cells/custom-render-user-list-roles.component';
import { CustomRenderUserListVerifiedComponent } from '../cells/custom-render-user-list-verified.component';
import { CustomRenderUserListTeamsComponent, CustomRenderUserListValuesComponent } from '../cells/list-cells';
import { UserEmailCellComponent } from '../cells/user-email-cell.component';
import { UserListActionsCellComponent } from '../cells/user-list-actions-cell.component';
import { CustomRenderUserListStatusComponent } from '../custom-render-user-list-status.component';
import { rolesText, seasonsText, stateColumnsOf, statusText, teamsText } from './export-texts';
import type { Translate } from './export-texts';
import { seasonOptions, statusOptions, verifiedOptions } from './filter-options';
import { roleLists } from './role-lists';
import { bulkActionsFor, buttonsFor } from './user-buttons';
import type { Viewer } from './user-buttons';

export interface UserTableContext {
  tableType: string;
  /**
   * The id goes to the bulk actions. isSuperAdmin adds the id column and removes the petitionRole
   * limit, for which roleIds are otherwise used.
   */
  viewer: Viewer & { id: Id; isSuperAdmin: boolean; roleIds: Id[] };
  /** The ids of the role that the list is limited to. */
  roleIds: Id[];
  /** The season that the list opens with. */
  shownSeason: SeasonRecord | undefined;
  /**
   * Roles, seasons and teams are the choices offered by the selector filters of their columns.
   */
  roles: Choices;
  seasons: Choices;
  teams: Choices;
  translate: Translate;
}

type Column = TableRowConfig<UserTableRow>;

/** What the server-filtered and the advanced table have in common. */
export const userTableLook = () =>
  ({
    class: 'full-height-zaldek-table',
    noDataMessage: 'no_user_found',
    showSticky: true,
    rowClickEvent: true,
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
  }) as const;

/**
 * The table type must be a key of roleLists, since its entry is read without a check. Later
 * entries win over the spreads before them, so the title set here replaces one that buttonsFor
 * might return.
 */
export function userTableSettings(context: UserTableContext): TableConfigPrototype<UserTableRow> {
  const { tableType, viewer } = context;
  return {
    ...userTableLook(),
    ...buttonsFor(tableType, viewer),
    title: roleLists[tableType].title,
    serverFiltered: true,
    serverModel: 'User',
    initialFilters: limitsOf(context),
    multipleSelect: { selectAllMessage: 'users', sections: [{ actions: bulkActionsFor(viewer, viewer.id) }] },
    columns: columnsOf(context),
  };
}

/** Returns filters that apply from the first query, so no unfiltered one is ever sent. */
function limitsOf({ tableType, viewer, roleIds }: UserTableContext): ExternalFilters {
  // Each limit is left out completely when it does not apply. On a list with a role, roleIds [4]
  // and a viewer with roles [2, 7] give { userRole_roleId: [4], petitionRole: [2, 7] }; a super
  // admin on a list without a role gets an empty object.
  return {
    queries: {
      ...(roleLists[tableType].role && { userRole_roleId: roleIds }),
      ...(!viewer.isSuperAdmin && { petitionRole: viewer.roleIds }),
    },
  };
}

/**
 * Adds the three server names to a copy of the column. The existing filterType is spread first, so
 * its type and options survive.
 */
const lookedUp = (
  column: Column,
  filterName: string,
  filterServerName: string,
  filterServerColumn: string,
): Column => ({
  ...column,
  filterType: { ...column.filterType, filterName, filterServerName, filterServerColumn },
});

function columnsOf(context: UserTableContext): Record<string, Column> {
  const { tableType, viewer, roles, seasons, teams, shownSeason, translate } = context;
  const { role } = roleLists[tableType];
  // Kept apart because userRole needs it twice: as the base of the column, and for its filterType,
  // of which only the type is changed to 'selector-small'.
  const rolesColumn = selectorColumn('roles', CustomRenderUserListRolesComponent, roles);
  // The empty list of choices is only a placeholder: filterType is replaced as a whole below, and
  // verifiedOptions come with it. The column has no title, so the filter's placeholder names it.
  const verified: Column = {
    ...selectorColumn('user_verified', CustomRenderUserListVerifiedComponent, []),
    title: '',
    filterPlaceholder: 'user_verified',
    filterType: { type: 'selector-small', options: verifiedOptions },
    class: 'column-xs',
    role: 'detail',
    hideSticky: true,
  };
  // Position within an entry matters. What follows the lookedUp spread, such as class or filter,
  // overrides the factory, while a role written before it would give way to one set by the
  // factory. The role filter is switched off on a list with a role, because limitsOf already
  // restricts that list. Without a shownSeason, the seasons column gets no defaultValue from here.
  return {
    actions: actionsColumn(UserListActionsCellComponent),
    ...(viewer.isSuperAdmin && { id: idColumn() }),
    firstName: { ...lookedUp(nameColumn('global.inscription.name'), 'User_firstName', 'id', 'id'), stickedFront: true },
    surnames: { ...lookedUp(nameColumn('surnames'), 'User_surnames', 'surnames', 'id') },
    email: {
      ...lookedUp(textColumn('email'), 'User_email', 'email', 'email'),
      type: 'custom',
      class: 'long-text short-name one-line',
      renderComponent: UserEmailCellComponent,
      customExportFunction: emailOf,
    },
    birthdate: lookedUp({ ...dateColumn('birthdate_abv'), class: 'tight' }, 'User_birthdate', 'birthdate', 'birthdate'),
    userRole: {
      role: 'line',
      ...lookedUp(
        { ...rolesColumn, filterType: { ...rolesColumn.filterType, type: 'selector-small' } },
        'UserRole_roleCode',
        'userRole_id',
        'id',
      ),
      filter: !role,
      class: 'long-text tight one-line',
      // The translator is bound here because the export function receives the row. Roles PLA, TFN
      // and FAN are exported as two names joined by a slash, since rolesText leaves TFN out.
      customExportFunction: (row) => rolesText(row.userRole, translate),
    },
    teams: {
      role: 'line',
      ...lookedUp(selectorColumn('teams', CustomRenderUserListTeamsComponent, teams), 'User_teams', 'teams', 'id'),
      class: 'clipped tight',
      customExportFunction: teamsText,
    },
    state: {
      role: 'key',
      ...lookedUp(
        selectorColumn('state', CustomRenderUserListStatusComponent, statusOptions),
        'User_state',
        'state',
        'state',
      ),
      class: 'long-text tight one-line exceptions',
      // Only the state_ columns count for this text. A row with lockedStatus 3 but
      // state_lockedStatus 2, state_registrationStatus 3 and state_dataProtection false is
      // exported as active.
      customExportFunction: (row) => statusText(stateColumnsOf(row), translate),
    },
    userClubOne_verified: lookedUp(verified, 'UserClub_verified', 'userClub_verified', 'verified'),
    username: lookedUp(textColumn('user'), 'User_username', 'username', 'username'),
    seasons: {
      ...lookedUp(
        selectorColumn('season', CustomRenderUserListValuesComponent, seasons),
        'User_seasons',
        'seasons',
        'title',
      ),
      ...(shownSeason && { defaultValue: seasonOptions([shownSeason]) }),
      customExportFunction: seasonsText,
    },
  };
}
