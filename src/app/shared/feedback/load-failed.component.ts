import { Component, computed, inject, Injector, input, output, RESPONSE_INIT } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@core/services/auth.service';
import { SessionExpiry } from '@core/services/session-expiry.service';
import { signInAgain } from '../dialogs/open-dialogs';

/**
 * Says that a load failed and offers a retry, after a new sign-in if the session has ended. Part of the initial bundle,
 * so it uses no Material.
 */
@Component({
  selector: 'app-load-failed',
  imports: [TranslatePipe],
  template: `
    @if (needsSignIn()) {
      <p role="alert">{{ 'global.state.session_ended' | translate }}</p>
      <button type="button" (click)="signIn()">{{ 'global.button.login' | translate }}</button>
    } @else if (isGone()) {
      <p role="alert">{{ 'global.state.gone' | translate }}</p>
    } @else {
      <p role="alert">{{ 'global.state.load_failed' | translate }}</p>
      <button type="button" (click)="retry.emit()">{{ 'global.state.retry' | translate }}</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2) var(--space-4);
      padding: var(--space-4);
      color: var(--ink-soft);
    }

    button {
      min-height: 44px;
      padding: 0 var(--space-5);
      border: 1px solid var(--line);
      border-radius: 20px;
      color: var(--link-ink);
      font-weight: 600;
    }
  `,
})
export class LoadFailedComponent {
  private readonly authService = inject(AuthService);
  private readonly sessionExpiry = inject(SessionExpiry);
  private readonly injector = inject(Injector);

  /** Whether there is nothing left to load, because somebody has deleted it. */
  readonly isGone = input(false);
  readonly retry = output();

  protected readonly needsSignIn = computed(() => this.sessionExpiry.isRejected(this.authService.getToken()));

  constructor() {
    // The rendering server tells crawlers to come back later for the whole page.
    const response = inject(RESPONSE_INIT, { optional: true });
    if (response) response.status = 503;
    // One sign-in serves everything on the page that could not be loaded.
    this.sessionExpiry.renewed.pipe(takeUntilDestroyed()).subscribe(() => this.retry.emit());
  }

  protected signIn(): void {
    void signInAgain(this.injector);
  }
}
