import { Component, computed, inject, signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openDialog } from '@shared/dialogs/open-dialog';
import { PermissionColumnsComponent } from './permission-columns.component';
import { PlacedPermissions } from './placed-permissions';
import type { PlacedPermission } from './placed-permissions';
import { UserChoiceComponent } from './user-choice.component';
import type { FoundUser } from './user-choice.component';
import { ownSettings } from './user-permission-row';
import type { UserPermissionRow } from './user-permission-row';

/** Gives people settings of their own: several people the same, or one person theirs anew. */
@Component({
  selector: 'app-publication-user-permissions-dialog',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    DialogFrameComponent,
    MatButton,
    PermissionColumnsComponent,
    TranslatePipe,
    UserChoiceComponent,
  ],
  template: `
    <app-dialog-frame [heading]="'module.publications.give_user_permissions' | translate" [locked]="isSaving()">
      @if (hasFailed()) {
        <app-alerts type="danger" mensaje="module.publications.error_saving_permissions" />
      }
      <app-permission-columns [permissions]="permissions" />
      @if (!user) {
        <app-user-choice [(chosen)]="chosen" />
      }
      <button matButton="filled" type="button" dialogActions [disabled]="isSaving() || !canSave()" (click)="save()">
        <app-busy-label busyText="global.button.saving" [busy]="isSaving()">
          {{ 'global.button.save_changes' | translate }}
        </app-busy-label>
      </button>
    </app-dialog-frame>
  `,
  styles: `
    app-alerts,
    app-permission-columns {
      margin-bottom: var(--space-4);
    }
  `,
})
export class UserPermissionsDialogComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly dialogRef = inject<MatDialogRef<unknown, { saved: true }>>(MatDialogRef);
  /** Whose settings are edited; none while people are still to be chosen. */
  protected readonly user = inject<UserPermissionRow | null>(MAT_DIALOG_DATA);

  private readonly stored = this.user ? ownSettings(this.user) : [];
  protected readonly permissions = new PlacedPermissions(this.stored);
  protected readonly chosen = signal<readonly FoundUser[]>([]);

  protected readonly isSaving = signal(false);
  protected readonly hasFailed = signal(false);
  protected readonly canSave = computed(() => {
    const { allowed, blocked } = this.permissions;
    return !!this.user || (this.chosen().length > 0 && allowed().length + blocked().length > 0);
  });

  /** Answers whether something was saved. */
  static async open(injector: Injector, user: UserPermissionRow | null = null): Promise<boolean> {
    const dialog = openDialog<UserPermissionRow | null, { saved: true }>(
      injector,
      UserPermissionsDialogComponent,
      user,
      'modal-lg',
    );
    return !!(await firstValueFrom(dialog.afterClosed()));
  }

  protected async save(): Promise<void> {
    this.isSaving.set(true);
    this.hasFailed.set(false);
    try {
      if (this.user) await this.removeFrom(this.user.id);
      await this.write(this.permissions.allowed());
      await this.write(this.permissions.blocked());
      this.dialogRef.close({ saved: true });
    } catch {
      this.hasFailed.set(true);
    }
    this.isSaving.set(false);
  }

  /** What has been taken out of both columns is up to the person's roles again. */
  private async removeFrom(user: Id): Promise<void> {
    for (const { code } of this.stored) {
      if (!this.permissions.has(code)) await firstValueFrom(this.apiUsersService.deleteUserPermisions(user, code));
    }
  }

  /** One permission after the other, for all people at once. A failure does not keep the others of the column back. */
  private async write(column: readonly PlacedPermission[]): Promise<void> {
    const users = (this.user ? [this.user] : this.chosen()).map(({ id }) => id);
    let isSaved = true;
    for (const { code, allow } of column) {
      const answers = await Promise.allSettled(
        users.map((userId) => firstValueFrom(this.apiUsersService.editUserPermisions({ userId, allow }, code))),
      );
      isSaved &&= answers.every(({ status }) => status === 'fulfilled');
    }
    if (!isSaved) throw new Error('Not all permissions were saved');
  }
}
