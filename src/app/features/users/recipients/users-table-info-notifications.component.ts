/*
 * Shows a dialog with the recipients of one notification in a table whose status cell carries up
 * to three icons per person. The id lists in the dialog data become sets, each row collects the
 * marks whose set contains its user, and a small cell component draws those marks with a
 * translated label. One constant ties lists, icons and labels together, so its list names must be
 * keys of the dialog data.
 */
import { Component, inject, input } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { fullNameOf } from '@core/people';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { emailColumn, textColumn } from '../cells/columns';
import { recipientRows, recipientTable } from './recipient-list';

export interface NotifiedUsersData {
  users: readonly Id[];
  mailUsers: readonly Id[];
  pushUsers: readonly Id[];
  read?: readonly Id[];
}

/**
 * The order here is the order of the icons in a cell. The literal types from `as const` let each
 * list name index the dialog data.
 */
const marks = [
  { list: 'pushUsers', icon: 'fas fa-mobile-screen', label: 'module.user.reached_by_push' },
  { list: 'mailUsers', icon: 'fas fa-envelope', label: 'module.user.reached_by_mail' },
  { list: 'read', icon: 'fas fa-check', label: 'module.user.has_read' },
] as const;

@Component({
  selector: 'app-delivery-marks',
  imports: [TranslatePipe],
  template: `
    @for (mark of value(); track mark.list) {
      @let label = mark.label | translate;
      <i role="img" [class]="mark.icon" [title]="label" [attr.aria-label]="label"></i>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      gap: var(--space-2);
      color: var(--ink-soft);
    }

    .fa-check {
      color: var(--link-ink);
    }
  `,
})
class DeliveryMarksComponent {
  readonly value = input.required<(typeof marks)[number][]>();
}

/** Lists the recipients of a notification, with marks for how it reached them and whether they have read it. */
@Component({
  selector: 'app-users-table-info-notifications',
  imports: [DialogFrameComponent, LoadStateComponent, TranslatePipe, ZaldekTableComponent],
  templateUrl: './recipient-list.html',
})
export class UsersTableInfoNotificationsComponent {
  private readonly data = inject<NotifiedUsersData>(MAT_DIALOG_DATA);
  /**
   * An absent `read` gives `new Set(undefined)`, which is empty, so nobody gets that mark.
   */
  private readonly marked = marks.map((mark) => ({ mark, ids: new Set(this.data[mark.list]) }));

  protected readonly title = 'module.user.user_information';
  /**
   * A user in `pushUsers` and `read` but not in `mailUsers` gets the phone and the check, in that
   * order. A user in none of the lists gets an empty array and so no icons.
   */
  protected readonly rows = recipientRows(this.data.users, (user) => ({
    fullName: fullNameOf(user),
    status: this.marked.filter(({ ids }) => ids.has(user.id)).map(({ mark }) => mark),
  }));
  protected readonly settings = recipientTable({
    status: { type: 'custom', renderComponent: DeliveryMarksComponent },
    fullName: textColumn('person'),
    email: emailColumn(),
  });
}
