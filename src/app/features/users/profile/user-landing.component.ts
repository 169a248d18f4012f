import { Component } from '@angular/core';
import { usePage } from '@layout/use-page';

/** The area's own address names nobody, so it only sets the layout. */
@Component({ selector: 'app-user', template: '' })
export default class UserLandingComponent {
  constructor() {
    usePage({ layout: 'teams' });
  }
}
