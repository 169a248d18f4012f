/*
 * Shows a short table of movements that is fetched again whenever a change of a movement is
 * announced. Until there is a value, the loading state stands in its place. The answer also shapes
 * the settings: an empty list gets a button for adding the first movement, and a press is handed
 * to the parent, which has to open the form.
 */
import { Component, computed, inject, Injector, input, output } from '@angular/core';
import { map } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { followingResource } from '@core/requests/following-resource';
import type { TransactionRow } from '@core/records';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { shownRow } from '../movements/movement';
import { actionsColumn } from '../movements/rows/movement-columns';
import { MovementPersonCellComponent } from '../movements/rows/person-cell.component';

/** The club's five latest movements. */
@Component({
  selector: 'app-last-movements',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (rows.hasValue()) {
      <app-zaldek-table [settings]="settings()" [source]="rows.value()" (onButtonClicked)="adding.emit()" />
    } @else {
      <app-load-state size="small" [of]="rows" />
    }
  `,
})
export class LastMovementsComponent {
  private readonly apiClubsService = inject(ApiClubsService);

  /** Whether other tables of the page come first. */
  readonly isFurtherTable = input(false);
  /** The button of an empty list was pressed, which adds the first movement. */
  readonly adding = output();

  /**
   * Asks for the first page of five rows without a filter or an order, so the server decides which
   * ones come first. An answer without rows becomes an empty list and thus leads to the empty
   * table with its button.
   */
  protected readonly rows = followingResource(['movement'], {
    stream: () =>
      this.apiClubsService
        .getFilteredData<TransactionRow>('Transactions', undefined, { size: 5, offset: 0 })
        .pipe(map(({ rows }) => (rows ?? []).map(shownRow))),
  });

  /**
   * A value that has not arrived counts as empty, too. That does not show, because the template
   * reads the settings only once there is a value.
   */
  private readonly isEmpty = computed(() => !this.rows.value()?.length);

  /**
   * Built once, outside the computed settings, so that a change of the list or of the input reuses
   * the same column objects.
   */
  private readonly columns: TableConfigPrototype<TransactionRow>['columns'] = {
    id: actionsColumn(inject(Injector)),
    concept: { title: 'concept', role: 'line', class: 'long-text short-name', stickedFront: true },
    user_firstName: {
      title: 'owner',
      type: 'custom',
      role: 'name',
      class: 'long-text short-name',
      stickedFront: false,
      renderComponent: MovementPersonCellComponent,
    },
    value: { title: 'amount', type: 'money' },
    date: { title: 'date', type: 'date', role: 'line' },
    sportSection_name: { title: 'activity', class: 'long-text tight' },
    savings_name: { title: 'saving', class: 'long-text tight' },
    team_finalName: { title: 'group', class: 'long-text tight' },
    accountingCategory_name: { title: 'category', class: 'long-text tight' },
  };
  /**
   * Spreading false adds nothing, so with one movement or more `buttonsDesktop` is absent. After
   * the first movement has been added, the announced change reloads the rows and the button goes
   * away.
   */
  protected readonly settings = computed<TableConfigPrototype<TransactionRow>>(() => ({
    title: 'transactions',
    noDataMessage: 'no_transaction_found',
    showTotalResults: false,
    showFilters: false,
    isFurtherTable: this.isFurtherTable(),
    columns: this.columns,
    ...(this.isEmpty() && {
      buttonsDesktop: [
        { type: 'primary', broadcastKey: 'add', icon: 'fas fa-plus', text: 'module.accounting.add_transaction' },
      ],
    }),
  }));
}
