/*
 * Sets up the vertical page layout with a back link and leaves the content to its child routes.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

@Component({ selector: 'app-wordpress', imports: [RouterOutlet], template: '<router-outlet />' })
export class WordpressComponent {
  constructor() {
    usePage({ layout: 'vertical', backLink: true });
  }
}
