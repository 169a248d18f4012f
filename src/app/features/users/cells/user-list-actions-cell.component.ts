import { Component, computed, inject, Injector, input } from '@angular/core';
import { MatMenu, MatMenuContent, MatMenuItem } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { fullNameOf, isPlaceholderEmail } from '@core/people';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { UserService } from '@core/services/user.service';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { RowMenuButtonComponent } from '@shared/zaldek-table/row-menu-button.component';
import type { CardUser } from '../card/card-user';
import type { MergeSource } from '../merge/users-merge.component';
import { addUserTab } from '../shared/open-dialogs';
import { isNotActivated, Lock } from '../shared/user-status';
import { isVerified } from './custom-render-user-list-verified.component';

const openMergeDialog = dialogOpener<MergeSource>(
  async () => (await import('../merge/users-merge.component')).UsersMergeComponent,
  { size: 'modal-lg', fillsPhone: true },
);

type Row = CardUser & { surnames: string; verified?: boolean; rowFromServer?: CardUser };

/** The menu of a listed user. Blocking and removing are left to the screen that hosts the table. */
@Component({
  selector: 'app-user-list-actions-cell',
  imports: [MatMenu, MatMenuContent, MatMenuItem, MatTooltip, RowMenuButtonComponent, TranslatePipe],
  templateUrl: './user-list-actions-cell.component.html',
  styleUrl: '../../../shared/zaldek-table/row-actions.scss',
  host: { '(click)': '$event.stopPropagation()' },
})
export class UserListActionsCellComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);
  private readonly userService = inject(UserService);
  private readonly injector = inject(Injector);

  readonly value = input.required<{ email?: string }>();
  readonly rowData = input.required<Row>();

  protected readonly Lock = Lock;
  protected readonly isAdmin = inject(AuthService).isClubAdministrator();
  protected readonly mayRemove = computed(() => this.isAdmin || !isVerified(this.rowData()));
  protected readonly isNotActivated = computed(() => isNotActivated(this.rowData()));
  protected readonly passwordHint = computed(() => {
    if (!this.isNotActivated()) return 'module.user.send_password';
    const needsEmail = this.rowData().lockedStatus === Lock.neverUnlocked && isPlaceholderEmail(this.value().email);
    return needsEmail ? 'module.user.assign_mail' : 'module.user.activate_first';
  });

  protected showProfile(): Promise<void> {
    const row = this.rowData();
    return row.rowFromServer ? addUserTab(this.injector, row.rowFromServer) : addUserTab(this.injector, row, nameOf(row));
  }

  protected async sendPassword(): Promise<void> {
    const mail = this.apiAuthService.recoverPassword(this.rowData().username, this.clubsService.getClubId());
    const type = await firstValueFrom(mail).then(
      () => 'new-password-sent' as const,
      () => 'error-sending-new-password' as const,
    );
    await openConfirmDialog(this.injector, { type, disableCancel: true });
  }

  protected askHost(action: 'lock' | 'delete'): void {
    this.userService.broadcast(action, { value: this.value(), rowData: this.rowData() });
  }

  protected async merge(): Promise<void> {
    const row = this.rowData();
    const source = { userId: row.id, fullName: nameOf(row), verified: isVerified(row), birthdate: row.birthdate };
    await openMergeDialog(this.injector, source);
    this.appService.broadcast('reloadTable');
  }
}

const nameOf = ({ firstName, surnames }: Row) => fullNameOf({ firstName, lastName: surnames });
