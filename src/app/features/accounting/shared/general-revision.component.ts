/*
 * Shows the income, expenses and balance of one season, either as the accounting home or embedded
 * in the admin dashboard. Data flows one way: the loaded seasons set the current one, that
 * season's balance is fetched and condensed by `figuresOf`, and the cards with their chart points
 * derive from the result. The cards in turn decide whether there are movements to show and whether
 * `empty` fires. Adding a transaction leaves this page for the list of transactions.
 */
import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { map, of } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { seasonsResource } from '@communications/seasons-resource';
import { followingResource } from '@core/requests/following-resource';
import { accountingRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { ChartComponent } from '@shared/charts/chart.component';
import { figuresOf } from '../home/figures';
import { LastMovementsComponent } from '../home/last-movements.component';
import { SavingsCardComponent } from '../home/savings-card.component';
import { MoneyPipe } from '../money.pipe';
import { openTransactionDialog } from '../open-dialogs';

const categoryColours = ['#3273a8', '#9232a8', '#a88332', '#32a89c', '#a8326b', '#6b7a8f', '#e0873a', '#7fb2dc'];

/** The accounting home: a season's figures and the latest movements. */
@Component({
  selector: 'app-general-revision',
  imports: [
    AppLinkDirective,
    ChartComponent,
    FormFields,
    LastMovementsComponent,
    LoadStateComponent,
    MatButton,
    MatIconButton,
    MatOption,
    MatSelect,
    MatTooltip,
    MoneyPipe,
    SavingsCardComponent,
  ],
  templateUrl: './general-revision.component.html',
  styleUrl: './general-revision.component.scss',
})
export default class GeneralRevisionComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);

  /** The admin dashboard shows the three figures as links, without charts. */
  readonly homePage = input(false, { transform: booleanAttribute });
  /** The season has neither income nor expenses. */
  readonly empty = output();
  /** Accountants see the figures there, but not the area behind them. */
  protected readonly opensAccounting = inject(AuthService).hasSomeRole(accountingRoles);

  protected readonly seasons = seasonsResource();
  /**
   * Starts from the season that the resource marks as shown and can be overwritten by a choice.
   * When the seasons' value changes, it is computed anew and that choice is lost.
   */
  protected readonly currentSeason = linkedSignal(() =>
    this.seasons.hasValue() ? this.seasons.value().shown : undefined,
  );

  protected readonly figures = followingResource(['movement'], {
    // Undefined params hold the request back until the seasons have loaded. Once loaded without a
    // current season, the params are an object with an undefined `seasonId`, and the stream then
    // yields empty figures without calling the server.
    params: () => (this.seasons.hasValue() ? { seasonId: this.currentSeason()?.id } : undefined),
    stream: ({ params: { seasonId } }) => (seasonId ? this.api.getAllBalance(seasonId) : of([])).pipe(map(figuresOf)),
  });

  protected readonly cards = computed(() => {
    if (!this.figures.hasValue()) return null;
    const { revenues, costs, totalRevenues, totalCosts, totalBalance } = this.figures.value();
    const income = { name: 'module.accounting.income', value: totalRevenues };
    const expenses = { name: 'module.accounting.expenses', value: totalCosts };
    // The balance chart compares two sides, so it gets points only if both have entries. With
    // income of 300 and no costs, the card still shows its balance but receives no points.
    // Expenses come first to match the palette below, where red precedes green.
    const totals = revenues.length && costs.length ? [expenses, income] : [];
    return [
      {
        name: 'module.accounting.balance',
        value: totalBalance,
        view: 'all',
        points: totals,
        palette: ['#A10A28', '#5AA454'],
      },
      { ...income, view: 'positive', points: revenues, palette: categoryColours },
      { ...expenses, view: 'negative', points: costs, palette: categoryColours },
    ];
  });
  /** Without any, a chart would show nothing but its axis. */
  protected readonly hasMovements = computed(
    () => this.cards()?.some(({ value, points }) => value || points.length) ?? true,
  );

  constructor() {
    // Passed as a function because inputs are not yet bound while the constructor runs. When
    // embedded in the dashboard it gives null instead of a title.
    usePage(() => (this.homePage() ? null : { title: 'global.navigation.accounting' }));
    effect(() => {
      // While the figures load, `cards` is null and nothing is emitted. All three values must be
      // exactly 0: income of 50 against costs of 50 gives a balance of 0 but does not count as
      // empty. If the cards are recomputed and are still zero, the output fires again.
      if (this.cards()?.every(({ value }) => value === 0)) this.empty.emit();
    });
  }

  protected async addTransaction(): Promise<void> {
    const result = await openTransactionDialog(this.injector, { id: null });
    // Closing the dialog without a result keeps the user here. Otherwise the dialog's response
    // travels in the query as `transactionCreated`.
    if (!result) return;
    const queryParams = { transactionCreated: result.response };
    await this.globalVars.navigate('/admin/accounting/transactions/all', { queryParams });
  }
}
