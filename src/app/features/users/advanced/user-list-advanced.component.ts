import { Component, inject, Injector } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { openNotificationTableDialog } from '@features/notifications/shared/open-dialogs';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { AddedNoticeComponent } from '../list/added-notice.component';
import { UserActions } from '../list/user-actions.service';
import { addUserTab, importUsersFromSheet } from '../shared/open-dialogs';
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
        (onButtonClicked)="press($event, table)"
      />
    } @else {
      <app-load-state [of]="desk.table" />
    }
  `,
  providers: [AdvancedDesk],
})
export class UserListAdvancedComponent {
  private readonly actions = inject(UserActions);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  protected readonly desk = inject(AdvancedDesk);

  protected openRow({ rowFromServer }: AdvancedRow): Promise<void> {
    return addUserTab(this.injector, rowFromServer);
  }

  protected async press(key: ButtonEvent, table: ZaldekTableComponent<AdvancedRow>): Promise<unknown> {
    switch (key) {
      case 'export':
        return table.exportTable('users');
      case 'import':
        return (await importUsersFromSheet(this.injector)) > 0 && this.desk.table.reload();
      case 'notify':
        return openNotificationTableDialog(this.injector, { table });
      case 'send_key_all':
        return (await this.actions.sendKeyAll()) && this.desk.table.reload();
      case 'go_to_simplified':
        return this.globalVars.navigate('/admin/users/database/full');
      default:
        return this.actions.goToAddPage(key as string);
    }
  }
}
