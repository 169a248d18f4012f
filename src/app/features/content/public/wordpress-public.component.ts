/*
 * Holds the outlet for its child routes and sets the `page` layout around them.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

@Component({ selector: 'app-wordpress-public', imports: [RouterOutlet], template: '<router-outlet />' })
export class WordpressPublicComponent {
  constructor() {
    usePage({ layout: 'page' });
  }
}
