/*
 * Shows users in a table and reports the id of the one whose button is clicked. The table settings
 * are computed from the inputs, and one column names a cell component that draws the button. That
 * cell takes what it needs from its column: the callback to run and whether the match is in doubt.
 * A click therefore travels from the cell through the column's callback to the `linked` output,
 * and nothing is stored on the way.
 */
import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';
import type { Id } from '@core/records';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype, TableRowConfig } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import type { CandidateRow } from './candidates';

interface LinkColumn extends TableRowConfig<CandidateRow> {
  link: (id: Id) => void;
  /**
   * A function rather than a boolean: the column gets the input signal itself, so the button
   * follows a change without the settings being computed again.
   */
  isDoubtful: () => boolean;
}

/**
 * The button is filled only for a row marked as likely while nothing is in doubt. Rows without
 * `isLikely` count as not likely, so their buttons stay outlined.
 */
@Component({
  selector: 'app-link-user-cell',
  imports: [MatButton, NamedAfterRowDirective, TranslatePipe],
  template: `
    <button
      appNamedAfterRow
      type="button"
      [matButton]="rowData().isLikely && !header().isDoubtful() ? 'filled' : 'outlined'"
      (click)="header().link(rowData().id)"
    >
      {{ 'module.registrations.link_user' | translate }}
    </button>
  `,
  styles: 'button { white-space: nowrap; }',
})
class LinkUserCellComponent {
  readonly rowData = input.required<CandidateRow>();
  readonly header = input.required<LinkColumn>();
}

/** Lists users, each with a button that chooses them. */
@Component({
  selector: 'app-candidate-table',
  imports: [ZaldekTableComponent],
  template: '<app-zaldek-table [settings]="settings()" [source]="rows()" />',
})
export class CandidateTableComponent {
  readonly rows = input.required<CandidateRow[]>();
  readonly forTutor = input(false, { transform: booleanAttribute });
  readonly isDoubtful = input(false);
  /** The surname by which the list is filtered at first. */
  readonly surname = input<string | null>();
  readonly linked = output<Id>();

  protected readonly settings = computed((): TableConfigPrototype<CandidateRow> => {
    // Spread first in each column, so that later properties win: `email` ends up with the type
    // 'contact' instead of 'text', but keeps sorting and filtering.
    const text = (title: string) => ({ title, type: 'text', sort: true, filter: true }) as const;
    const link: LinkColumn = {
      type: 'custom',
      role: 'line',
      renderComponent: LinkUserCellComponent,
      link: (id) => this.linked.emit(id),
      isDoubtful: this.isDoubtful,
    };
    return {
      title: 'users',
      showTotalResults: false,
      noDataMessage: this.forTutor() ? 'no_user_found' : 'no_user_coincidences_found',
      paginator: { size: this.forTutor() ? 10 : 20, paginatorType: 'vertical', verticalButton: !this.forTutor() },
      columns: {
        firstName: { ...text('global.inscription.name'), role: 'name' },
        lastName: { ...text('surnames'), role: 'name', defaultValue: this.surname() ?? undefined },
        birthdate: { ...dateColumn('birthdate', 'L'), role: 'line', tellsApart: true },
        email: { ...text('email'), type: 'contact', role: 'line' },
        link,
      },
    };
  });
}
