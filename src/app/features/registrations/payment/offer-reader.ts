/*
 * Collects what the payment step needs to show prices: the products, the taxes, the payment
 * methods and, for a validation, the club's accounts. The general lookups start before the
 * products are read, so that they run side by side, and their results are awaited once some
 * product has been found. Each product is then joined with its registration and handed to
 * `entryOf`, together with what was bought or chosen before. The service keeps no state between
 * calls, so another `read` asks for everything again.
 */
import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiStoreService } from '@communications/api-store.service';
import { sendNow } from '@communications/rest';
import type { Purchase, ShopProductRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { traitsOf } from '../eligibility/limits';
import { unlessMissing } from './unless-missing';
import { entryOf } from './payment-choices';
import type { PaymentStepEntry, Pricing } from './payment-choices';
import type { PaymentTask } from './payment-task';

/** Nobody acts for the payer. */
export const isSelfService = ({ kind, payer }: PaymentTask): boolean => kind === 'signUp' && !payer.userId;

/** Reads what a club offers with its registrations. */
@Injectable()
export class OfferReader {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly authService = inject(AuthService);
  private readonly translateService = inject(TranslateService);

  /**
   * Reads what is offered now, and chooses from it what was chosen before. Only missing products mean that nothing is to be
   * paid. Any other failure must not skip the payment.
   */
  async read(
    task: PaymentTask,
    chosen?: readonly Purchase[],
    loadPayer = () => Promise.resolve(),
  ): Promise<(PaymentStepEntry | null)[]> {
    const { inscriptions, buyer, held } = task;
    const isValidation = task.kind === 'validation';
    const lookups = [
      sendNow(this.apiAccountingService.getAllTaxes()),
      sendNow(this.apiPaymentService.getPaymentConfig()),
      isValidation ? sendNow(this.apiAccountingService.getAllSavings()) : [],
    ] as const;
    // A validation nearly always has something to pay, while many sign-ups are free.
    const early = isValidation ? loadPayer() : undefined;
    // Marks a rejection as handled while the products are still being read. The promise itself is
    // unchanged, so `Promise.all` below still receives the failure.
    early?.catch(() => undefined);
    // A sign-up calls `loadPayer` only after this has found a product, so one with nothing to pay
    // never loads the payer.
    const products = await this.readProducts(task);
    if (!products.some(Boolean)) return [];
    const [taxes, methods, savings] = await Promise.all([...lookups, early ?? loadPayer()]).catch((cause: unknown) => {
      // Nobody can have deleted taxes or payment methods, so another try is offered whatever the status.
      throw new Error('The prices lack their taxes or their payment methods', { cause });
    });
    const pricing: Pricing = {
      taxes,
      methods,
      savings,
      translate: (key, values) => String(this.translateService.instant(key, values)),
      buyer: traitsOf(buyer, this.authService.getMe()),
      isOffice: !isSelfService(task),
      held,
    };
    // Entries keep the positions of the products, with null for a missing product or one whose
    // registration is not in the task. A choice made before wins even if its list of prices is
    // empty, because `??` falls back to the registration's purchase only for null or undefined.
    return products.map((product) => {
      const inscription = product && inscriptions.find(({ id }) => id === product.inscriptionId);
      if (!inscription) return null;
      const bought = chosen?.find(({ productId }) => productId === product.id)?.prices ?? inscription.bought;
      return entryOf(product, inscription.title ?? product.title, {
        ...pricing,
        bought,
        sent: isValidation ? inscription.bought : undefined,
      });
    });
  }

  /**
   * An empty list of ids means no products and sends no request, whereas an absent list means that
   * the products are looked up by the task's registrations.
   */
  private async readProducts(task: PaymentTask): Promise<(ShopProductRecord | null)[]> {
    const { productIds } = task;
    if (productIds && !productIds.length) return [];
    const products: Observable<(ShopProductRecord | null)[]> = productIds
      ? this.apiStoreService.getSomeProduct([...productIds])
      : this.apiInscriptionsService.getPaymentDataInscriptions(task.inscriptions.map(({ id }) => id));
    const answer = await unlessMissing(products);
    // An answer that is no array counts as no products, so `read` can rely on a list.
    return Array.isArray(answer) ? answer : [];
  }
}
