/*
 * Renders the menu of a member's row, with links to the profile and to its edit page, both built
 * from the username, and a button for removal. The button deletes nothing itself: it broadcasts
 * `delete` through `UserService`, and whoever handles that event does the work.
 */
import { Component, inject, input } from '@angular/core';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { UserService } from '@core/services/user.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { RowMenuButtonComponent } from '@shared/zaldek-table/row-menu-button.component';
import type { MemberRow } from './user-category-row';

@Component({
  selector: 'app-user-category-member-actions-cell',
  imports: [AppLinkDirective, MatMenu, MatMenuItem, RowMenuButtonComponent, TranslatePipe],
  template: `
    @let row = rowData();
    <app-row-menu-button [menu]="menu" />
    <mat-menu #menu xPosition="before">
      <a mat-menu-item [appLink]="['/user', row.username]">
        <i matMenuItemIcon class="fas fa-user" aria-hidden="true"></i>
        {{ 'module.user.show_profile' | translate }}
      </a>
      <a mat-menu-item [appLink]="['/admin/users/edit', row.username]">
        <i matMenuItemIcon class="fas fa-pen" aria-hidden="true"></i>
        {{ 'module.user.edit_profile' | translate }}
      </a>
      <button mat-menu-item type="button" (click)="userService.broadcast('delete', { value: row, rowData: row })">
        <i matMenuItemIcon class="fas fa-user-minus" aria-hidden="true"></i>
        {{ 'module.user.remove_user' | translate }}
      </button>
    </mat-menu>
  `,
  styleUrl: '../../../shared/zaldek-table/row-actions.scss',
})
export class UserCategoryMemberActionsCellComponent {
  protected readonly userService = inject(UserService);

  /**
   * Required, since both links and the event are built from it. The event carries the same row
   * twice, as `value` and as `rowData`.
   */
  readonly rowData = input.required<MemberRow>();
}
