/*
 * Draws the select button of a row and hands the row's action to the MemberAdding service, which
 * the cells of a list share. While one addition runs, its busy signal disables the buttons of all
 * those rows.
 */
import { Component, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';
import { MemberAdding } from './member-adding.service';
import type { AddUserAction } from './member-adding.service';

@Component({
  selector: 'app-add-user-action-cell',
  imports: [MatButton, NamedAfterRowDirective, TranslatePipe],
  template: `
    <button
      appNamedAfterRow
      matButton
      type="button"
      disabledInteractive
      [disabled]="adding.busy()"
      (click)="select($event)"
    >
      <i class="fas fa-plus" aria-hidden="true"></i>
      {{ 'global.common.select' | translate }}
    </button>
  `,
  styles: 'button { min-height: var(--target); }',
})
export class AddUserActionCellComponent {
  protected readonly adding = inject(MemberAdding);

  readonly value = input.required<AddUserAction>();

  protected select(event: Event): void {
    // Keeps the click from reaching handlers on the elements around the button, such as the row.
    event.stopPropagation();
    // Not awaited: add reports its own outcome and ignores calls while busy, which matters because
    // a disabledInteractive button is not natively disabled.
    void this.adding.add(this.value());
  }
}
