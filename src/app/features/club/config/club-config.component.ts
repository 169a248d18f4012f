/*
 * Gives the configuration pages the vertical layout when it is created and leaves the content to
 * the child routes.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** The shell of the configuration pages. */
@Component({ selector: 'app-club-config', imports: [RouterOutlet], template: '<router-outlet />' })
export class ClubConfigComponent {
  constructor() {
    usePage({ layout: 'vertical' });
  }
}
