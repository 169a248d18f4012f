import { Component, inject, Injector } from '@angular/core';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { AddedNoticeComponent } from '../list/added-notice.component';
import { UserActions } from '../list/user-actions.service';
import { addUserTab } from '../shared/open-dialogs';
import { AdvancedDesk } from './advanced-desk.service';
import type { AdvancedRow } from './advanced-row';

/** Everything that the club knows about its users, filtered and sorted in the browser. */
@Component({
  selector: 'app-user-list-advanced',
  imports: [AddedNoticeComponent, LoadStateComponent, ZaldekTableComponent],
  template: `
    <app-added-notice />
    @if (desk.table.hasValue() && !desk.table.isLoading()) {
      <app-zaldek-table
        #table
        [settings]="desk.table.value().settings"
        [source]="desk.table.value().rows"
        (onRowClicked)="openRow($event)"
        (onButtonClicked)="actions.press($event, table)"
      />
    } @else {
      <app-load-state [of]="desk.table" />
    }
  `,
  providers: [AdvancedDesk],
})
export class UserListAdvancedComponent {
  private readonly injector = inject(Injector);
  protected readonly actions = inject(UserActions);
  protected readonly desk = inject(AdvancedDesk);

  protected openRow({ rowFromServer }: AdvancedRow): Promise<void> {
    return addUserTab(this.injector, rowFromServer);
  }
}
