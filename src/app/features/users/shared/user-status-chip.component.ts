/*
 * Derives a status code from the given record and draws it as a button that mails the activation
 * key, a button that emits `opened`, or a plain label, in that order of preference. The host's
 * click handler keeps every click from reaching the elements around the chip. `sendKey` changes
 * the host's own record and broadcasts it, so the host need not pass a new value. `isSending`
 * blocks a second send, switches the label, and makes `code` look at the changed record again.
 */
import { booleanAttribute, Component, computed, inject, Injector, input, output, signal } from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiUsersService } from '@communications/api-users.service';
import { UserService } from '@core/services/user.service';
import { attempt } from '@shared/feedback/attempt';
import type { UserRowEvent } from './user-events';
import { hasNoEmail, isNotActivated, mailedState, statusOf, userStatuses } from './user-status';
import type { StatusSource } from './user-status';

/** Shows a user's account state. Until the account is activated, it is the button that sends the activation mail. */
@Component({
  selector: 'app-user-status-chip',
  imports: [NgTemplateOutlet, TranslatePipe],
  template: `
    @if (status(); as status) {
      @if (sendsKey()) {
        <button
          type="button"
          [class]="'chip link ' + status.tone"
          [disabled]="cannotBeMailed()"
          [attr.aria-busy]="isSending()"
          (click)="sendKey()"
        >
          <ng-container [ngTemplateOutlet]="content" />
        </button>
      } @else if (opens()) {
        <button type="button" [class]="'chip ' + status.tone" (click)="opened.emit()">
          <ng-container [ngTemplateOutlet]="content" />
        </button>
      } @else {
        <span [class]="'chip ' + status.tone"><ng-container [ngTemplateOutlet]="content" /></span>
      }
      <ng-template #content>
        <i [class]="status.icon" aria-hidden="true"></i>
        {{ (isSending() ? 'module.user.sending' : status.label) | translate }}
      </ng-template>
    }
  `,
  styleUrl: './user-status-chip.component.scss',
  host: { '(click)': '$event.stopPropagation()' },
})
export class UserStatusChipComponent {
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
  /**
   * Without a code this is falsy too, and the template then draws nothing at all.
   */
  protected readonly status = computed(() => {
    const code = this.code();
    return code && userStatuses[code];
  });
  protected readonly sendsKey = computed(() => isNotActivated(this.value()));
  /**
   * With "TUTORPENDING" the chip can still be the sending button, but a disabled one.
   */
  protected readonly cannotBeMailed = computed(() => hasNoEmail(this.value()) || this.code() === 'TUTORPENDING');

  protected async sendKey(): Promise<void> {
    // The button stays enabled while it sends, being only marked busy, so a second click gets here
    // and must end here.
    if (this.isSending()) return;
    // Both inputs are read before the wait, so that the result goes to the record that was mailed
    // even if the host has bound another one meanwhile.
    const [value, rowData] = [this.value(), this.rowData()];
    this.isSending.set(true);
    const sending = this.apiUsersService.sendMailRegistration({ ids: [value.id] });
    if (await attempt(this.injector, sending, 'module.user.error_sending_key')) {
      // The object stays the same, so the `value` signal notifies nobody. The record must change
      // before `isSending` is cleared below, as that is what makes `code` read it again.
      Object.assign(value, mailedState);
      this.userService.broadcast('validate', { value, rowData });
    }
    this.isSending.set(false);
  }
}
