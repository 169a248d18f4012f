import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { AccountingTax, Currency, PaymentMethodConfigRecord, SavingRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';

/** What a price is made from. */
export interface PriceContext {
  savings: SavingRecord[];
  taxes: AccountingTax[];
  /** All methods of the club's configuration, in its order. */
  paymentMethods: Pick<PaymentMethodConfigRecord, 'code' | 'name' | 'description' | 'allow'>[];
  coin: Pick<Currency, 'symbol' | 'decimals'>;
}

/** An empty response may arrive as an empty record. */
const listIn = <T>(response: T[]): T[] => (Array.isArray(response) ? response : []);

/** Reads what the club has set up in its books for selling. */
@Injectable({ providedIn: 'root' })
export class PriceSetup {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubsService = inject(ClubsService);

  async context(): Promise<PriceContext> {
    const [savings, taxes, methods] = await Promise.all([
      firstValueFrom(this.apiAccountingService.getAllSavings()),
      firstValueFrom(this.apiAccountingService.getAllTaxes()),
      firstValueFrom(this.apiPaymentService.getPaymentConfig()),
    ]);
    return {
      savings: listIn(savings),
      taxes: listIn(taxes),
      paymentMethods: listIn(methods),
      coin: this.clubsService.getCoin(),
    };
  }

  /** A club needs a billing profile, a savings account, a tax and an allowed payment method. */
  async canCreatePrices(): Promise<boolean> {
    const [profiles, { savings, taxes, paymentMethods }] = await Promise.all([
      firstValueFrom(this.apiUsersService.getUsersAndListRoles('FACTURATION_PROFILE')),
      this.context(),
    ]);
    const allowed = paymentMethods.filter(({ allow }) => allow);
    return [profiles, savings, taxes, allowed].every(({ length }) => length > 0);
  }
}
