import { Component, inject, Injector } from '@angular/core';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { usePage } from '@layout/use-page';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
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

/** The comments that people have reported, until somebody decides about them. */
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
        (onSelectAllActionClicked)="runOnSelected($event)"
      />
    }
  `,
  styleUrl: '../../../../shared/zaldek-table/long-text.scss',
  providers: [CommentDesk],
})
export class CommentAdminComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly injector = inject(Injector);
  protected readonly desk = inject(CommentDesk);
  protected readonly settings = tableSettings();

  constructor() {
    usePage({ title: 'global.title.reported_comments' });
  }

  protected async runOnSelected({ rows, key }: SelectionAction<ReportedComment>): Promise<void> {
    const isAccepted = key === 'accept';
    const publications = rows.map(({ publicationId }) => publicationId);
    const comments = rows.map(({ id }) => id);
    const change = isAccepted ? { active: false } : { informed: false };
    const save = () => this.apiPublicationsService.activeReportComment(publications, comments, change);
    if (!(await runConfirmed(this.injector, { type: isAccepted ? 'accept-report' : 'reject-report' }, save))) return;
    const source = this.desk.comments.value();
    if (isAccepted) for (const row of rows) source?.update(row, { active: false });
    else source?.removeSome(rows);
  }
}
