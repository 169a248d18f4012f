import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** Stands around the pages of the direct-debit remittances. */
@Component({ selector: 'app-accounting-sepa', imports: [RouterOutlet], template: '<router-outlet />' })
export class AccountingSepaComponent {
  constructor() {
    usePage({ title: 'module.accounting.sepa-title' });
  }
}
