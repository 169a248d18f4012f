import { booleanAttribute, Component, computed, inject, Injector, input, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import { StillEditing } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { UserService } from '@core/services/user.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';
import { StatusChipComponent } from '@shared/zaldek-table/cells/status-chip.component';
import type { UserRowEvent } from './user-events';
import { hasNoEmail, isNotActivated, keyErrors, mailedState, statusOf, userStatuses } from './user-status';
import type { StatusSource } from './user-status';

/** Shows a user's account state. Until the account is activated, it is the button that sends the activation mail. */
@Component({
  selector: 'app-user-status-chip',
  imports: [NamedAfterRowDirective, StatusChipComponent],
  template: `
    @if (status(); as status) {
      @if (sendsKey()) {
        <button class="link" type="button" [disabled]="cannotBeMailed()" (click)="sendKey()">
          <app-status-chip [status]="status" />
        </button>
      } @else if (opens()) {
        <button appNamedAfterRow type="button" (click)="opened.emit()"><app-status-chip [status]="status" /></button>
      } @else {
        <app-status-chip [status]="status" />
      }
    }
  `,
  styleUrl: './user-status-chip.component.scss',
  host: { '(click)': '$event.stopPropagation()' },
})
export class UserStatusChipComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly userService = inject(UserService);
  private readonly injector = inject(Injector);

  readonly value = input.required<StatusSource>();
  readonly rowData = input.required<UserRowEvent['rowData']>();
  /** Makes the chip of an activated user a button that emits `opened`. */
  readonly opens = input(false, { transform: booleanAttribute });
  readonly opened = output();

  protected readonly isSending = signal(false);
  private readonly code = computed(() => {
    // A sent mail changes the record in place, so the state is derived again when sending ends.
    this.isSending();
    return statusOf(this.value());
  });
  protected readonly status = computed(() => {
    const code = this.code();
    return code && { ...userStatuses[code], ...(this.isSending() && { text: 'module.user.sending' }) };
  });
  protected readonly sendsKey = computed(() => isNotActivated(this.value()));
  protected readonly cannotBeMailed = computed(() => hasNoEmail(this.value()) || this.code() === 'TUTORPENDING');

  protected async sendKey(): Promise<void> {
    if (this.isSending()) return;
    const [value, rowData] = [this.value(), this.rowData()];
    this.isSending.set(true);
    if (await attempt(this.injector, this.send(value), keyErrors)) {
      Object.assign(value, mailedState);
      this.userService.broadcast('validate', { value, rowData });
    }
    this.isSending.set(false);
  }

  /** Asks before a second mail, also if a colleague has sent the first one since the list was loaded. */
  private async send(value: StatusSource): Promise<void> {
    const [id, page] = [[value.id], { size: 1, offset: 0 }];
    const { rows } = await beforeSave(this.apiClubsService.getFilteredData<StatusSource>('User', { id }, page));
    const mailed = rows.find((user) => statusOf(user) === 'PENDING');
    if (mailed) {
      Object.assign(value, mailedState);
      // Whoever reads the mail gets into the account, and the address may have been changed since the first one.
      const question = { type: 'send-key-again', subject: mailed.email ?? mailed.state_email } as const;
      if (!(await openConfirmDialog(this.injector, question))) throw new StillEditing();
    }
    await firstValueFrom(this.apiUsersService.sendMailRegistration({ ids: id }));
  }
}
