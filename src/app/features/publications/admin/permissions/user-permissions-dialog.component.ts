import { Component, computed, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { submission } from '@shared/forms/submission';
import { PermissionColumnsComponent } from './permission-columns.component';
import { PlacedPermissions } from './placed-permissions';
import type { PlacedPermission } from './placed-permissions';
import { UserChoiceComponent } from './user-choice.component';
import type { FoundUser } from './user-choice.component';
import { ownSettings } from './user-permission-row';
import type { UserPermissionRow } from './user-permission-row';

/** Sets the same permissions for several users, or edits those of one user. */
@Component({
  selector: 'app-publication-user-permissions-dialog',
  imports: [DialogFrameComponent, PermissionColumnsComponent, TranslatePipe, UserChoiceComponent],
  template: `
    <app-dialog-frame
      [heading]="'module.publications.give_user_permissions' | translate"
      verb="global.button.save_changes"
      [submission]="sending"
      [disabled]="!canSave()"
      (accepted)="save()"
    >
      <app-permission-columns [permissions]="permissions" />
      @if (!user) {
        <app-user-choice [(chosen)]="chosen" />
      }
    </app-dialog-frame>
  `,
  styles: `
    app-permission-columns {
      margin-bottom: var(--space-4);
    }
  `,
})
export class UserPermissionsDialogComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly dialogRef = inject<MatDialogRef<unknown, { saved: true }>>(MatDialogRef);
  /** The user whose settings are edited. It is unset while users are still being selected. */
  protected readonly user = inject<UserPermissionRow | null>(MAT_DIALOG_DATA);

  private readonly stored = this.user ? ownSettings(this.user) : [];
  protected readonly permissions = new PlacedPermissions(this.stored);
  protected readonly chosen = signal<readonly FoundUser[]>([]);

  protected readonly sending = submission();
  /** What a retry after a failure need not remove again. */
  private readonly removed = new Set<string>();
  protected readonly canSave = computed(() => {
    const { allowed, blocked } = this.permissions;
    return !!this.user || (this.chosen().length > 0 && allowed().length + blocked().length > 0);
  });

  protected async save(): Promise<void> {
    await this.sending.run(async () => {
      if (this.user) await this.removeFrom(this.user.id);
      await this.write(this.permissions.allowed());
      await this.write(this.permissions.blocked());
      this.dialogRef.close({ saved: true });
    }, 'module.publications.error_saving_permissions');
  }

  /** A permission that is in neither column follows the user's roles again. */
  private async removeFrom(user: Id): Promise<void> {
    for (const { code } of this.stored) {
      if (this.permissions.has(code) || this.removed.has(code)) continue;
      await firstValueFrom(this.apiUsersService.deleteUserPermisions(user, code));
      this.removed.add(code);
    }
  }

  /** Saves one permission at a time for all users. A failure does not stop the rest of the column. */
  private async write(column: readonly PlacedPermission[]): Promise<void> {
    const users = (this.user ? [this.user] : this.chosen()).map(({ id }) => id);
    let failure: PromiseRejectedResult | undefined;
    for (const { code, allow } of column) {
      const answers = await Promise.allSettled(
        users.map((userId) => firstValueFrom(this.apiUsersService.editUserPermisions({ userId, allow }, code))),
      );
      failure ??= answers.find((answer) => answer.status === 'rejected');
    }
    if (failure) throw failure.reason;
  }
}
