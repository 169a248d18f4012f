import { Component, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { LabelPipe } from './text/label.pipe';

/** A button of one icon. In a list its accessible name says which item it acts on. */
@Component({
  selector: 'app-icon-button',
  imports: [LabelPipe, MatIconButton, MatTooltip, TranslatePipe],
  template: `
    @let label = text() | translate;
    <button
      matIconButton
      type="button"
      matTooltipTouchGestures="off"
      [matTooltip]="label"
      [attr.aria-label]="label | label: subject() ?? ''"
      [disabled]="disabled()"
    >
      <i [class]="icon()" aria-hidden="true"></i>
    </button>
  `,
  styles: ':host { --mat-icon-button-icon-size: 15px; display: flex; flex: none; }',
})
export class IconButtonComponent {
  readonly icon = input('fas fa-trash');
  /** A catalogue key or a text. */
  readonly text = input('global.common.remove');
  readonly subject = input<string | null>();
  readonly disabled = input(false);
}
