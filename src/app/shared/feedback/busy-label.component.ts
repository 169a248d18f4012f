import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SpinnerComponent } from './spinner.component';

/** The label of a button. While the button is busy, it shows a spinner and "loading" or another word instead. */
@Component({
  selector: 'app-busy-label',
  imports: [SpinnerComponent, TranslatePipe],
  template: `
    @if (busy()) {
      <app-spinner size="inline" aria-hidden="true" />
      @let text = busyText() | translate;
      {{ text }}{{ text.endsWith('.') ? '' : '...' }}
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
