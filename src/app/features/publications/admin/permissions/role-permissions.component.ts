import { Component, inject, Injector, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { showSuccess } from '@shared/feedback/attempt';
import { editedRecord } from '@shared/forms/edited-record';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { PermissionToggleComponent } from './permission-toggle.component';
import { gridOf, permissionsOf, roleTitles, switchesOf } from './role-grid';
import type { RoleRow } from './role-grid';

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
        <app-form-actions
          inView
          verb="global.button.save_changes"
          busyText="global.button.saving"
          [submission]="sending"
        />
      </form>
    } @else {
      <app-load-state [of]="grid" />
    }
  `,
  styleUrl: './permissions.scss',
})
export class RolePermissionsComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);

  protected readonly settings = tableSettings();
  protected readonly rows = signal<RoleRow[]>([]);
  protected readonly grid = editedRecord('person', {
    load: () => this.apiUsersService.getRolePermissionsNew(),
    fill: (permissions) => this.rows.set(gridOf(permissions)),
    body: () => switchesOf(this.rows()),
  });
  protected readonly sending = submission();

  /** The platform replaces the whole grid. */
  protected async save(): Promise<void> {
    const save = async () => {
      const present = switchesOf(gridOf(await this.grid.present()));
      await firstValueFrom(this.apiUsersService.editRolePermisions(permissionsOf(this.grid.onTopOf(present))));
    };
    if (!(await this.sending.run(save, 'module.publications.changes_not_saved'))) return;
    showSuccess(this.injector, 'module.publications.changes_saved');
    this.grid.reopen();
  }
}
