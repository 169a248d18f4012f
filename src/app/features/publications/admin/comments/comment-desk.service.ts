import { inject, Injectable, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { CommentRecord, Id, Instant } from '@core/records';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import { attempt } from '@shared/feedback/attempt';

/** A comment that somebody has reported. */
export interface ReportedComment {
  id: Id;
  publicationId: Id;
  author: string;
  text: string;
  date: Instant;
  /** Visitors still see it: nobody has accepted the report. */
  active: boolean;
}

const reportedComment = ({ id, publicationId, user, text, date, active }: CommentRecord): ReportedComment => ({
  ...{ id, publicationId, text, date, active },
  author: user ? user.firstName : 'Anónimo',
});

/** The reported comments, and what can be done with one of them. The page provides it to its cells. */
@Injectable()
export class CommentDesk {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly injector = inject(Injector);

  readonly comments = rxResource({
    stream: () =>
      this.apiPublicationsService
        .getCommentReport()
        .pipe(map((comments) => new ClientDataSource(comments.map(reportedComment)))),
  });

  /** The comment is hidden, and stays in the list. */
  accept(comment: ReportedComment): Promise<void> {
    return this.settle(comment, 'delete-comment', { active: false });
  }

  /** The comment stays where it is, and leaves the list. */
  reject(comment: ReportedComment): Promise<void> {
    return this.settle(comment, 'reject-report', { informed: false });
  }

  private async settle(
    { publicationId, id }: ReportedComment,
    type: string,
    change: { active: boolean } | { informed: boolean },
  ): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type }))) return;
    const saving = this.apiPublicationsService.activeReportComment(publicationId, id, change);
    if (await attempt(this.injector, saving)) this.comments.reload();
  }
}
