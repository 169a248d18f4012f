import { Component, inject } from '@angular/core';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { CommentDesk } from './comment-desk.service';
import type { ReportedComment } from './comment-desk.service';
import { CommentRowActionsComponent } from './comment-row-actions.component';
import { CommentStateComponent } from './comment-state.component';

const tableSettings = (): TableConfigPrototype<ReportedComment> => ({
  title: 'comments',
  noDataMessage: 'no_reported_comments_found',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
  buttonsDesktop: [{ type: 'filter' }],
  multipleSelect: {
    sections: [
      {
        actions: [
          { type: 'custom', text: 'module.publications.accept_report', broadcastKey: 'accept' },
          { type: 'custom', text: 'module.publications.reject_report', broadcastKey: 'reject' },
        ],
      },
    ],
  },
  columns: {
    actions: { type: 'custom', stickedFront: true, hideSticky: true, renderComponent: CommentRowActionsComponent },
    active: {
      title: 'state',
      type: 'custom',
      renderComponent: CommentStateComponent,
      sort: true,
      filter: true,
      filterType: {
        type: 'selector',
        options: [
          { nameValue: 'module.publications.pending', searchValue: true },
          { nameValue: 'module.publications.deleted', searchValue: false },
        ],
      },
    },
    author: { title: 'author' },
    text: { title: 'comment', class: 'long-text' },
    date: { title: 'date', type: 'date', dateFormat: 'L', sort: true, filter: true, filterType: { type: 'date' } },
  },
});

/** Lists the reported comments for moderation. */
@Component({
  selector: 'app-comment-admin',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (desk.comments.isLoading() || desk.comments.error()) {
      <app-load-state [of]="desk.comments" />
    } @else {
      <app-zaldek-table
        [settings]="settings"
        [source]="desk.comments.value()"
        (onSelectAllActionClicked)="desk.runOnSelected($event)"
      />
    }
  `,
  styleUrl: '../../../../shared/zaldek-table/long-text.scss',
  providers: [CommentDesk],
})
export class CommentAdminComponent {
  protected readonly desk = inject(CommentDesk);
  protected readonly settings = tableSettings();

  constructor() {
    usePage({ title: 'global.title.reported_comments' });
  }
}
