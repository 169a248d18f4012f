/*
 * Sets the layout for the teams pages once, at construction, and leaves their content to the child
 * routes.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

@Component({ selector: 'app-team', imports: [RouterOutlet], template: '<router-outlet />' })
export class TeamComponent {
  constructor() {
    usePage({ layout: 'teams', backLink: false, bottomItem: 'teams' });
  }
}
