/*
 * Builds the column settings for the advanced table of users, with cell, filter and export text
 * for each kind of value. `advancedColumns` puts them together from shared column helpers and the
 * builders above it. Columns that hold several values go through `listColumn`, so they filter by
 * the same rule and differ only in the values they compare and the text they export. The choices
 * come in as options, and the translate function is kept for the moment of the export.
 */
import type { Type } from '@angular/core';
import { dateAndTime } from '@core/services/date.service';
import type { FilterOption, TableCell, TableRowConfig } from '@shared/zaldek-table/table-settings';
import { addressLine, positionKey, relativeOf } from '../cells/cell-texts';
import {
  actionsColumn,
  dateColumn,
  emailColumn,
  nameColumn,
  numberColumn,
  phoneColumn,
  selectorColumn,
  textColumn,
} from '../cells/columns';
import type { Choices } from '../cells/columns';
import { CustomRenderUserListRolesComponent } from '../cells/custom-render-user-list-roles.component';
import { CustomRenderUserListVerifiedComponent } from '../cells/custom-render-user-list-verified.component';
import {
  CustomRenderUserListAddressesComponent,
  CustomRenderUserListPositionsComponent,
  CustomRenderUserListSupervisedComponent,
  CustomRenderUserListTeamsComponent,
  CustomRenderUserListTutorsComponent,
  CustomRenderUserListValuesComponent,
} from '../cells/list-cells';
import { UserListActionsCellComponent } from '../cells/user-list-actions-cell.component';
import { rolesText, seasonsText, statusText, teamsText } from '../list/export-texts';
import type { Translate } from '../list/export-texts';
import { statusOptions, verifiedOptions } from '../list/filter-options';
import { CustomRenderUserListStatusComponent } from '../custom-render-user-list-status.component';
import { statusOf } from '../user-status';
import type { AdvancedRow } from './advanced-row';

/**
 * The first four lists are fixed filter options, while teams and people use `Choices`, the broader
 * type that `selectorColumn` accepts.
 */
export type AdvancedOptions = Record<'roles' | 'coach' | 'player' | 'seasons', FilterOption[]> &
  Record<'teams' | 'people', Choices>;

type Column = TableRowConfig<AdvancedRow>;

/**
 * The options search for real booleans, not for text. The title is also used as `configTitle`.
 */
const yesOrNo = (title: string): Column => ({
  title,
  configTitle: title,
  type: 'bool',
  filter: true,
  filterType: {
    type: 'selector',
    options: [
      { nameValue: 'global.common.yes', searchValue: true },
      { nameValue: 'global.common.no', searchValue: false },
    ],
  },
});

/** A column of lists. A row passes its filter if it holds any of the chosen values. */
function listColumn(
  title: string,
  cell: Type<TableCell>,
  options: Choices,
  valuesOf: (row: AdvancedRow) => unknown[],
  customExportFunction: (row: AdvancedRow) => string,
): Column {
  // The spread comes first, so the export and filter functions given here replace any that
  // `selectorColumn` sets.
  return {
    ...selectorColumn(title, cell, options),
    customExportFunction,
    // `chosen` may be one value or an array, and both sides are compared as text, so an id 7
    // matches '7'. The result is a count used as a yes or no: a row holding [3, 7] with ['7', '9']
    // chosen gives 1 and passes, while 0 rejects it. An empty list on either side gives 0.
    customFilterFunction: (row, chosen) =>
      valuesOf(row).filter((held) => [chosen].flat().some((value) => String(value) === String(held))).length,
  };
}

/**
 * Serves both directions of the same relation; `kind` picks the row's list, the title and the
 * cell.
 */
function relativesColumn(kind: 'tutor' | 'supervised', people: Choices): Column {
  const isTutor = kind === 'tutor';
  // Brings both lists to one shape, so that the filter can compare the `id` and the export can
  // write the `title` without knowing the direction.
  const relatives = (row: AdvancedRow) =>
    isTutor
      ? row.tutor.map((entry) => relativeOf('user', entry))
      : row.supervised.map((entry) => relativeOf('supervised', entry));
  // The filter goes by id, so two relatives with the same name stay apart. The export joins the
  // titles, as in 'Ana/Luis'.
  return listColumn(
    isTutor ? 'tutors' : 'supervised_users',
    isTutor ? CustomRenderUserListTutorsComponent : CustomRenderUserListSupervisedComponent,
    people,
    (row) => relatives(row).map(({ id }) => id),
    (row) =>
      relatives(row)
        .map(({ title }) => title)
        .join('/'),
  );
}

/**
 * Filters by the `position` value but exports the translated name of `sportPosition_code`, so the
 * options passed in must carry the former as their search values.
 */
function positionsColumn(kind: 'coach' | 'player', options: FilterOption[], translate: Translate): Column {
  // The template picks `coachPosition` or `playerPosition`. Entries without a position are dropped
  // for both filter and export.
  const held = (row: AdvancedRow) => row[`${kind}Position`].filter(({ position }) => position);
  const names = (row: AdvancedRow) =>
    held(row).map(({ sportPosition_code }) => translate(positionKey(kind, sportPosition_code)));
  // The set works on the translated names, so a position held twice, or two codes with the same
  // name, is exported once: 'Base', 'Base' and 'Pivot' become 'Base/Pivot'.
  return listColumn(
    `${kind}_position`,
    CustomRenderUserListPositionsComponent,
    options,
    (row) => held(row).map(({ position }) => position),
    (row) => [...new Set(names(row))].join('/'),
  );
}

/**
 * Starts from a text column and overrides its type, because a row holds a list of addresses. That
 * is also why it is not sorted.
 */
const addressesColumn = (): Column => ({
  ...textColumn('addresses'),
  type: 'custom',
  renderComponent: CustomRenderUserListAddressesComponent,
  sort: false,
  // The typed text has to occur within a single address, not across two of them. A row without
  // addresses gives 0 and does not pass.
  customFilterFunction: (row, text) =>
    row.addresses.filter((place) => addressLine(place).includes(String(text))).length,
  // Writes one address per line within the exported cell and passes separators of its own, which
  // the filter above does not use.
  customExportFunction: (row) => row.addresses.map((place) => addressLine(place, '; ', ';')).join('\n'),
});

/** The filter follows the rule that draws the chip. */
const stateColumn = (translate: Translate): Column =>
  listColumn(
    'state',
    CustomRenderUserListStatusComponent,
    statusOptions,
    (row) => [statusOf(row.state)],
    (row) => statusText(row.state, translate),
  );

/**
 * The keys are the names under which the table knows its columns. Where a `role` stands before a
 * spread, a role set by the helper would win, while `stickedFront` and `class` stand after it and
 * override the helper.
 */
export function advancedColumns(options: AdvancedOptions, translate: Translate): Record<string, Column> {
  // `verified` and `state` hold a single value, which is wrapped in an array to fit `listColumn`:
  // a verified user holds [true] and matches the choice true. `teamsText` and `seasonsText` are
  // passed as they are, since they take the row itself, whereas `rolesText` needs the roles and
  // the translate function.
  return {
    actions: actionsColumn(UserListActionsCellComponent),
    image: { configTitle: 'photo', type: 'image', imageType: 'userClub', noExport: true },
    firstName: { ...nameColumn('global.inscription.name'), stickedFront: true },
    surnames: nameColumn('surnames'),
    verified: listColumn(
      'user_verified',
      CustomRenderUserListVerifiedComponent,
      verifiedOptions,
      (row) => [row.verified],
      (row) => translate(row.verified ? 'global.common.yes' : 'global.common.no'),
    ),
    username: textColumn('user'),
    dataPrivacy: yesOrNo('private'),
    birthdate: dateColumn('birthdate_abv'),
    birthplace: textColumn('birthplace'),
    email: emailColumn(),
    lastLogin: dateColumn('last_login', dateAndTime),
    roles: {
      role: 'line',
      ...listColumn(
        'roles',
        CustomRenderUserListRolesComponent,
        options.roles,
        (row) => row.roles.map(({ role_code }) => role_code),
        (row) => rolesText(row.roles, translate),
      ),
    },
    facebook: yesOrNo('linked_facebook'),
    twitter: yesOrNo('linked_twitter'),
    tutor: relativesColumn('tutor', options.people),
    supervised: relativesColumn('supervised', options.people),
    teams: {
      role: 'line',
      ...listColumn(
        'teams',
        CustomRenderUserListTeamsComponent,
        options.teams,
        (row) => row.teams.map(({ id }) => id),
        teamsText,
      ),
    },
    coachPosition: positionsColumn('coach', options.coach, translate),
    playerPosition: positionsColumn('player', options.player, translate),
    school: textColumn('school'),
    course: textColumn('course'),
    phone1: phoneColumn('phone1', (row) => row.phone1),
    phone2: phoneColumn('phone2', (row) => row.phone2),
    phone3: phoneColumn('phone3', (row) => row.phone3),
    additionalActivities: textColumn('after_school_activities'),
    nif: textColumn('dni'),
    nie: textColumn('nie'),
    familyBook: textColumn('family_book'),
    passport: textColumn('passport'),
    addresses: addressesColumn(),
    owner: textColumn('account_owner'),
    iban: textColumn('IBAN'),
    pendingInscription: numberColumn('inscription_pending_validation'),
    teamInscription: numberColumn('inscription_pending_team'),
    acceptedInscription: numberColumn('inscription_accepted'),
    allergies: textColumn('allergies'),
    privatePolicy: yesOrNo('medical_policy'),
    memberNumber: textColumn('member_number'),
    seasons: listColumn(
      'season',
      CustomRenderUserListValuesComponent,
      options.seasons,
      (row) => row.seasons,
      seasonsText,
    ),
    state: { role: 'key', ...stateColumn(translate), class: 'exceptions' },
  };
}
