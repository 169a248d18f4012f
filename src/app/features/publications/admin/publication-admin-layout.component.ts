/*
 * Gives the pages below it a common layout, title and back link, and shows the active one in its
 * outlet.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** The shell of the news desk's pages. */
@Component({ selector: 'app-publication-admin-layout', imports: [RouterOutlet], template: '<router-outlet />' })
export class PublicationAdminLayoutComponent {
  constructor() {
    usePage({ layout: 'vertical', title: 'global.title.publications', backLink: true, customLink: null });
  }
}
