/*
 * Describes the publications table as data: columns, filters, paging, buttons and bulk actions.
 * tableSettings first narrows the languages, then builds the columns and, for the full list only,
 * adds row clicks, buttons and multiple selection. Handlers and conditions call the desk later,
 * when the table runs them, so the settings needn't be rebuilt for each change in the list.
 */
import type { ClubLanguage } from '@core/services/clubs.service';
import { dateAndTime } from '@core/services/date.service';
import type { TableButton, TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import type { PublicationDesk } from './publication-desk.service';
import { languageColumns, languageName } from '@shared/zaldek-table/language-controls';
import { selectionActions, visibilityRules } from '@shared/zaldek-table/selection-actions';
import { PublicationLanguagesComponent } from './publication-languages.component';
import { publicationMenu } from './publication-menu';
import type { PublicationRow } from './publication-row';

type Settings = TableConfigPrototype<PublicationRow>;

/** The value of the "all languages" option. */
export const anyLanguage = -1;

/** With `isCompact`, the table is the dashboard's: it lists the latest publications and has no bulk actions. */
export function tableSettings(
  desk: PublicationDesk,
  languages: readonly ClubLanguage[],
  isCompact: boolean,
  canImport: boolean,
): Settings {
  // A club with one language needs no language choice: the empty array removes the language
  // columns and hides the selector in one step. Two or more languages are passed on unchanged.
  const several = languages.length > 1 ? languages : [];
  const columns = columnsFor(desk, several);
  // Sorting is turned off on every column, including those that never set it. The literal columns
  // are created anew by each columnsFor call, so switching them off here doesn't reach the full
  // list's settings.
  if (isCompact) for (const column of Object.values(columns)) column.sort = false;
  return {
    title: 'publications',
    noDataMessage: 'no_publications_found',
    serverFiltered: true,
    serverModel: 'Publication',
    paginator: { size: isCompact ? 5 : 20, paginatorType: 'vertical', verticalButton: false },
    columns,
    showFilters: !isCompact,
    showTotalResults: !isCompact,
    isFurtherTable: isCompact,
    ...(!isCompact && {
      class: 'full-height-padding-zaldek-table',
      rowClickEvent: true,
      buttonsDesktop: buttonsFor(desk, several, canImport),
      multipleSelect: {
        sections: [
          { actions: selectionActions({ ...visibilityRules(({ active }: PublicationRow) => active), remove: null }) },
        ],
      },
    }),
  };
}

/**
 * The language columns are spread last, so one of them would replace an earlier column with the
 * same key. The hidden language column is there for its filter, whose options come from the same
 * narrowed languages.
 */
function columnsFor(desk: PublicationDesk, languages: readonly ClubLanguage[]): Settings['columns'] {
  return {
    actions: publicationMenu(desk),
    user_image: { type: 'image', imageType: 'user' },
    info: {
      title: 'publication',
      type: 'html',
      sort: true,
      filter: true,
      filterType: lookup('text', 'Publication_info', 'id'),
    },
    language_languageCode: {
      title: 'language',
      hidden: true,
      filter: true,
      filterType: {
        ...lookup('selector', 'ClubLanguage_id', 'languageId', 'id'),
        options: languages.map((language) => ({ nameValue: languageName(language), searchValue: language.id })),
      },
    },
    date: {
      title: 'date',
      type: 'date',
      role: 'line',
      dateFormat: dateAndTime,
      sort: true,
      filter: true,
      filterType: lookup('date', 'Publication_date', 'date'),
    },
    likes: { title: 'likes', titleIcon: 'fas fa-heart', type: 'html', role: 'detail' },
    comments: { title: 'comments', titleIcon: 'fas fa-comments', type: 'html', role: 'detail' },
    informedIcon: {
      title: 'moderation',
      titleIcon: 'fas fa-triangle-exclamation',
      type: 'html',
      role: 'line',
      filter: true,
      filterType: {
        ...lookup('selector-small', 'Publication_informed', 'informed'),
        options: [
          { nameValue: 'module.publications.denounced', searchValue: true },
          { nameValue: 'module.publications.no_denounced', searchValue: false },
        ],
      },
    },
    ...languageColumns<PublicationRow>(languages, PublicationLanguagesComponent),
  };
}

/**
 * The server column defaults to the server name: lookup('date', 'Publication_date', 'date') uses
 * "date" for both. The language filter passes a fourth argument, because its name is "languageId"
 * but its column is "id". As a const below its user, it works because columnsFor is first called
 * after the module has loaded.
 */
const lookup = (
  type: 'text' | 'date' | 'selector' | 'selector-small',
  filterName: string,
  filterServerName: string,
  filterServerColumn = filterServerName,
) => ({ type, filterName, filterServerName, filterServerColumn });

/**
 * The broadcastKey of the add and import buttons is what press in PublicationAdminComponent
 * compares against.
 */
function buttonsFor(desk: PublicationDesk, languages: readonly ClubLanguage[], canImport: boolean): TableButton[] {
  return [
    {
      type: 'selector',
      placeholder: 'global.placeholder.language',
      broadcastKey: 'languageType',
      class: 'field-md',
      // The list arrives already narrowed, so any entry here means that the club has at least two
      // languages.
      condition: () => languages.length > 0,
      // A getter, because the list may return as it was left.
      get default() {
        // Without external filters the default is whatever empty value they have. With filters, {
        // languageId: [3] } gives 3, and empty queries give -1, which matches the "all" option and
        // mirrors what press sends.
        const search = desk.rows.externalFilters();
        return search && (search.queries?.['languageId']?.[0] ?? anyLanguage);
      },
      options: [
        { name: 'global.common.all', value: anyLanguage },
        ...languages.map((language) => ({ name: languageName(language), value: language.id })),
      ],
    },
    { type: 'filter' },
    // The bars of the application have a button for it, too, which nobody connects with an empty list.
    {
      type: 'primary',
      icon: 'fas fa-plus',
      text: 'module.publications.publish',
      broadcastKey: 'add_publication',
      // Wrapped in a function so that the desk's loading, total and filter state are read when the
      // table asks, not when the settings are built.
      condition: () => desk.mayAddFirst(),
    },
    {
      type: 'custom',
      icon: 'fas fa-file-import',
      text: 'module.publications.import_publications',
      broadcastKey: 'import_publications',
      // Unlike the condition above, this value is fixed for the settings object; a change needs
      // new settings.
      condition: () => canImport,
    },
  ];
}
