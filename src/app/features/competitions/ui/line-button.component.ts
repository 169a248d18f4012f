import { Component, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { LabelPipe } from '@shared/text/label.pipe';

/** A button of one line of a list. Its accessible name includes the line's, which tells it from its neighbours. */
@Component({
  selector: 'app-line-button',
  imports: [LabelPipe, MatIconButton, MatTooltip, TranslatePipe],
  template: `
    @let label = text() | translate;
    <button
      matIconButton
      type="button"
      [matTooltip]="label"
      [attr.aria-label]="label | label: subject()"
      (click)="pressed.emit()"
    >
      <i [class]="icon()" aria-hidden="true"></i>
    </button>
  `,
  styles: `
    :host {
      --mat-icon-button-icon-size: 15px;
      --mat-icon-button-state-layer-size: var(--target);
      --mat-icon-button-touch-target-display: none;

      display: flex;
      flex: none;
    }
  `,
})
export class LineButtonComponent {
  readonly icon = input.required<string>();
  /** A catalogue key. */
  readonly text = input.required<string>();
  readonly subject = input.required<string>();
  readonly pressed = output();
}
