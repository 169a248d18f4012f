/*
 * Frames the sponsor pages with a vertical layout and a back link around the active child route.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

@Component({ selector: 'app-sponsor', imports: [RouterOutlet], template: '<router-outlet />' })
export class SponsorComponent {
  constructor() {
    usePage({ layout: 'vertical', backLink: true, customLink: null });
  }
}
