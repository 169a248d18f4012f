/*
 * Draws an icon button that opens the menu handed in by the parent, with a translated label
 * because the icon itself is hidden from screen readers.
 */
import { Component, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatMenuTrigger } from '@angular/material/menu';
import type { MatMenu } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';

/** Opens the menu of a row. */
@Component({
  selector: 'app-row-menu-button',
  imports: [MatIconButton, MatMenuTrigger, TranslatePipe],
  template: `
    <button
      matIconButton
      type="button"
      [matMenuTriggerFor]="menu()"
      [attr.aria-label]="'global.table.headers.actions' | translate"
    >
      <i class="fas fa-ellipsis-vertical" aria-hidden="true"></i>
    </button>
  `,
})
export class RowMenuButtonComponent {
  /**
   * Required, as the trigger has no other menu to open.
   */
  readonly menu = input.required<MatMenu>();
}
