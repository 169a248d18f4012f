/*
 * Prepares the detail of one movement from its row: the people, the tax, the receipt and the
 * related movements with their menus. The values are computed from the rowData input and follow it
 * when the row is replaced. Only the original may need a request; while that runs, the related
 * movements use the settlements that came with the row, and they are computed again once the
 * answer arrives.
 */
import { Component, computed, inject, Injector, input, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { percentText, withoutTax } from '@core/money';
import { copiesIn } from '@features/accounting/shared/movement-copies';
import type { Id, RelatedTransaction, TransactionRow } from '@core/records';
import { accountingRoles, bookkeepingRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { openRequestMovements } from '@features/registrations/shared/open-request-movements';
import { openUser } from '@features/users/shared/open-user';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { MoneyPipe } from '../../money.pipe';
import { movementDay } from '../movement';
import { TransactionRowActions } from './transaction-row-actions.service';
import { cardErrorLabel } from '../../shared/card-error';
import { Relatives } from '../../shared/relatives.service';
import type { Settled } from '../../shared/relatives.service';
import { CustomRenderTransactionStatusComponent } from './transaction-status.component';

/** The detail of a movement below its row. */
@Component({
  selector: 'app-accounting-transaction-table-expansion-panel',
  imports: [
    AppLinkDirective,
    CustomRenderTransactionStatusComponent,
    LabelPipe,
    MatButton,
    MoneyPipe,
    RowMenuComponent,
    TranslatePipe,
  ],
  templateUrl: './expansion-panel.component.html',
  styleUrl: './expansion-panel.component.scss',
})
export class AccountingTransactionTableExpansionPanelComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  private readonly injector = inject(Injector);
  private readonly relatives = inject(Relatives);
  protected readonly actions = inject(TransactionRowActions);
  protected readonly cardErrorLabel = cardErrorLabel;

  readonly rowData = input.required<Settled>();

  protected readonly coin = { coinSymbol: this.clubsService.getCoin().symbol };
  private readonly auth = inject(AuthService);
  /** The links lead into the admin area, so others get plain text. */
  protected readonly keepsBooks = this.auth.hasSomeRole(bookkeepingRoles);
  /**
   * Remittances have their own list of roles, apart from the one for the other links. Both are
   * asked once, when the panel is created.
   */
  protected readonly opensRemittances = this.auth.hasSomeRole(accountingRoles);

  protected readonly owner = computed(() => {
    const { user_id: id, user_firstName: name } = this.rowData();
    return id ? { id, name } : null;
  });
  /**
   * Without a payer of its own the movement is shown as paid by its owner; the result is null only
   * if there is neither.
   */
  protected readonly payer = computed(() => {
    const { payUser_id: id, payUser_firstName: name } = this.rowData();
    return id ? { id, name } : this.owner();
  });

  protected readonly tax = computed(() => {
    const { value, taxValue, taxName } = this.rowData();
    // Only null, undefined and an empty text count as no rate, so a rate of 0 is still shown. A
    // missing rate or name is dropped from the text without leaving a stray space.
    const rate = (taxValue ?? '') === '' ? '' : `+ ${percentText(taxValue, this.clubsService.getLocale())}`;
    return { base: withoutTax(value, taxValue), text: [rate, taxName].filter(Boolean).join(' ') };
  });

  protected readonly receipt = computed(() => {
    const address = this.rowData().extraInfo_stripe?.stripeRecipe ?? '';
    return /^https?:\/\//i.test(address) ? address : null;
  });

  /**
   * What has become of the original. A list looks that up only for movements that are unpaid themselves. It is read again
   * with the row, whose reload may tell of a change of the original.
   */
  protected readonly original = resource({
    // Undefined keeps the resource idle. That is the case for users who do not keep the books, for
    // a movement without a parent and for a parent whose settlement the row already knows.
    params: () => {
      const { parentTransaction_id: id, settlements } = this.rowData();
      return this.keepsBooks && id && !settlements?.has(id) ? { id } : undefined;
    },
    // A failed read turns into an empty list, so it does not put the resource into its error
    // state.
    loader: async ({ params: { id } }) =>
      (await this.relatives.settle(await this.relatives.read([id]).catch(() => []))).at(0),
  });

  protected readonly related = computed(() => {
    const row = this.rowData();
    const settlements = this.original.value()?.settlements ?? row.settlements;
    // The parent comes first, then the copies made of this row.
    return [...parentOf(row), ...copiesIn(row)].map((related) => {
      const entry = { ...related, settlements };
      // The platform sends neither method nor remittance of a related movement, which mostly shares the row's.
      const { paymentMethod = row.paymentMethod, sepaId = row.sepaId } = entry;
      // The defaults above replace undefined but not null, so a parent with a null sepaId counts
      // as being in no remittance even if the row is in one. In the menu's data the entry's own
      // fields override the row's name, and the completed method and remittance come last so that
      // they prevail.
      return {
        ...entry,
        date: entry.date ? this.dateService.getLocalDate(movementDay(entry.date), 'string', 'L') : '-',
        menu: this.actions.menuOf({ user_firstName: row.user_firstName, ...entry, paymentMethod, sepaId }),
      };
    });
  });

  protected openRequest(id: Id, registrationTitle: string): void {
    // A movement without an owner is headed by the title of the registration instead.
    void openRequestMovements(this.injector, id, this.owner()?.name ?? registrationTitle);
  }

  protected navigateToUser(id: Id): Promise<void> {
    return openUser(this.injector, id);
  }
}

/** The parent comes with this copy of it, so that its menu warns before it is charged again. */
function parentOf(row: TransactionRow): (RelatedTransaction & Pick<TransactionRow, 'childrenTransactions'>)[] {
  if (!row.parentTransaction_id) return [];
  // A null method becomes undefined here so that the default in `related` fills in the row's
  // method; null would pass through it unchanged.
  const parent = {
    id: row.parentTransaction_id,
    date: row.parentTransaction_date,
    value: row.parentTransaction_value,
    concept: row.parentTransaction_concept,
    paymentStatus: row.parentTransaction_paymentStatus,
    paymentMethod: row.parentTransaction_paymentMethod ?? undefined,
    sepaId: row.parentTransaction_sepaId,
    childrenTransactions: [row],
  };
  return [parent as RelatedTransaction];
}
