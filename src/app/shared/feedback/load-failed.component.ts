import { Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Says that something could not be loaded, and offers to try again. A visitor's first page brings it along. */
@Component({
  selector: 'app-load-failed',
  imports: [TranslatePipe],
  template: `
    <p role="alert">{{ 'global.state.load_failed' | translate }}</p>
    <button type="button" (click)="retry.emit()">{{ 'global.state.retry' | translate }}</button>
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
      min-height: 40px;
      padding: 0 var(--space-5);
      border: 1px solid var(--line);
      border-radius: 20px;
      background: none;
      color: var(--link-color);
      font-weight: 600;
      cursor: pointer;
    }
  `,
})
export class LoadFailedComponent {
  readonly retry = output();
}
