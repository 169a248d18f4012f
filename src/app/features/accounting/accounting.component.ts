import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** Stands around every page of the accounting area. */
@Component({ selector: 'app-accounting', imports: [RouterOutlet], template: '<router-outlet />' })
export class AccountingComponent {
  constructor() {
    usePage({ layout: 'vertical' });
  }
}
