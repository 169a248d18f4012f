import { Component, inject, input } from '@angular/core';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { RowMenuButtonComponent } from '@shared/zaldek-table/row-menu-button.component';
import { UserCategoryDesk } from './user-category-desk.service';
import type { UserCategoryRow } from './user-category-row';

/** The menu of a listed category. One with sub-categories can be neither hidden nor removed here. */
@Component({
  selector: 'app-user-category-actions-cell',
  imports: [AppLinkDirective, MatMenu, MatMenuItem, RowMenuButtonComponent, TranslatePipe],
  template: `
    @let row = rowData();
    @if (!row.show) {
      <i class="mark fas fa-eye-slash" aria-hidden="true"></i>
    }
    <app-row-menu-button [menu]="menu" />
    <mat-menu #menu>
      <button mat-menu-item type="button" [disabled]="row.children.length" (click)="desk.setVisible(row.id, !row.show)">
        <i matMenuItemIcon [class]="row.show ? 'fas fa-eye-slash' : 'fas fa-eye'" aria-hidden="true"></i>
        {{ (row.show ? 'global.common.hide' : 'global.common.show') | translate }}
      </button>
      <a mat-menu-item [appLink]="['/admin/users/category', row.id]">
        <i matMenuItemIcon class="fas fa-users" aria-hidden="true"></i>
        {{ 'module.publications.show_category' | translate }}
      </a>
      <button mat-menu-item type="button" (click)="desk.edit(row.id)">
        <i matMenuItemIcon class="fas fa-pen" aria-hidden="true"></i>
        {{ 'global.common.edit' | translate }}
      </button>
      <button mat-menu-item type="button" [disabled]="row.children.length" (click)="desk.remove(row.id)">
        <i matMenuItemIcon class="far fa-trash-can" aria-hidden="true"></i>
        {{ 'global.common.remove' | translate }}
      </button>
    </mat-menu>
  `,
  styleUrl: '../../../shared/zaldek-table/row-actions.scss',
  host: { '(click)': '$event.stopPropagation()' },
})
export class UserCategoryActionsCellComponent {
  protected readonly desk = inject(UserCategoryDesk);

  readonly rowData = input.required<UserCategoryRow>();
}
