/*
 * Shows a coming-soon notice and chooses the page frame by the area in the URL.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { usePage } from '@layout/use-page';
import { ComingSoonComponent } from '@shared/feedback/coming-soon.component';

/** Stands in for an area that this build does not have. */
@Component({
  selector: 'app-placeholder',
  imports: [ComingSoonComponent],
  template: '<app-coming-soon />',
})
export class PlaceholderComponent {
  constructor() {
    // '/42/admin/users' splits into '', '42', 'admin' and 'users', so index 2 is 'admin'. A
    // shorter URL gives undefined.
    const area = inject(Router).url.split(/[/?#]/)[2];
    if (area === 'admin') usePage({ title: 'global.navigation.administration' });
    else usePage({ layout: 'page', image: 'club', bottomItem: area });
  }
}
