import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { usePage } from '@layout/use-page';

/** The shell of the user tables, the categories and the role requests. */
@Component({ selector: 'app-user-database', imports: [RouterOutlet], template: '<router-outlet />' })
export class UserDatabaseComponent {
  constructor() {
    usePage({ title: 'global.navigation.data_base' });
  }
}
