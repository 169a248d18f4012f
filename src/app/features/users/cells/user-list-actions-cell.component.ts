/*
 * Builds the menu for one row of a user table and runs its entries. The list is computed from the
 * row, the cell's value and the viewer's rights, so a change of either input rebuilds it. Rights
 * mostly decide whether an entry exists, and the row's state whether it is disabled and which hint
 * it carries. The profile, password and merge entries act from here through tabs, requests and
 * dialogs, while the other two only broadcast the row over UserService.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { fullNameOf } from '@core/people';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { UserService } from '@core/services/user.service';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import type { CardUser } from '../card/card-user';
import type { MergeSource } from '../merge/users-merge.component';
import { addUserTab } from '../shared/open-dialogs';
import { hasNoEmail, isNotActivated, Lock } from '../user-status';
import { isVerified } from './custom-render-user-list-verified.component';

/**
 * The import sits inside a function, so the merge screen is loaded only when the opener asks for
 * it. MergeSource is a type-only import above and pulls in no code.
 */
const openMergeDialog = dialogOpener<MergeSource>(
  async () => (await import('../merge/users-merge.component')).UsersMergeComponent,
  { size: 'modal-lg', fillsPhone: true },
);

type Row = CardUser & { surnames: string; verified?: boolean; rowFromServer?: CardUser };

/** The menu of a listed user. Blocking and removing are left to the screen that hosts the table. */
@Component({
  selector: 'app-user-list-actions-cell',
  imports: [RowMenuComponent],
  template: '<app-row-menu [actions]="actions()" />',
})
export class UserListActionsCellComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly userService = inject(UserService);
  private readonly injector = inject(Injector);

  readonly value = input.required<{ email?: string }>();
  readonly rowData = input.required<Row>();

  private readonly authService = inject(AuthService);
  /**
   * Read once when the cell is created, so a later change of rights does not reach a menu that
   * already exists.
   */
  private readonly isAdmin = this.authService.isClubAdministrator();

  /**
   * An entry whose condition fails stays in the array as false, which the row menu has to skip. A
   * viewer who is no administrator, looking at a verified user, gets the profile and password
   * entries followed by three false values.
   */
  protected readonly actions = computed(() => {
    const row = this.rowData();
    const isUnlocked = row.lockedStatus === Lock.unlocked;
    // Whoever blocked or removed themselves could not undo it.
    const isMe = this.authService.isThisUser(row.id);
    const hint = isMe ? 'module.user.own_account' : undefined;
    return [
      { text: 'module.user.show_profile', icon: 'fas fa-user', run: () => this.showProfile() },
      {
        text: 'module.user.send_password',
        icon: 'fas fa-key',
        hint: this.passwordHint(),
        disabled: !!this.passwordHint(),
        run: () => this.sendPassword(),
      },
      this.isAdmin &&
        row.lockedStatus !== Lock.neverUnlocked && {
          text: isUnlocked ? 'module.user.deactivate_user' : 'module.user.activate_user',
          icon: isUnlocked ? 'fas fa-lock' : 'fas fa-lock-open',
          hint,
          disabled: isMe || row.lockedStatus === Lock.byTutor,
          run: () => this.askHost('lock'),
        },
      this.isAdmin && { text: 'module.user.manage_duplicates', icon: 'fas fa-clone', run: () => this.merge() },
      (this.isAdmin || !isVerified(row)) && {
        text: 'module.user.remove_user',
        icon: 'far fa-trash-can',
        danger: true,
        hint,
        disabled: isMe,
        run: () => this.askHost('delete'),
      },
    ];
  });

  /**
   * The returned key is both the hint and the reason for disabling the entry; undefined leaves it
   * enabled. A missing address is named first for activated users and for those never unlocked.
   * Other inactive users are told to activate first, even if the address is missing too.
   */
  private passwordHint(): string | undefined {
    const row = this.rowData();
    const isInactive = isNotActivated(row);
    const needsEmail =
      [row, this.value() ?? {}].some(hasNoEmail) && (!isInactive || row.lockedStatus === Lock.neverUnlocked);
    if (needsEmail) return 'module.user.assign_mail';
    return isInactive ? 'module.user.activate_first' : undefined;
  }

  private showProfile(): Promise<void> {
    const row = this.rowData();
    return row.rowFromServer
      ? addUserTab(this.injector, row.rowFromServer)
      : addUserTab(this.injector, row, nameOf(row));
  }

  /**
   * Success and failure both become a dialog type, so a refused request still ends in a dialog
   * instead of a rejected promise.
   */
  private async sendPassword(): Promise<void> {
    const mail = this.apiAuthService.recoverPassword(this.rowData().username, this.clubsService.getClubId());
    const type = await firstValueFrom(mail).then(
      () => 'new-password-sent' as const,
      () => 'error-sending-new-password' as const,
    );
    await openConfirmDialog(this.injector, { type, disableCancel: true });
  }

  private askHost(action: 'lock' | 'delete'): void {
    this.userService.broadcast(action, { value: this.value(), rowData: this.rowData() });
  }

  private async merge(): Promise<void> {
    const row = this.rowData();
    const source = { userId: row.id, fullName: nameOf(row), verified: isVerified(row), birthdate: row.birthdate };
    await openMergeDialog(this.injector, source);
  }
}

/**
 * Rows keep the family name under surnames, whereas fullNameOf expects lastName.
 */
const nameOf = ({ firstName, surnames }: Row) => fullNameOf({ firstName, lastName: surnames });
