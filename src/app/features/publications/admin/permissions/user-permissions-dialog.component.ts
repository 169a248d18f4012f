/*
 * Edits the permissions of one user, or gives the same ones to several users chosen in the dialog.
 * The dialog data decides which: with a user, the current settings are loaded and only the
 * differences are saved; without one, the chosen users are checked first and then all get the
 * placed permissions. The two columns and the form share one PlacedPermissions object, which is
 * the source of what is saved. The dialog closes with a result only after a successful save.
 */
import { Component, computed, inject, Injector, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { PermissionCode } from '@core/records';
import { goneKey, Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { changedFields } from '@shared/forms/changes';
import { recordForm } from '@shared/forms/record-form';
import { whoIs } from '@shared/people/who';
import { LabelPipe } from '@shared/text/label.pipe';
import { PermissionColumnsComponent } from './permission-columns.component';
import { permissionCodes } from './permission-cell';
import { placed, PlacedPermissions } from './placed-permissions';
import type { PlacedPermission } from './placed-permissions';
import { UserChoiceComponent } from './user-choice.component';
import type { FoundUser } from './user-choice.component';
import { settingsOf, userRows } from './user-permission-row';
import type { UserPermissionRow } from './user-permission-row';

/** Sets the same permissions for several users, or edits those of one user. */
@Component({
  selector: 'app-publication-user-permissions-dialog',
  imports: [DialogFrameComponent, LabelPipe, PermissionColumnsComponent, TranslatePipe, UserChoiceComponent],
  template: `
    <app-dialog-frame
      [heading]="'module.publications.give_user_permissions' | translate | label: name"
      verb="global.button.save_changes"
      [record]="edited"
      [disabled]="!canSave()"
      (accepted)="save()"
    >
      @if (edited.isReady()) {
        <app-permission-columns [permissions]="permissions" />
        @if (!user) {
          <app-user-choice [(chosen)]="chosen" />
        }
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

  /**
   * This must come after the user field, because initialisers run in order. It is empty when
   * several users are being chosen.
   */
  protected readonly name = this.user ? whoIs(inject(Injector), { ...this.user, firstName: this.user.name }) : '';

  protected readonly permissions = new PlacedPermissions();
  protected readonly chosen = signal<readonly FoundUser[]>([]);

  /**
   * The user's row is looked up afresh instead of being taken from the dialog data, so that
   * changes are measured against what the server holds now. Without a user there is nothing to
   * load.
   */
  protected readonly edited = recordForm('person', {
    load: () => {
      const { user } = this;
      if (!user) return null;
      return this.apiUsersService
        .getUsersPermissions()
        .pipe(map((entries) => userRows(entries).find(({ id }) => id === user.id)));
    },
    form: {
      // These two methods let the form treat the columns as its fields. A patch may name only some
      // permissions; the others keep their present place.
      getRawValue: () => this.permissions.settings(),
      patchValue: (settings) => this.permissions.reset(placed({ ...this.permissions.settings(), ...settings })),
    },
    values: settingsOf,
  });

  /** What a retry after a failure need not remove again. */
  private readonly removed = new Set<PermissionCode>();
  protected readonly canSave = computed(() => {
    // One user may be saved with both columns empty, since that is how their last own setting is
    // removed. For several users, at least one person and one placed permission are needed.
    const { allowed, blocked } = this.permissions;
    return !!this.user || (this.chosen().length > 0 && allowed().length + blocked().length > 0);
  });

  protected save(): Promise<void> {
    return this.edited.submit(
      async (settings, row) => {
        // For a loaded row, null means that the user's own setting must go. Changes of { PUB:
        // null, NTF: true } delete PUB and then write NTF. Without a row there is nothing to
        // compare with, so all settings are used.
        const changes = row ? changedFields(settingsOf(row), settings) : settings;
        if (row) await this.removeAll(permissionCodes.filter((code) => changes[code] === null));
        else await this.dropDeleted();
        // Reached only if the step before succeeded: a failed removal or a missing user stops the
        // save before anything is written.
        await this.write(placed(changes));
      },
      () => this.dialogRef.close({ saved: true }),
      'module.publications.error_saving_permissions',
    );
  }

  /** Before anything is saved, the user sees who is left of those chosen. */
  private async dropDeleted(): Promise<void> {
    // Kept in a constant, so that the check and the comparison use the same selection even if it
    // changes during the request.
    const chosen = this.chosen();
    const found = await beforeSave(this.apiUsersService.getClubUsersById(chosen.map(({ id }) => id)));
    const present = chosen.filter(({ id }) => found.some((user) => user.id === id));
    // The present users are a subset of the chosen ones, so equal lengths mean that nobody is
    // missing.
    if (present.length === chosen.length) return;
    // The selection shrinks before the save is refused, so the user can look at it and save again.
    // If nobody is left, canSave turns false.
    this.chosen.set(present);
    throw new Refused(goneKey);
  }

  /** A permission that is in neither column follows the user's roles again. */
  private async removeAll(codes: readonly PermissionCode[]): Promise<void> {
    for (const code of codes) {
      if (!this.user || this.removed.has(code)) continue;
      await firstValueFrom(this.apiUsersService.deleteUserPermisions(this.user.id, code));
      // Noted only after the deletion succeeded. If PUB is deleted and COM then fails, a retry
      // skips PUB and begins with COM.
      this.removed.add(code);
    }
  }

  /** Saves one permission at a time for all users. A failure does not stop the rest. */
  private async write(permissions: readonly PlacedPermission[]): Promise<void> {
    const users = (this.user ? [this.user] : this.chosen()).map(({ id }) => id);
    let failure: PromiseRejectedResult | undefined;
    for (const { code, allow } of permissions) {
      // Waits for every user's answer before the next permission. Two permissions for three users
      // make two rounds of three requests.
      const answers = await Promise.allSettled(
        users.map((userId) => firstValueFrom(this.apiUsersService.editUserPermisions({ userId, allow }, code))),
      );
      // Keeps the first failure found, by order of permissions and then of users, not by time.
      failure ??= answers.find((answer) => answer.status === 'rejected');
    }
    // Thrown only after all rounds, so that the save counts as failed although some users may
    // already have their new settings.
    if (failure) throw failure.reason;
  }
}
