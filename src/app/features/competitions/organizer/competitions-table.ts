/*
 * Prepares competitions for the organizer's table: one function turns a record into a row, the
 * other describes the columns. The column keys have to match the keys of the row, whose type is
 * derived from the function that builds it.
 */
import type { CompetitionRecord } from '@core/records';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { arrow, arrowColumn } from '../ui/arrow-column';
import { CompetitionActionsCellComponent } from './competition-actions-cell.component';

export type CompetitionRow = ReturnType<typeof competitionRow>;

/**
 * A missing gender or type becomes empty text, as the key would otherwise end in `undefined`. The
 * whole record goes along as `competition` because the actions cell reads it from there.
 */
export function competitionRow(competition: CompetitionRecord, translate: (key: string) => string) {
  const { id, name, gender, type } = competition;
  return {
    id,
    name,
    gender: gender ? translate(`global.common.${gender}`) : '',
    type: type ? translate(`module.competition.${type}`) : '',
    icon: arrow,
    competition,
  };
}

export const competitionsTable = (canEdit: boolean): TableConfigPrototype<CompetitionRow> => ({
  title: 'categories',
  noDataMessage: 'no_categories_found',
  showTotalResults: false,
  rowClickEvent: true,
  columns: {
    actions: {
      type: 'custom',
      renderComponent: CompetitionActionsCellComponent,
      configTitle: 'actions',
      stickedFront: true,
      hideSticky: true,
      noExport: true,
      hidden: !canEdit,
    },
    name: { title: 'name', configTitle: 'name' },
    gender: { title: 'gender', configTitle: 'gender' },
    type: { title: 'type', configTitle: 'type' },
    icon: arrowColumn,
  },
});
