import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** The shell of the club's profile, its theme and its notifications. */
@Component({ selector: 'app-club-edit', imports: [RouterOutlet], template: '<router-outlet />' })
export class ClubEditComponent {
  constructor() {
    usePage({ layout: 'vertical', title: 'global.title.general_info', image: 'club', backLink: true });
  }
}
