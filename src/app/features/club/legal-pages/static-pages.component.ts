/*
 * Sets the layout and image that the legal pages share, and renders the chosen one in its outlet.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

@Component({ selector: 'app-static-pages', imports: [RouterOutlet], template: '<router-outlet />' })
export class StaticPagesComponent {
  constructor() {
    usePage({ layout: 'full-width', image: 'club' });
  }
}
