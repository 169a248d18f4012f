/*
 * Shows a table of permissions by role and saves all of its switches in one request. A loaded
 * record passes through role-grid twice: into a flat set of named switches, which the form works
 * with, and into rows whose cells each hold a signal. The table shows the rows, and the form reads
 * its current values back from those signals.
 */
import { Component, inject, Injector, signal } from '@angular/core';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { showSuccess } from '@shared/feedback/attempt';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { recordForm } from '@shared/forms/record-form';
import { PermissionToggleComponent } from './permission-toggle.component';
import { gridOf, permissionsOf, roleTitles, switchesOf } from './role-grid';
import type { RoleRow } from './role-grid';

/**
 * The role columns are built from roleTitles, so a role added there gets both its column and its
 * switches. Each column key equals the field of RoleRow that holds the cell.
 */
const tableSettings = (): TableConfigPrototype<RoleRow> => ({
  title: 'permissions',
  noDataMessage: 'no_permission_configured',
  showTotalResults: false,
  grid: true,
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
  columns: {
    code: {
      title: 'permissions',
      type: 'text-translate',
      translationModule: 'global.permissions',
      stickedFront: true,
    },
    ...Object.fromEntries(
      Object.entries(roleTitles).map(([role, title]) => [
        role,
        { title, type: 'custom', class: 'center', renderComponent: PermissionToggleComponent },
      ]),
    ),
  },
});

/** Shows what each role may do, and saves all changes at once. */
@Component({
  selector: 'app-publication-permissions-role',
  imports: [AlertsComponent, FormActionsComponent, LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (grid.isReady()) {
      <app-alerts mensaje="module.publications.give_permission" />
      <form (submit)="$event.preventDefault(); save()">
        <app-zaldek-table [settings]="settings" [source]="rows()" />
        <app-form-actions inView [submission]="grid.sending" />
      </form>
    } @else {
      <app-load-state [of]="grid" />
    }
  `,
  styleUrl: './permissions.scss',
})
export default class RolePermissionsComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);

  protected readonly settings = tableSettings();
  protected readonly rows = signal<RoleRow[]>([]);
  protected readonly grid = recordForm('person', {
    // A club that has never saved them has an empty record.
    load: () => this.apiUsersService.getRolePermissionsNew().pipe(map((permissions) => ({ permissions }))),
    form: {
      getRawValue: () => switchesOf(this.rows()),
      // The given switches are laid over the current ones, so { 'PUB EDI': true } alone leaves the
      // others as they are. A switch found in neither is off. The rows are built anew with new
      // signals, so cells taken from earlier rows no longer count.
      patchValue: (switches) =>
        this.rows.set(gridOf(permissionsOf({ ...switchesOf(this.rows()), ...(switches as Record<string, boolean>) }))),
    },
    // Going through the grid gives the same keys as getRawValue and settles gaps: a missing
    // permission becomes false, and so does NTF for FAN, whatever the record says.
    values: ({ permissions }) => switchesOf(gridOf(permissions)),
  });

  protected save(): Promise<void> {
    return this.grid.submit(
      (switches) => this.apiUsersService.editRolePermisions(permissionsOf(switches)),
      () => showSuccess(this.injector, 'module.publications.changes_saved'),
      'module.publications.changes_not_saved',
    );
  }
}
