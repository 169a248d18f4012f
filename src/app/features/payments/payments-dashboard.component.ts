import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { PageTitle } from '@layout/page-title.service';
import { LabelPipe } from '@shared/text/label.pipe';
import { PaymentsDashboardLicensesComponent } from './licenses.component';

/** Only the licences come from the platform. The other blocks hold sample values, so their buttons are disabled. */
@Component({
  selector: 'app-payments-dashboard',
  imports: [LabelPipe, MatButton, PaymentsDashboardLicensesComponent, TranslatePipe],
  templateUrl: './payments-dashboard.component.html',
  styleUrl: './payments-dashboard.component.scss',
})
export class PaymentsDashboardComponent {
  constructor() {
    inject(PageTitle).addPart(() => 'global.title.payments');
  }
}
