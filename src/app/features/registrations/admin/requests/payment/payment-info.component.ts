/*
 * Shows the payment that a request has chosen and switches to an editor for it. The data comes
 * from `RequestPayment`, read for the request held in the current slot. A counter of saves drives
 * the resource: when the editor ends with a saved choice, the counter rises and the payment is
 * read anew.
 */
import { Component, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { Money, PaymentMethodCode } from '@core/records';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { GlobalVars } from '@globals/globals.variable';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { PurchaseEditorComponent } from './purchase-editor.component';
import { RequestPayment } from './request-payment.service';

/**
 * Partial on purpose: a method without an entry yields undefined, so a new code does not have to
 * be listed here to compile.
 */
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
    PurchaseEditorComponent,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './payment-info.component.html',
  styleUrl: '../../../requests/request-page.scss',
})
export default class RegistrationRequestIdPaymentInfoComponent {
  private readonly globalVars = inject(GlobalVars);
  private readonly requestPayment = inject(RequestPayment);
  /**
   * Taken once, when the component is created. It is a plain value and not a signal, so a later
   * change of the slot is not followed.
   */
  protected readonly held = inject(RegistrationsRequestsService).getData(injectSlot()());
  protected readonly saves = signal(0);

  protected readonly methodIcons = methodIcons;
  protected readonly editing = signal(false);
  protected readonly payment = resource({
    params: this.saves,
    loader: () => this.requestPayment.read(this.held?.id ?? ''),
  });

  /**
   * The editor closes in both cases. A saved choice also moves `saves`, say from 0 to 1, which
   * reloads `payment`; a cancelled one keeps what was loaded.
   */
  protected end(isSaved: boolean): void {
    this.editing.set(false);
    if (isSaved) this.saves.update((count) => count + 1);
  }

  protected money(amount: Money): string {
    return this.globalVars.getFormattedStringMoney(amount);
  }
}
