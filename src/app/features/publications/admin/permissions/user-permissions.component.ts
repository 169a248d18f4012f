/*
 * Shows the users with permissions of their own in a table and opens the dialog that gives
 * permissions to more of them. The list and the row actions come from a desk that this page
 * provides, so its cells can inject the same instance. The page itself only remembers whether to
 * show the success message.
 */
import { Component, inject, Injector, signal } from '@angular/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { permissionCodes } from './permission-cell';
import { PermissionToggleComponent } from './permission-toggle.component';
import { UserPermissionDesk } from './user-permission-desk.service';
import type { UserPermissionRow } from './user-permission-row';
import { openUserPermissionsDialog } from './open-dialogs';

/**
 * The desk is a parameter because the row menu calls it. The permission columns follow
 * permissionCodes, and each code is also the name of the row's field with that cell.
 */
const tableSettings = (desk: UserPermissionDesk): TableConfigPrototype<UserPermissionRow> => ({
  title: 'users',
  noDataMessage: 'no_user_found',
  showTotalResults: false,
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
  buttonsDesktop: [
    { type: 'filter' },
    { type: 'primary', icon: 'fa fa-plus', text: 'module.publications.assign_permissions', broadcastKey: 'add_user' },
  ],
  columns: {
    actions: menuColumn((row) => [
      { text: 'module.publications.edit_user_permission', icon: 'fas fa-pen', run: () => desk.edit(row) },
      { text: 'module.publications.show_profile', icon: 'far fa-user', link: ['/admin/users/edit', row.username] },
      {
        text: 'module.publications.remove_from_list',
        icon: 'far fa-trash-can',
        danger: true,
        // The desk asks for confirmation itself, so the menu can call it directly.
        run: () => desk.remove(row),
      },
    ]),
    image: { type: 'custom', renderComponent: CustomRenderImageItemComponent },
    name: { title: 'name_and_surnames', sort: true, filter: true },
    birthdate: dateColumn('birthdate'),
    ...Object.fromEntries(
      permissionCodes.map((code) => [
        code,
        { title: code, type: 'custom', class: 'center', renderComponent: PermissionToggleComponent },
      ]),
    ),
  },
});

/** Lists the users whose permissions differ from those of their roles. */
@Component({
  selector: 'app-publication-permissions-user',
  imports: [AlertsComponent, LoadStateComponent, ZaldekTableComponent],
  template: `
    <app-alerts mensaje="module.publications.give_user_permission_message" />
    @if (isAssigned()) {
      <app-alerts
        type="success"
        mensaje="module.publications.changes_saved"
        dismissable
        (closed)="isAssigned.set(false)"
      />
    }
    @if (desk.users.hasValue()) {
      <app-zaldek-table [settings]="settings" [source]="desk.rows" (onButtonClicked)="assign()" />
    } @else {
      <app-load-state [of]="desk.users" />
    }
  `,
  styleUrl: './permissions.scss',
  providers: [UserPermissionDesk],
})
export default class UserPermissionsComponent {
  private readonly injector = inject(Injector);
  /**
   * Comes from this component's own providers, so each time the page is created it gets a new desk
   * with its own list.
   */
  protected readonly desk = inject(UserPermissionDesk);
  /**
   * The desk must be injected first, because the field initialisers run from top to bottom.
   */
  protected readonly settings = tableSettings(this.desk);
  /**
   * Stays true until the message is closed, so it also remains visible while the dialog is opened
   * again.
   */
  protected readonly isAssigned = signal(false);

  protected async assign(): Promise<void> {
    // No user is passed, so the dialog lets the user choose people. It closes with { saved: true }
    // after a save; with no result, the message stays as it was.
    if (await openUserPermissionsDialog(this.injector)) this.isAssigned.set(true);
  }
}
