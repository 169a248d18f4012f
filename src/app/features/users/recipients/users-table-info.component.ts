/*
 * Shows a dialog with a table of first name, surnames and email for the user ids that it receives.
 * The ids go through the same row and table helpers, and the same template, as in the dialog for
 * notified users.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { surnamesOf } from '@core/people';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { emailColumn, nameColumn } from '../cells/columns';
import { recipientRows, recipientTable } from './recipient-list';

/** Lists some of the club's users, such as those who are about to be notified. */
@Component({
  selector: 'app-users-table-info',
  imports: [DialogFrameComponent, LoadStateComponent, TranslatePipe, ZaldekTableComponent],
  templateUrl: './recipient-list.html',
})
export class UsersTableInfoComponent {
  private readonly data = inject<{ users: readonly Id[] }>(MAT_DIALOG_DATA);

  /**
   * The dialog for notified users offers the shared template the same three names, `title`, `rows`
   * and `settings`, so renaming one means changing both classes.
   */
  protected readonly title = 'module.user.users_information';
  protected readonly rows = recipientRows(this.data.users, (user) => ({ surnames: surnamesOf(user) }));
  protected readonly settings = recipientTable({
    firstName: nameColumn('global.inscription.name'),
    surnames: nameColumn('surnames'),
    email: emailColumn(),
  });
}
