/*
 * Draws a row's menu, whose two items pass the row to the request desk to be opened or rejected.
 * The host stops clicks from bubbling, so that pressing the menu button does not also count as a
 * click on the row, which would open the request.
 */
import { Component, inject, input } from '@angular/core';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { RowMenuButtonComponent } from '@shared/zaldek-table/row-menu-button.component';
import type { RoleRequestRow } from '../shared/role-request-row';
import { RequestDesk } from './request-desk.service';

@Component({
  selector: 'app-user-request-actions-cell',
  imports: [MatMenu, MatMenuItem, RowMenuButtonComponent, TranslatePipe],
  template: `
    <app-row-menu-button [menu]="menu" />
    <mat-menu #menu>
      <button mat-menu-item type="button" (click)="desk.open(rowData())">
        <i matMenuItemIcon class="fas fa-user-check" aria-hidden="true"></i>
        {{ 'module.club.manage_request' | translate }}
      </button>
      <button mat-menu-item type="button" (click)="desk.reject(rowData())">
        <i matMenuItemIcon class="fas fa-ban" aria-hidden="true"></i>
        {{ 'module.club.deny_request' | translate }}
      </button>
    </mat-menu>
  `,
  styleUrl: '../../../shared/zaldek-table/row-actions.scss',
  host: { '(click)': '$event.stopPropagation()' },
})
export class UserRequestActionsCellComponent {
  /**
   * The desk is not provided in root, so this cell works only below an injector that provides it.
   */
  protected readonly desk = inject(RequestDesk);

  readonly rowData = input.required<RoleRequestRow>();
}
