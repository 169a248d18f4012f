/*
 * Gives the pages of team administration their common title and image and renders the active child
 * route.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

@Component({ selector: 'app-team-admin', imports: [RouterOutlet], template: '<router-outlet />' })
export class TeamAdminComponent {
  constructor() {
    usePage({ title: 'global.title.teams', image: 'club' });
  }
}
