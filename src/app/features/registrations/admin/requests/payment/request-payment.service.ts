/*
 * Gathers in one result what the payment view and its editor need: the request, the rates, the
 * priced purchase and the current offer. The first reads run side by side, the products follow
 * because they depend on the request, and mandates come last because they depend on the methods
 * found in the prices. If one of the first four reads fails, the whole read fails.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiStoreService } from '@communications/api-store.service';
import { ApiUsersService } from '@communications/api-users.service';
import { sumOf } from '@core/money';
import type { Id } from '@core/records';
import { requestDeskRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { RequestStatus } from '../../../requests/request-status';
import { unlessMissing } from '../../../payment/unless-missing';
import { carriedOver, generatePurchase } from './purchase-view';

/**
 * Derived from `read`, so a change to the returned object reaches the users of this type by
 * itself.
 */
export type RequestPaymentData = Awaited<ReturnType<RequestPayment['read']>>;

/** Reads what a request has chosen to pay, and what its registration offers now. */
@Injectable({ providedIn: 'root' })
export class RequestPayment {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);

  async read(id: Id) {
    const [request, taxes, methods, movements] = await Promise.all([
      firstValueFrom(this.apiInscriptionsService.getInscriptionData([id])),
      firstValueFrom(this.apiAccountingService.getAllTaxes()),
      firstValueFrom(this.apiPaymentService.getPaymentConfig()),
      firstValueFrom(this.apiAccountingService.getTransactionsByRequest(id)),
    ]);
    const inscriptionIds = request.inscriptions.map(({ id }) => id);
    const [stored, productId] = [request.purchase?.[0], request.productIds?.[0]];
    // Without a stored purchase neither product is fetched. `prices` and `offered` are then null
    // and `mayEdit` is false.
    const [newProduct, boughtFrom] = await Promise.all([
      stored && unlessMissing(this.apiStoreService.getProductOfInscription(inscriptionIds[0])),
      stored && productId ? unlessMissing(this.apiStoreService.getOneProduct(productId)) : undefined,
    ]);
    // A known product id ties the prices to the product that was bought. If that one cannot be
    // had, the current product does not step in, and `prices` becomes null.
    const product = productId ? boughtFrom : newProduct;
    const prices = stored && product ? generatePurchase(product, stored, { taxes, methods }, movements) : null;
    const total = sumOf(prices?.map((price) => price.total) ?? []);
    // One payment by DOM is enough, even if the others use different methods.
    const isDebited = prices?.some(({ breakdowns }) => breakdowns.some(({ paymentMethod }) => paymentMethod === 'DOM'));
    const payer = request.ownerId;
    // Mandates are requested just for a debited purchase with an owner. A debited one without an
    // owner gets the empty list and so counts as lacking a mandate.
    const mandates = isDebited && payer ? await firstValueFrom(this.apiUsersService.getAllSEPADocuments(payer)) : [];
    return {
      request,
      taxes,
      methods,
      lacksMandate: !!isDebited && !mandates.length,
      inscriptionIds,
      prices,
      total,
      newProduct,
      offered: newProduct && stored ? carriedOver(stored, product ?? newProduct, newProduct) : null,
      mayEdit:
        !!newProduct && request.status === RequestStatus.accepted && this.authService.hasSomeRole(requestDeskRoles),
    };
  }
}
