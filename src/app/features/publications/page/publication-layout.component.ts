/*
 * Renders nothing but a router outlet for the child routes, and asks for the 'news' layout when
 * constructed.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** The layout of a publication's page. */
@Component({ selector: 'app-publication-layout', imports: [RouterOutlet], template: '<router-outlet />' })
export class PublicationLayoutComponent {
  constructor() {
    usePage({ layout: 'news' });
  }
}
