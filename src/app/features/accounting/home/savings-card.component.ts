/*
 * Draws one of two charts from the same resource: the savings of the season as a series, or the
 * income and expenses of a single month. The season, the account and the chosen view are signals
 * that feed the parameters of the request, so changing one of them fetches the points again.
 * Months are handled as one running number and split into month and year just where a name or a
 * request needs them.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButtonToggle, MatButtonToggleGroup } from '@angular/material/button-toggle';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslateService } from '@ngx-translate/core';
import { catchError, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { followingResource } from '@core/requests/following-resource';
import type { Id, SeasonRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { ChartComponent } from '@shared/charts/chart.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { monthKey, monthsOf, monthsWithYears } from './figures';
import type { ChartPoint, MonthNumber } from './figures';

/** The savings of a season month by month, or the income and expenses of one of its months. */
@Component({
  selector: 'app-savings-card',
  imports: [
    ChartComponent,
    FormFields,
    IconButtonComponent,
    LoadStateComponent,
    MatButtonToggle,
    MatButtonToggleGroup,
    MatOption,
    MatSelect,
  ],
  templateUrl: './savings-card.component.html',
  styleUrl: './savings-card.component.scss',
})
export class SavingsCardComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly translate = inject(TranslateService);

  readonly season = input.required<SeasonRecord>();

  protected readonly coinSymbol = inject(ClubsService).getCoin().symbol;
  protected readonly showBalance = signal(true);
  protected readonly accountId = signal<Id>('-1');
  /** Without the list, the selector still offers all accounts together. */
  protected readonly savings = toSignal(this.api.getAllSavings().pipe(catchError(() => of([]))), { initialValue: [] });

  protected readonly months = computed(() => monthsOf(this.season()));
  /**
   * Can be set by choice, but falls back to the first month when the season changes, so that it
   * does not stay on a month of the former one. A season that starts in September 2024 gives 2024
   * * 12 + 8 = 24296.
   */
  protected readonly month = linkedSignal(() => this.months().first);
  protected readonly monthName = computed(() => monthKey(this.month()));
  protected readonly year = computed(() => Math.floor(this.month() / 12));

  protected readonly points = followingResource(['movement'], {
    // `month` is read only in the view of a single month. In the series it is null, and another
    // choice of month does not cause a request.
    params: () => ({
      season: this.season(),
      accountId: this.accountId(),
      month: this.showBalance() ? null : this.month(),
    }),
    stream: ({ params: { season, accountId, month } }) =>
      month === null ? this.savingsSeries(season, accountId) : this.monthBalance(month, accountId),
  });

  /**
   * The rows carry a month without its year. Their order must be kept, because the years are
   * worked out along it and matched by position.
   */
  private savingsSeries(season: SeasonRecord, accountId: Id): Observable<ChartPoint[]> {
    return this.api.getSavingPerMonth(season.id, accountId).pipe(
      map((rows) => {
        const months = rows.map(({ month }) => month);
        const years = monthsWithYears(months, season).map((month) => Math.floor(month / 12));
        // A month that occurs twice needs its year to be told apart. For 8, 9, 8 in a season from
        // September 2026, both Septembers are translated here and get 2026 and 2027, while October
        // stays a catalogue key.
        const isShared = (month: number) => months.indexOf(month) !== months.lastIndexOf(month);
        return rows.map(({ month, value }, place) => {
          const name = monthKey(month);
          return {
            name: isShared(month) ? `${this.translate.instant(name)} ${years[place]}` : name,
            value: Number(value),
          };
        });
      }),
    );
  }

  /**
   * The month is sent counted from zero: 24296 becomes 8 and 2024. Costs lose their sign so that
   * both values can be compared by size, and a missing side counts as 0.
   */
  private monthBalance(month: MonthNumber, accountId: Id): Observable<ChartPoint[]> {
    return this.api.getTransactionMonthBalance(month % 12, Math.floor(month / 12), accountId).pipe(
      map(({ revenue, cost }) => [
        { name: 'module.accounting.revenues', value: Number(revenue ?? 0) },
        { name: 'module.accounting.costs', value: Math.abs(cost ?? 0) },
      ]),
    );
  }
}
