import { Component, input } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';

/** The text of a button, and in its place "loading" or another word, with a small spinner, while it is under way. */
@Component({
  selector: 'app-busy-label',
  imports: [MatProgressSpinner, TranslatePipe],
  template: `
    @if (busy()) {
      <mat-progress-spinner mode="indeterminate" diameter="18" aria-hidden="true" />
      {{ busyText() | translate }}...
    } @else {
      <ng-content />
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: var(--space-2);
    }
  `,
})
export class BusyLabelComponent {
  readonly busy = input.required<boolean>();
  readonly busyText = input('global.button.loading');
}
