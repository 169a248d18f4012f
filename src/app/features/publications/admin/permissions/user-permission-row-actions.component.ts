/*
 * Offers a row's actions in a menu. Editing and removing are handed to the shared desk together
 * with the row, while the profile entry is a plain link built from the username. The component
 * keeps no state of its own.
 */
import { Component, inject, input } from '@angular/core';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { RowMenuButtonComponent } from '@shared/zaldek-table/row-menu-button.component';
import { UserPermissionDesk } from './user-permission-desk.service';
import type { UserPermissionRow } from './user-permission-row';

/** The menu of a person with settings of their own. */
@Component({
  selector: 'app-user-permission-row-actions',
  imports: [AppLinkDirective, MatMenu, MatMenuItem, RowMenuButtonComponent, TranslatePipe],
  template: `
    <app-row-menu-button [menu]="menu" />
    <mat-menu #menu>
      <button mat-menu-item type="button" (click)="desk.edit(rowData())">
        <i matMenuItemIcon class="fas fa-pen" aria-hidden="true"></i>
        {{ 'module.publications.edit_user_permission' | translate }}
      </button>
      <a mat-menu-item [appLink]="['/admin/users/edit', rowData().username]">
        <i matMenuItemIcon class="far fa-user" aria-hidden="true"></i>
        {{ 'module.publications.show_profile' | translate }}
      </a>
      <button mat-menu-item type="button" (click)="desk.remove(rowData())">
        <i matMenuItemIcon class="far fa-trash-can" aria-hidden="true"></i>
        {{ 'module.publications.remove_from_list' | translate }}
      </button>
    </mat-menu>
  `,
  styleUrl: '../../../../shared/zaldek-table/row-actions.scss',
})
export class UserPermissionRowActionsComponent {
  /**
   * The service is not provided in root, so this component must be rendered below one that
   * provides it, as UserPermissionsComponent does. Elsewhere the injection throws.
   */
  protected readonly desk = inject(UserPermissionDesk);

  /**
   * The handlers read the input at the moment of the click, so they act on the row shown then.
   * Reading it before it is bound throws, as it is required.
   */
  readonly rowData = input.required<UserPermissionRow>();
}
