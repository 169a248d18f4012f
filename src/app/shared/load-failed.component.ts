/*
 * Shows a translated alert with a retry button. It loads nothing itself: `retry` only passes the
 * click on, so the parent has to repeat the request and remove this message once it succeeds.
 */
import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';

/** Says that something could not be loaded, and offers to try again. */
@Component({
  selector: 'app-load-failed',
  imports: [MatButton, TranslatePipe],
  template: `
    <p role="alert">{{ 'global.state.load_failed' | translate }}</p>
    <button matButton="outlined" type="button" (click)="retry.emit()">{{ 'global.state.retry' | translate }}</button>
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
  `,
})
export class LoadFailedComponent {
  readonly retry = output();
}
