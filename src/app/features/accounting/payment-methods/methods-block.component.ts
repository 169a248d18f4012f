/*
 * Lists the club's payment methods as buttons and warns when none of them is active. The
 * configuration is turned into rows by `methodRows`, and a click hands the chosen row to the
 * settings dialog, which loads and saves on its own. Until there is a value, the load state stands
 * in place of the list.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiPaymentService } from '@communications/api-payment.service';
import { followingResource } from '@core/requests/following-resource';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SettingsBlockComponent } from '../settings/settings-block.component';
import { methodRows } from './method-list';
import type { PaymentMethodRow } from './method-list';

/**
 * The dialog is imported dynamically, so its code is fetched when it is first needed and not with
 * this block. A static import of the component would undo that.
 */
const openMethodDialog = dialogOpener<PaymentMethodRow, void>(
  async () => (await import('./method-dialog.component')).AccountingPaymentMethodDialogComponent,
  { size: 'modal-md', fillsPhone: true },
);

/** The club's payment methods. Each opens its settings. */
@Component({
  selector: 'app-payment-methods',
  imports: [AlertsComponent, LoadStateComponent, SettingsBlockComponent, TranslatePipe],
  template: `
    <app-settings-block heading="module.accounting.paymentMethods">
      @if (methods.hasValue()) {
        @if (!hasActive()) {
          <app-alerts type="warning" mensaje="module.accounting.noPaymentMethodActive" />
        }
        <ul class="plain choices card">
          @for (method of methods.value(); track method.type) {
            <li>
              <button type="button" [class.disabled]="!method.active" (click)="editPaymentMethod(method)">
                <span>{{ method.name }}</span>
                @if (!method.active) {
                  <small>{{ 'global.common.disabled' | translate }}</small>
                }
                <i class="fas fa-gear" aria-hidden="true"></i>
              </button>
            </li>
          }
        </ul>
      } @else {
        <app-load-state size="small" [of]="methods" />
      }
    </app-settings-block>
  `,
  styleUrl: './choices.scss',
})
export class PaymentMethodsBlockComponent {
  private readonly apiPaymentService = inject(ApiPaymentService);
  private readonly injector = inject(Injector);

  /**
   * Even an empty configuration gives four rows, all inactive, because `methodRows` starts from
   * the basic methods.
   */
  protected readonly methods = followingResource(['accounting'], {
    stream: () => this.apiPaymentService.getPaymentConfig().pipe(map(methodRows)),
  });
  /**
   * Undefined while there is no value. The template asks for it only inside `hasValue`, so the
   * warning does not appear during loading.
   */
  protected readonly hasActive = computed(() => this.methods.value()?.some(({ active }) => active));

  /**
   * The result is dropped on purpose: the dialog returns no data for this block to apply.
   */
  protected editPaymentMethod(method: PaymentMethodRow): void {
    void openMethodDialog(this.injector, method);
  }
}
