import { Component, DestroyRef, inject, Injector, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiStoreService } from '@communications/api-store.service';
import { ApiUsersService } from '@communications/api-users.service';
import { sumOf } from '@core/money';
import type { Applicant, Money, PaymentMethodCode, Purchase } from '@core/records';
import { requestDeskRoles } from '@core/rights';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { GlobalVars } from '@globals/globals.variable';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { beforeSave } from '@core/requests/before-save';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import type {
  HostedInscription,
  PaymentChoice,
  PaymentInfo,
  PaymentStepHost,
} from '../../../payment/payment-step-host';
import { RegistrationPaymentDataComponent } from '../../../payment/registration-payment-data.component';
import { RequestStatus } from '../../../requests/request-status';
import { unlessMissing } from '../../../unless-missing';
import { carriedOver, generatePurchase, withOthersChoices } from './purchase-view';

const methodIcons: Partial<Record<PaymentMethodCode, string>> = {
  CAS: 'fas fa-coins',
  TRA: 'fas fa-right-left',
  DOM: 'fas fa-money-check-dollar',
  STR: 'fas fa-credit-card',
  RDS: 'fas fa-credit-card',
  GBT: 'fas fa-right-left',
};

/** What a request has chosen to pay. For an accepted one, the office can choose anew. */
@Component({
  selector: 'app-registration-request-id-payment-info',
  imports: [
    AlertsComponent,
    LoadStateComponent,
    MatButton,
    MatTooltip,
    RegistrationPaymentDataComponent,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './payment-info.component.html',
  styleUrl: '../../../requests/request-page.scss',
})
export class RegistrationRequestIdPaymentInfoComponent implements PaymentStepHost {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly held = inject(RegistrationsRequestsService).getData(injectSlot()());
  protected readonly saves = signal(0);

  protected readonly methodIcons = methodIcons;
  protected readonly editing = signal(false);
  protected readonly payment = resource({ params: this.saves, loader: () => this.load() });

  /** The purchases with which the payment step has opened, and those that it shows. */
  private readonly choice: Record<'opened' | 'shown', readonly Purchase[]> = { opened: [], shown: [] };
  private isSaving = false;

  constructor() {
    const isChanged = ({ opened, shown } = this.choice) => JSON.stringify(shown) !== JSON.stringify(opened);
    askBeforeLosing(() => this.editing() && !this.isSaving && isChanged());
    this.appService.subscribe('cancelPurchaseEdition', () => this.editing.set(false));
  }

  protected edit(): void {
    this.choice.opened = [];
    this.editing.set(true);
  }

  keepChoice({ purchases }: PaymentChoice): void {
    this.choice.shown = purchases;
    if (!this.choice.opened.length) this.choice.opened = purchases;
  }

  getCurrentInscriptions(): HostedInscription[] {
    if (!this.payment.hasValue()) return [];
    const { inscriptions, purchase } = this.payment.value().request;
    return inscriptions.map((entry, position) => ({ ...entry, purchaseId: purchase?.[position]?.id }));
  }

  getCurrentUser(): Applicant {
    return { userData: this.payment.value()?.request.userData };
  }

  async submitPaymentData(purchases: Purchase[], paymentInfo?: PaymentInfo): Promise<void> {
    // Without `paymentInfo` the step has found no product, and its empty purchases would erase the stored one.
    if (!paymentInfo) {
      this.editing.set(false);
      return showFailure(this.injector, 'module.registrations.prices_gone');
    }
    this.isSaving = true;
    const isSaved = await attempt(this.injector, this.save(purchases));
    this.isSaving = false;
    if (!isSaved) {
      // After a change of tab, the event would reach the payment step of somebody else.
      if (!this.destroyRef.destroyed) this.appService.broadcast('resetPaymentdata', null);
      return;
    }
    this.editing.set(false);
    this.saves.update((count) => count + 1);
    showSuccess(this.injector);
  }

  /** The platform replaces the purchase whole. */
  private async save([after, ...others]: Purchase[]): Promise<void> {
    const opened = this.payment.value()?.offered;
    const { request, newProduct, offered: present } = await beforeSave(this.load());
    const before = this.choice.opened[0];
    const isKnown = newProduct && opened && present && before;
    const first = isKnown ? withOthersChoices(newProduct, { opened, present }, { before, after }) : after;
    const purchaseId = this.held?.purchaseId ?? request.purchase[0]?.id ?? '';
    await firstValueFrom(this.apiInscriptionsService.editPurchase(purchaseId, [first, ...others]));
  }

  protected money(amount: Money): string {
    return this.globalVars.getFormattedStringMoney(amount);
  }

  private async load() {
    const [request, taxes, methods] = await Promise.all([
      firstValueFrom(this.apiInscriptionsService.getInscriptionData([this.held?.id ?? ''])),
      firstValueFrom(this.apiAccountingService.getAllTaxes()),
      firstValueFrom(this.apiPaymentService.getPaymentConfig()),
    ]);
    const inscriptionIds = request.inscriptions.map(({ id }) => id);
    const [stored, productId] = [request.purchase?.[0], request.productIds?.[0]];
    const [newProduct, boughtFrom] = await Promise.all([
      stored && unlessMissing(this.apiStoreService.getProductOfInscription(inscriptionIds[0])),
      stored && productId ? unlessMissing(this.apiStoreService.getOneProduct(productId)) : undefined,
    ]);
    const product = productId ? boughtFrom : newProduct;
    const prices = stored && product ? generatePurchase(product, stored, { taxes, methods }) : null;
    const total = sumOf(prices?.map((price) => price.total) ?? []);
    const isDebited = prices?.some(({ breakdowns }) => breakdowns.some(({ paymentMethod }) => paymentMethod === 'DOM'));
    const payer = request.ownerId;
    const mandates = isDebited && payer ? await firstValueFrom(this.apiUsersService.getAllSEPADocuments(payer)) : [];
    return {
      request,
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
