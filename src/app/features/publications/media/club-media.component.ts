import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** The layout of the club's photo and video pages. */
@Component({ selector: 'app-club-media', imports: [RouterOutlet], template: '<router-outlet />' })
export class ClubMediaComponent {
  constructor() {
    usePage({ layout: 'news', bottomItem: 'media' });
  }
}
