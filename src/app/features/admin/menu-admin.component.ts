import { Component } from '@angular/core';
import { NavigationComponent } from '@layout/navigation/navigation.component';
import { usePage } from '@layout/use-page';

/** The administration menu as a page of its own, for phones. */
@Component({
  selector: 'app-menu-admin',
  imports: [NavigationComponent],
  template: '<fuse-navigation layout="vertical" />',
  styles: ':host { --menu-line: 1px; }',
})
export class MenuAdminComponent {
  constructor() {
    usePage({ title: 'global.roles.ADM', bottomItem: 'more' });
  }
}
