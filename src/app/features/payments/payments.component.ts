/*
 * Sets the layout around the payments pages and leaves their content to the child route in its
 * outlet.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** Stands around the payments dashboard. */
@Component({ selector: 'app-payments', imports: [RouterOutlet], template: '<router-outlet />' })
export class PaymentsComponent {
  constructor() {
    usePage({ layout: 'vertical', image: 'club', bgClass: 'bg-dark', backLink: true });
  }
}
