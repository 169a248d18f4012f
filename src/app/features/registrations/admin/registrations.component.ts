import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** The shell of the registrations area. It has no tab bar: the side menu leads to its three screens. */
@Component({ selector: 'app-registrations', imports: [RouterOutlet], template: '<router-outlet />' })
export class RegistrationsComponent {
  constructor() {
    usePage({ layout: 'vertical', title: 'global.title.inscriptions', image: 'club', backLink: true });
  }
}
