import { booleanAttribute, Component, computed, inject, Injector, input, linkedSignal, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { OUTCOME_CHECKS } from '@core/requests/action';
import { outcomeUnknownKey, repeatableKey, sessionEndedKey } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { SessionExpiry } from '@core/services/session-expiry.service';
import { GlobalVars } from '@globals/globals.variable';
import { reloadKeys, reloadPage } from '../missing-script';
import { signInAgain } from '../../dialogs/open-dialogs';

export type AlertType = 'success' | 'info' | 'warning' | 'danger' | 'error';

const icons: Record<string, string> = {
  success: 'fa-circle-check',
  info: 'fa-circle-info',
  warning: 'fa-triangle-exclamation',
  danger: 'fa-circle-exclamation',
};

/** Messages that tell of no failure. */
const uncertain: readonly string[] = [outcomeUnknownKey, repeatableKey, reloadKeys.newVersion];

/** A coloured box with a message or projected content. An ended session also offers sign-in. */
@Component({
  selector: 'app-alerts',
  imports: [TranslatePipe],
  template: `
    @if (isShown()) {
      <div [class]="'alert alert-' + look()">
        <i [class]="'fas ' + icon()" aria-hidden="true"></i>
        <div class="message">{{ text() ?? '' | translate: values() }}<ng-content /></div>
        @if (link(); as link) {
          <a class="action" target="_blank" rel="noopener" [href]="link" (click)="onFollowed()">{{
            linkText() | translate
          }}</a>
        } @else if (offersReload()) {
          <button class="action" type="button" (click)="reload()">{{ 'global.state.reload' | translate }}</button>
        } @else if (offersSignIn()) {
          <button class="action" type="button" (click)="signIn()">{{ 'global.button.login' | translate }}</button>
        }
        @if (dismissable()) {
          <button class="close" type="button" [attr.aria-label]="'global.common.close' | translate" (click)="close()">
            <span aria-hidden="true">×</span>
          </button>
        }
      </div>
    }
  `,
  styleUrl: './alerts.component.scss',
  // The element is the live region itself: it stands before the message arrives, and a region within it would be read twice.
  host: {
    '[attr.role]': "isShown() ? (isUrgent() ? 'alert' : 'status') : null",
    '[attr.aria-live]': "isUrgent() ? 'assertive' : 'polite'",
  },
})
export class AlertsComponent {
  private readonly injector = inject(Injector);
  private readonly globalVars = inject(GlobalVars);
  private readonly checks = inject(OUTCOME_CHECKS);

  readonly type = input<AlertType | string>('info');
  readonly mensaje = input<Message | null>();
  readonly dismissable = input(false, { transform: booleanAttribute });
  /** Emits when the user closes the box. To show the same message again, clear it first. */
  readonly closed = output();

  private readonly isClosed = linkedSignal({ source: this.mensaje, computation: () => false });

  protected readonly isShown = computed(() => !this.isClosed() && this.mensaje() !== '' && this.mensaje() !== null);
  /** A bare text has neither values nor a link. */
  private readonly parts = computed((): Exclude<Message, string> | null | undefined => {
    const message = this.mensaje();
    return typeof message === 'string' ? { text: message } : message;
  });
  protected readonly text = computed(() => this.parts()?.text);
  protected readonly values = computed(() => this.parts()?.values);
  /** The page of a link opens in a new window, since this one may hold a form that the user has filled in. */
  protected readonly link = computed(() => {
    const { link } = this.parts() ?? {};
    return link ? this.globalVars.setLanguageInUrl(link) : null;
  });
  protected readonly linkText = computed(() => this.parts()?.linkText || 'global.state.check_outcome');
  protected readonly look = computed(() => {
    if (uncertain.includes(this.text() ?? '')) return 'warning';
    return this.type() === 'error' ? 'danger' : this.type();
  });
  protected readonly icon = computed(() => icons[this.look()] ?? icons['info']);
  protected readonly isUrgent = computed(() => this.look() === 'danger' || this.look() === 'warning');
  protected readonly offersReload = computed(() => (Object.values(reloadKeys) as unknown[]).includes(this.mensaje()));
  protected readonly offersSignIn = computed(() => this.mensaje() === sessionEndedKey);

  constructor() {
    const { renewed } = inject(SessionExpiry);
    renewed.pipe(takeUntilDestroyed()).subscribe(() => this.offersSignIn() && this.close());
  }

  protected onFollowed(): void {
    if (this.text() === outcomeUnknownKey) this.checks.next();
  }

  protected signIn(): void {
    void signInAgain(this.injector);
  }

  protected readonly reload = reloadPage;

  protected close(): void {
    this.isClosed.set(true);
    this.closed.emit();
  }
}
