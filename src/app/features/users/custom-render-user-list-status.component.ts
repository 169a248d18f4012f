/*
 * Shows a user's status as a chip and adds a tab for that user when the chip emits opened. Both
 * inputs go to the chip unchanged; only the row is used for the tab.
 */
import { Component, inject, Injector, input } from '@angular/core';
import type { CardUser } from './card/card-user';
import { addUserTab } from './shared/open-dialogs';
import type { StatusSource } from './user-status';
import { UserStatusChipComponent } from './user-status-chip.component';

/** The status column of a user table. The chip of an activated user opens their tab. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'custom-render-user-list-status',
  imports: [UserStatusChipComponent],
  template: '<app-user-status-chip opens [value]="value()" [rowData]="rowData()" (opened)="open()" />',
})
export class CustomRenderUserListStatusComponent {
  private readonly injector = inject(Injector);

  readonly value = input.required<StatusSource>();
  readonly rowData = input.required<CardUser & { rowFromServer?: CardUser }>();

  protected open(): Promise<void> {
    // The server's record is preferred, and the table row itself serves when there is none.
    return addUserTab(this.injector, this.rowData().rowFromServer ?? this.rowData());
  }
}
