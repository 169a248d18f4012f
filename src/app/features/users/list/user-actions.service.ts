import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, tap } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import { fullNameOf } from '@core/people';
import type { UserDetailsRow, UserTableRow } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { GlobalVars } from '@globals/globals.variable';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { keyErrors, Lock } from '../user-status';

type Listed = Pick<UserTableRow, 'id' | 'username' | 'firstName' | 'lastName' | 'secondSurname' | 'lockedStatus'>;

/** The actions that both user tables offer. Each asks first, and reports its own failure. */
@Injectable({ providedIn: 'root' })
export class UserActions {
  private readonly appService = inject(AppService);
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly globalVars = inject(GlobalVars);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);

  /** The word that confirms a removal. */
  get removalWord(): string {
    return this.translate.instant('global.common.remove');
  }

  async remove(user: Listed): Promise<boolean> {
    const ties = this.tiesOf(user);
    if (!(await attempt(this.injector, ties, 'global.state.load_failed'))) return false;
    const question = {
      type: 'delete-user',
      user: fullNameOf(user),
      warning: await ties,
      validationValue: this.removalWord,
    } as const;
    if (!(await openConfirmDialog(this.injector, question))) return false;
    const isRemoved = await attempt(this.injector, this.apiUsersService.editUser(user.id, { deletedAt: true }));
    if (isRemoved) this.closeTab(user);
    return isRemoved;
  }

  /** Names the people whose tutor or payer the user is. Only administrators may read both. */
  private async tiesOf({ id }: Listed): Promise<string> {
    if (!this.authService.isClubAdministrator()) return '';
    const [children, movements] = await Promise.all([
      firstValueFrom(this.apiUsersService.getSupervisedUsers(id)),
      firstValueFrom(this.apiAccountingService.getTransactionsByUser(id)),
    ]);
    const isUser = (other: unknown) => String(other) === String(id);
    const paidFor = movements
      .filter((row) => row.paymentStatus === 'PENDING' && isUser(row.payUser_id) && !isUser(row.user_id))
      .map((row) => fullNameOf({ firstName: row.user_firstName, lastName: row.user_lastName }));
    const supervised = children.map((child) => fullNameOf(child)).join(', ');
    const names = [...new Set(paidFor)].filter(Boolean).join(', ');
    return [
      supervised && `${this.translate.instant('global.roles.TUTof')}: ${supervised}.`,
      names && `${this.translate.instant('module.user.pays_for', { names })}.`,
    ]
      .filter(Boolean)
      .join(' ');
  }

  /** Closes the open tab of a removed user, if there is one. */
  closeTab({ username }: Pick<Listed, 'username'>): void {
    this.appService.broadcast('recordDeleted', { type: 'user', id: username });
  }

  /** Blocks or unblocks a user. Returns the server's row, or undefined if nothing has changed. */
  async toggleLock(user: Listed): Promise<UserDetailsRow | undefined> {
    const locked = user.lockedStatus !== Lock.byClub;
    const type = locked ? 'lock-user' : 'unlock-user';
    if (!(await openConfirmDialog(this.injector, { type, user: fullNameOf(user) }))) return undefined;
    let changed: UserDetailsRow | undefined;
    await attempt(
      this.injector,
      this.apiUsersService.editUser(user.id, { locked }).pipe(tap((row) => (changed = row))),
    );
    return changed;
  }

  async sendKeyAll(): Promise<boolean> {
    if (!(await openConfirmDialog(this.injector, { type: 'send-key-all' }))) return false;
    const isSent = await attempt(this.injector, this.apiClubsService.sendKeyAll(), keyErrors);
    if (isSent) showSuccess(this.injector, 'module.user.keys_sent_all');
    return isSent;
  }

  /** Takes a button's key: "add_players" leads to the page that creates players, "link_players" to existing users. */
  goToAddPage(key: string): Promise<boolean> {
    const [action, fragment] = key.split('_');
    if (action === 'link') this.teamService.setTeamId('-1');
    return this.globalVars.navigate(action === 'link' ? '/admin/users/add/user' : '/admin/users/add/new', { fragment });
  }
}
