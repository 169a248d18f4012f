/*
 * Sets the page layout shared by the banner screens and renders the matched child route inside.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

@Component({ selector: 'app-banners', imports: [RouterOutlet], template: '<router-outlet />' })
export class BannersComponent {
  constructor() {
    usePage({ layout: 'vertical', image: 'club', backLink: true });
  }
}
