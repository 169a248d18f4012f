/*
 * Lists reported comments and lets a moderator accept or reject the reports, one by one from the
 * row menu or several at once. The table appears once the desk's comments have a value, and until
 * then the load state takes its place. Every decision goes to the desk, which asks for
 * confirmation, checks the reports again and saves. For a selection, the promise from the desk is
 * passed to clearAfter on the table.
 */
import { Component, inject } from '@angular/core';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { statusColumn } from '@shared/zaldek-table/cells/status-chip.component';
import type { Status } from '@shared/zaldek-table/cells/status-chip.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import { unless } from '@shared/zaldek-table/selection-actions';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { CommentDesk } from './comment-desk.service';
import type { ReportedComment } from './comment-desk.service';

/**
 * Used for a comment that is still active, which here means that its report has not been accepted.
 */
const pending: Status = { text: 'module.publications.pending', tone: 'warning', icon: 'fas fa-hourglass-half' };
const deleted: Status = { text: 'module.publications.deleted', tone: 'danger', icon: 'fas fa-circle-xmark' };

/**
 * The desk compares the broadcast key with accept and treats any other key as a rejection, so
 * renaming accept here alone would turn acceptances into rejections. Hidden comments are kept from
 * being accepted a second time in both ways: through refusalOf for a selection, and by leaving out
 * the entry in the row menu. Rejecting stays possible for them, since it makes the comment visible
 * again. The status filter searches for the booleans of active, not for the texts of the chip.
 */
const tableSettings = (desk: CommentDesk): TableConfigPrototype<ReportedComment> => ({
  title: 'comments',
  noDataMessage: 'no_reported_comments_found',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
  buttonsDesktop: [{ type: 'filter' }],
  multipleSelect: {
    sections: [
      {
        actions: [
          {
            type: 'custom',
            text: 'module.publications.accept_report',
            broadcastKey: 'accept',
            refusalOf: unless(({ active }: ReportedComment) => !active),
          },
          { type: 'custom', text: 'module.publications.reject_report', broadcastKey: 'reject' },
        ],
      },
    ],
  },
  columns: {
    actions: menuColumn((row) => [
      {
        text: 'module.publications.see_publication',
        icon: 'fas fa-arrow-right',
        link: ['/publication', row.publicationId],
      },
      row.active && {
        text: 'module.publications.accept_report_comment',
        icon: 'fas fa-eye-slash',
        // If a colleague has hidden the comment meanwhile, the row still says active = true but
        // the fresh report says false. The desk then saves nothing, reloads the list and refuses.
        run: () => desk.accept(row),
      },
      { text: 'module.publications.remove_report_comment', icon: 'fas fa-check', run: () => desk.reject(row) },
    ]),
    active: statusColumn(({ active }) => (active ? pending : deleted), {
      sort: true,
      filter: true,
      filterType: {
        type: 'selector',
        options: [
          { nameValue: 'module.publications.pending', searchValue: true },
          { nameValue: 'module.publications.deleted', searchValue: false },
        ],
      },
    }),
    author: { title: 'author' },
    text: { title: 'comment', role: 'name' },
    date: dateColumn('date'),
  },
});

/** Lists the reported comments for moderation. */
@Component({
  selector: 'app-comment-admin',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (desk.comments.hasValue()) {
      <app-zaldek-table
        #table
        [settings]="settings"
        [source]="desk.rows"
        (onSelectAllActionClicked)="table.clearAfter(desk.runOnSelected($event))"
      />
    } @else {
      <app-load-state [of]="desk.comments" />
    }
  `,
  providers: [CommentDesk],
})
export default class CommentAdminComponent {
  protected readonly desk = inject(CommentDesk);
  /**
   * Must stay below the desk, because field initialisers run in order and the menu entries capture
   * it.
   */
  protected readonly settings = tableSettings(this.desk);

  constructor() {
    usePage({ title: 'global.title.reported_comments' });
  }
}
