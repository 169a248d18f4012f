/*
 * Builds the settings of the injuries table for its three modes. Small helpers each return part of
 * a column, and `injuryTableSettings` spreads these parts together, so a later part overrides an
 * earlier one. `mode`, `status` and `isStaff` decide which columns are hidden and which can be
 * filtered. The texts come from `InjuryTexts`, for the cells as well as for the export.
 */
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { InjuryTerm } from '@communications/api-injuries.service';
import type { InjuryRecord } from '@core/records';
import type { FilterTypeConfig, TableConfigPrototype, TableRowConfig } from '@shared/zaldek-table/table-settings';
import { CustomRenderInjuryStatusComponent, InjuryTextCellComponent } from './injury-cells';
import { InjuriesTableExpansionPanelComponent } from './injury-panel.component';
import { causes, choicesOf, severities, storedDay } from './injury-rules';
import type { InjuryStatus } from './injury-rules';
import type { InjuryTexts } from './injury-texts.service';

type Column = TableRowConfig<InjuryRecord>;

export interface InjuryTableOptions {
  mode: 'admin' | 'user' | 'team';
  /** Lists only injuries in this state. */
  status?: InjuryStatus;
  zones: Observable<InjuryTerm[]>;
  types: Observable<InjuryTerm[]>;
  /** Only the staff may search the club's people. */
  isStaff: boolean;
}

/**
 * Sorting is off by default; a column that allows it has to set `sort` after this part.
 */
const titled = (title: string): Column => ({ title, configTitle: title, type: 'text', sort: false });

/**
 * `InjuryTextCellComponent` calls `customExportFunction` to fill the cell, so screen and export
 * show the same text. `type` has to follow the spread to replace `text`.
 */
const written = (title: string, text: (row: InjuryRecord) => string): Column => ({
  ...titled(title),
  type: 'custom',
  renderComponent: InjuryTextCellComponent,
  customExportFunction: text,
});

/**
 * `column` differs from `key` where the filter goes by a related record: the injured person uses
 * `userId` as server name and `id` as server column. Left out, it equals `key`.
 */
const lookup = (
  type: FilterTypeConfig['type'],
  filterName: string,
  key: string,
  column = key,
  choices?: Pick<FilterTypeConfig, 'options' | 'loadOptions'>,
): Column => ({
  filter: true,
  filterType: { type, filterName, filterServerName: key, filterServerColumn: column, ...choices },
});

/**
 * For `severity` this gives the filter name `Injury_severity`, with `severity` as both server name
 * and server column.
 */
const selector = (key: string, choices: Pick<FilterTypeConfig, 'options' | 'loadOptions'>) =>
  lookup('selector', `Injury_${key}`, key, key, choices);

export function injuryTableSettings(
  texts: InjuryTexts,
  { mode, status, zones, types, isStaff }: InjuryTableOptions,
): TableConfigPrototype<InjuryRecord> {
  const day = (key: keyof InjuryRecord & `${string}Date`): Column => ({
    ...written(key, (row) => texts.day(row[key])),
    ...lookup('date', `Injury_${key}`, key),
    // Compares calendar days, not instants: a stored 2024-05-03T00:00:00.000Z gives 1 for
    // 2024-05-03 and 0 for another day.
    customFilterFunction: (row, wanted) => Number(storedDay(row[key]) === wanted),
    sort: true,
    timezone: true,
    class: 'tight',
  });
  // The filter searches for the raw value, such as `mild`, and shows its translation key,
  // `module.injuries.mild`.
  const choice = (key: 'severity' | 'injuryAs' | 'instant', choices: typeof causes): Column => ({
    ...written(key, (row) => texts.choice(row[key])),
    ...selector(key, { options: choices.map(({ id, name }) => ({ searchValue: id, nameValue: name })) }),
  });
  const terms = (key: 'injuryBodypart' | 'injuryType', all: Observable<InjuryTerm[]>): Column => ({
    ...written(`${key}-title`, (row) => texts.terms(row[key])),
    ...selector(key, {
      // The terms are mapped to options when `loadOptions` is called, not while the settings are
      // built.
      loadOptions: () => all.pipe(map((list) => list.map(({ id, title }) => ({ searchValue: id, nameValue: title })))),
    }),
    // `flat` lets `chosen` be one id or a list of them. A single shared id is enough: a row with 2
    // and 5 gives 1 for a choice of 5 and 9. A row without terms gives 0.
    customFilterFunction: (row, chosen) => Number(!!row[key]?.some(({ id }) => [chosen].flat().includes(id))),
  });

  // Held in a constant because the column below reuses its filter and changes just the filter's
  // type.
  const severity = choice('severity', severities);

  // Spreading `undefined` or `false` adds nothing, so the conditional parts below vanish when
  // their condition fails. A given `status` hides its own column and sets it as a fixed filter.
  // The `team` mode turns off `serverFiltered` and has no filter for the medical service.
  return {
    title: 'injuries',
    serverModel: 'Injury',
    serverFiltered: mode !== 'team',
    noDataMessage: 'no_injuries_found',
    paginator: { size: 20, paginatorType: 'vertical' },
    expansionPanel: { showExpansion: true, renderComponent: InjuriesTableExpansionPanelComponent },
    columnsVisible: [
      'status',
      'user_firstName',
      'title',
      'injuryDate',
      'medicalDischargeDate',
      'sportDischargeDate',
      'medicalManager_firstName',
      'severity',
    ],
    buttonsDesktop: [
      { type: 'filter' },
      { type: 'configuration' },
      { type: 'primary', icon: 'fas fa-plus', text: 'module.injuries.add_injury', broadcastKey: 'add_new' },
    ],
    columns: {
      status: {
        type: 'custom',
        renderComponent: CustomRenderInjuryStatusComponent,
        sort: false,
        ...(status && { ...lookup('selector', 'Injury_status', 'id'), hidden: true, customFilter: status }),
      },
      injuryDate: { ...day('injuryDate'), role: 'line' },
      medicalDischargeDate: day('medicalDischargeDate'),
      sportDischargeDate: day('sportDischargeDate'),
      estimatedDischargeDate: day('estimatedDischargeDate'),
      user_firstName: {
        ...titled('user-injured'),
        ...lookup('text', 'User_slug', 'userId', 'id'),
        role: 'name',
        class: 'short-name',
        hidden: mode === 'user',
      },
      medicalManager_firstName: {
        ...titled('medical-manager'),
        ...(isStaff && lookup('text', 'User_fullName', 'medicalManagerId', 'id')),
        class: 'long-text short-name',
      },
      title: {
        ...titled('injury-title'),
        ...lookup('text', 'Injury_title', 'title'),
        role: mode === 'user' ? 'name' : 'line',
        class: 'long-text tight',
      },
      severity: { ...severity, role: 'key', filterType: { ...severity.filterType!, type: 'selector-small' } },
      injuryAs: choice('injuryAs', causes),
      instant: choice('instant', choicesOf('game', 'friendly', 'training', 'other')),
      healthcare_title: {
        ...written('healthcare-title', (row) => texts.title(row.healthcare_title)),
        ...(mode !== 'team' && lookup('text', 'Healthcare_title', 'healthcareId', 'id')),
      },
      injuryBodypart: terms('injuryBodypart', zones),
      injuryType: terms('injuryType', types),
    },
  };
}
