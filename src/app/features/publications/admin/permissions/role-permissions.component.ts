import { Component, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { PermissionToggleComponent } from './permission-toggle.component';
import { gridOf, permissionsOf, roleTitles } from './role-grid';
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

/** What each role may do, saved all at once. */
@Component({
  selector: 'app-publication-permissions-role',
  imports: [AlertsComponent, BusyLabelComponent, LoadStateComponent, MatButton, TranslatePipe, ZaldekTableComponent],
  template: `
    @if (grid.hasValue() && grid.value(); as rows) {
      @if (outcome(); as outcome) {
        <app-alerts dismissable [type]="outcome.type" [mensaje]="outcome.text" (closed)="this.outcome.set(null)" />
      }
      <app-alerts mensaje="module.publications.give_permission" />
      <app-zaldek-table [settings]="settings" [source]="rows" />
      <button matButton="filled" type="button" [disabled]="isSaving()" (click)="save(rows)">
        <app-busy-label busyText="global.button.saving" [busy]="isSaving()">
          {{ 'global.button.save_changes' | translate }}
        </app-busy-label>
      </button>
    } @else {
      <app-load-state [of]="grid" />
    }
  `,
  styleUrl: './permissions.scss',
})
export class RolePermissionsComponent {
  private readonly apiUsersService = inject(ApiUsersService);

  protected readonly settings = tableSettings();
  protected readonly grid = rxResource({
    stream: () => this.apiUsersService.getRolePermissionsNew().pipe(map(gridOf)),
  });
  protected readonly isSaving = signal(false);
  protected readonly outcome = signal<{ type: 'success' | 'danger'; text: string } | null>(null);

  protected save(rows: readonly RoleRow[]): void {
    this.outcome.set(null);
    this.isSaving.set(true);
    const end = (type: 'success' | 'danger', text: string) => {
      this.isSaving.set(false);
      this.outcome.set({ type, text });
    };
    this.apiUsersService.editRolePermisions(permissionsOf(rows)).subscribe({
      next: () => end('success', 'module.publications.changes_saved'),
      error: () => end('danger', 'module.publications.changes_not_saved'),
    });
  }
}
