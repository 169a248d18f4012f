/*
 * Wraps the category pages in a bare router outlet and asks for the news layout on creation.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** The layout of all category pages. */
@Component({ selector: 'app-category-layout', imports: [RouterOutlet], template: '<router-outlet />' })
export class CategoryLayoutComponent {
  constructor() {
    usePage({ layout: 'news' });
  }
}
