import { Component, inject, Injector, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatOption, MatSelect } from '@angular/material/select';
import { ApiAccountingService } from '@communications/api-accounting.service';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt } from '@shared/feedback/attempt';
import { FormFields } from '@shared/forms/form-fields';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { SecretDigitsPipe } from '@shared/text/secret-digits.pipe';
import { BankFormComponent } from './bank-form.component';
import { CardFormComponent } from './card-form.component';
import { Payer } from './payer.service';
import type { PriceOptionChoice } from './payment-choices';

/** The method of one payment, with the payer's data for that method or the form that asks for them. */
@Component({
  selector: 'app-payment-method',
  imports: [
    AlertsComponent,
    BankFormComponent,
    CardFormComponent,
    ContactTextComponent,
    FormFields,
    LabelPipe,
    MatButton,
    MatOption,
    MatSelect,
    SecretDigitsPipe,
  ],
  templateUrl: './payment-method.component.html',
  styles: `
    :host {
      --mat-button-outlined-container-height: 44px;
      --mat-button-text-container-height: 44px;

      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
      padding-top: var(--space-2);
    }

    .line {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2) var(--space-4);
    }

    .note {
      color: var(--ink-soft);
    }
  `,
})
export class PaymentMethodComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly injector = inject(Injector);
  protected readonly payer = inject(Payer);
  protected readonly clubMail = inject(ClubsService).getClubData()?.contact?.email ?? '';
  protected readonly isVisitor = !inject(AuthService).isLoggedIn();

  readonly payment = input.required<PriceOptionChoice>();
  /** The club's account, if it has a mandate to download. */
  readonly mandateOf = input<Id | null>(null);

  protected async downloadSEPA(saving: Id): Promise<void> {
    await attempt(this.injector, this.apiAccountingService.getSEPADocument(saving), 'global.state.load_failed');
  }
}
