import { Component, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';

/** A question mark that shows a help text on hover, focus or tap. */
@Component({
  selector: 'app-help-tip',
  imports: [MatTooltip, TranslatePipe],
  template: `
    <button
      #tip="matTooltip"
      type="button"
      [matTooltip]="text() | translate"
      [attr.aria-label]="'global.common.more_info' | translate"
      (click)="tip.show()"
    >
      <i class="far fa-circle-question" aria-hidden="true"></i>
    </button>
  `,
  styles: `
    :host {
      flex: none;
    }

    button {
      width: var(--target);
      height: var(--target);
      color: var(--ink-soft);
      cursor: help;
    }
  `,
})
export class HelpTipComponent {
  /** A catalogue key. */
  readonly text = input.required<string>();
}
