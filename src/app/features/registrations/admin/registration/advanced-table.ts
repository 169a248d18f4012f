/*
 * Builds the rows and the settings of the table that shows a registration's requests with all
 * their answers. Both take the same list of answer columns: advancedRow stores what each one reads
 * under its key, and advancedSettings declares a column under that key. The fixed columns for
 * person, teams and status come before them. Buttons only send a broadcast key, which the
 * component that shows the table must handle.
 */
import { Component, computed, input } from '@angular/core';
import { emailOf, surnamesOf } from '@core/people';
import type { InscriptionRecord, InscriptionRequestRecord } from '@core/records';
import { dateAndTime } from '@core/services/date.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { FilterOption, TableButton } from '@shared/zaldek-table/table-settings';
import { requestRow } from '../../requests/request-row';
import type { InscriptionRequestRow } from '../../requests/request-row';
import { statusLabel } from '../../requests/request-status';
import { leadingColumns, multipleSelect, stateColumn, textColumn } from '../../requests/request-table-settings';
import type { RequestColumn, RequestSettings } from '../../requests/request-table-settings';
import type { AnswerColumn, Texts } from './answer-columns';

export const fillButton: TableButton = {
  type: 'primary',
  icon: 'fas fa-plus',
  text: 'module.registrations.fill_registration',
  broadcastKey: 'fill',
};

/**
 * The cell, the filter and the export all take the teams from here, so a request without user data
 * counts as one without teams in each of them.
 */
const teamsOf = ({ data }: InscriptionRequestRow) => data.userData?.teams ?? [];

/**
 * A click in a cell with teams stays there, so that following a link does not also open the
 * request of the row. Without teams the click passes on to the row.
 */
@Component({
  selector: 'app-request-teams-cell',
  imports: [AppLinkDirective],
  template: `
    @for (team of teams(); track team.id) {
      <a [appLink]="team.link">{{ team.title }}</a>
    } @empty {
      -
    }
  `,
  styles: 'a { display: block; }',
  host: { '(click)': 'teams().length && $event.stopPropagation()' },
})
class RequestTeamsCellComponent {
  readonly rowData = input.required<InscriptionRequestRow>();
  protected readonly teams = computed(() => teamsOf(this.rowData()));
}

export async function advancedRow(
  request: InscriptionRequestRecord,
  registration: InscriptionRecord,
  answers: readonly AnswerColumn[],
): Promise<InscriptionRequestRow> {
  const person = request.userData ?? {};
  // Some readers return a promise for a name and others a plain value; await takes both. The row
  // is ready only when the slowest answer is.
  const values = await Promise.all(answers.map(async ({ key, read }) => [key, await read(request)]));
  // The answers are spread first, so the request's own values win if an answer uses the same key.
  return {
    ...Object.fromEntries(values),
    ...requestRow(request, registration),
    name: person.firstName,
    surname: surnamesOf(person),
    email: emailOf(person),
    teams: person.teams ?? [],
    inscriptionRelationIdentifier: request.inscriptionRelationIdentifier,
  };
}

export function advancedSettings(
  answers: readonly AnswerColumn[],
  teamOptions: FilterOption[],
  mayDecide: boolean,
  texts: Texts,
): RequestSettings {
  const fixed: Record<string, RequestColumn> = {
    name: { ...textColumn('global.inscription.name'), role: 'name' },
    surname: { ...textColumn('surname'), role: 'name' },
    email: { ...textColumn('email'), type: 'contact' },
    birthdate: dateColumn('birthdate'),
    teams: {
      title: 'teams',
      type: 'custom',
      renderComponent: RequestTeamsCellComponent,
      filter: true,
      filterType: { type: 'selector', options: teamOptions },
      // The choice may be one id or a list. A row matches with 1 as soon as one of its teams is
      // chosen, otherwise it gives 0.
      customFilterFunction: (row, chosen) => Number(teamsOf(row).some(({ id }) => [chosen].flat().includes(id))),
      // Two teams titled A and B are exported as "A/B".
      customExportFunction: (row) =>
        teamsOf(row)
          .map(({ title }) => title)
          .join('/'),
    },
    received: dateColumn('received', dateAndTime),
    status: {
      ...stateColumn(mayDecide),
      // The row holds only the status number, so the export has to look up and translate its
      // label.
      customExportFunction: ({ status }) => texts.translate(statusLabel(status, false)),
    },
    inscriptionRelationIdentifier: { ...textColumn('id'), dontTranslateTitle: true },
  };
  // Gives each fixed column the title it has in the table for the column configuration too, as the
  // answer columns already do.
  for (const settings of Object.values(fixed)) settings.configTitle = settings.title;
  return {
    title: 'requests',
    class: 'full-height-zaldek-table',
    noDataMessage: 'no_requests_found',
    paginator: { size: 20, paginatorType: 'vertical' },
    grid: true,
    showSticky: true,
    rowClickEvent: true,
    ...(mayDecide && { multipleSelect: multipleSelect() }),
    buttonsDesktop: [
      {
        type: 'custom-icon',
        icon: 'fas fa-list',
        tooltip: 'module.user.go_to_simplified_table',
        broadcastKey: 'go_to_simplified',
      },
      { type: 'filter' },
      { type: 'configuration' },
      fillButton,
      {
        type: 'list',
        options: [
          {
            type: 'primary',
            icon: 'fas fa-file-export',
            text: 'module.registrations.export_registrations',
            broadcastKey: 'export',
          },
        ],
      },
    ],
    columns: {
      ...leadingColumns(),
      ...fixed,
      ...Object.fromEntries(answers.map(({ key, settings }) => [key, settings])),
    },
  };
}
