/*
 * Loads the users with their roles once, turns them into table rows through pickRows and shows
 * them in a table, or a load state until there is a value. A pick does not come back through the
 * table: the button in a row broadcasts it on AppService, and the constructor's subscription
 * passes it on as the picked output. A click reported by the table itself becomes creationWanted.
 */
import { Component, inject, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { AppService } from '@core/services/app.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { dateColumn, emailColumn, nameColumn, phoneColumn } from '../cells/columns';
import { pickRows } from './pick-row';
import type { PickedUser, PickRow, UserPickData } from './pick-row';
import { UserSelectCellComponent } from './user-select-cell.component';

/** The club's users, for a dialog in which one of them is picked. */
@Component({
  selector: 'app-user-pick-list',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (rows.hasValue()) {
      <app-zaldek-table [settings]="settings" [source]="rows.value()" (onButtonClicked)="creationWanted.emit()" />
    } @else {
      <app-load-state [of]="rows" />
    }
  `,
})
export class UserPickListComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  /**
   * This may be null, so each use goes through optional chaining; without data pickRows gets
   * undefined for the users, and the create button stays hidden.
   */
  private readonly data = inject<UserPickData | null>(MAT_DIALOG_DATA);

  readonly picked = output<PickedUser>();
  readonly creationWanted = output();

  protected readonly rows = rxResource({
    stream: () => this.apiUsersService.getUsersAndListRoles().pipe(map((users) => pickRows(users, this.data?.users))),
  });

  protected readonly settings: TableConfigPrototype<PickRow> = {
    title: 'users',
    noDataMessage: 'no_user_found',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
    buttonsDesktop: [
      { type: 'filter' },
      {
        type: 'custom',
        icon: 'fas fa-plus',
        text: 'global.common.create-user',
        broadcastKey: 'change_mode',
        // A function rather than a value, so it is evaluated when the table calls it; a missing
        // selectUser or null data both give false.
        condition: () => !!this.data?.selectUser,
      },
    ],
    columns: {
      image: { type: 'custom', renderComponent: CustomRenderImageItemComponent },
      name: nameColumn('global.inscription.name'),
      surname: nameColumn('surnames'),
      birthDate: dateColumn('birthdate'),
      email: emailColumn(),
      phones: phoneColumn<PickRow>('phones', (row) => row.phones),
      actions: {
        type: 'custom',
        stickedBack: true,
        hideSticky: true,
        renderComponent: UserSelectCellComponent,
      },
    },
  };

  constructor() {
    // The key must stay the same as the one UserSelectCellComponent broadcasts, or a click on a
    // row does nothing here. Subscribing in the constructor comes before any row is drawn.
    inject(AppService).subscribe('sendUserId', (picked) => this.picked.emit(picked));
  }
}
