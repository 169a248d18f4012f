import { inject, Injectable, Injector, linkedSignal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { concatMap, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { CommentModeration } from '@communications/api-publications.service';
import { followingResource } from '@core/requests/following-resource';
import type { CommentRecord, Id, Instant } from '@core/records';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { reloaded } from '@shared/ordering/tree';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
import { attempt } from '@shared/feedback/attempt';

/** A comment that somebody has reported. */
export interface ReportedComment {
  id: Id;
  publicationId: Id;
  author: string;
  text: string;
  date: Instant;
  /** Whether visitors still see the comment. Accepting the report hides it. */
  active: boolean;
}

const reportedComment = (
  { id, publicationId, user, text, date, active }: CommentRecord,
  anonymous: string,
): ReportedComment => ({
  ...{ id, publicationId, text, date, active },
  author: user ? user.firstName : anonymous,
});

/** Holds the reported comments and all actions on them. The page provides it to its cells. */
@Injectable()
export class CommentDesk {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  readonly comments = followingResource(['comment', 'publication'], {
    stream: () => this.apiPublicationsService.getCommentReport(),
  });
  private readonly reported = linkedSignal<ReportedComment[], ReportedComment[]>({
    source: () => {
      const anonymous = this.translate.instant('module.publications.anonymous');
      const comments = this.comments.hasValue() ? this.comments.value() : [];
      return comments.map((comment) => reportedComment(comment, anonymous));
    },
    computation: (comments, before) => reloaded(comments, before?.value),
  });
  readonly rows = sourceOf(this.reported);

  /** Accepts the report: the comment is hidden from visitors and stays in this list. */
  accept(comment: ReportedComment): Promise<void> {
    return this.settle(comment, 'delete-comment', () => this.change([comment], { active: false }));
  }

  /** Rejects the report: visitors see the comment, even if it was hidden before, and it leaves this list. */
  reject(comment: ReportedComment): Promise<void> {
    return this.settle(comment, 'reject-report', () => this.endReports([comment]));
  }

  async runOnSelected({ rows, key }: SelectionAction<ReportedComment>): Promise<void> {
    const isAccepted = key === 'accept';
    const save = () => (isAccepted ? this.change(rows, { active: false }) : this.endReports(rows));
    const type = isAccepted ? 'accept-report' : 'reject-report';
    await runConfirmed(this.injector, { type, count: rows.length }, save);
  }

  private async settle(
    { text }: ReportedComment,
    type: 'delete-comment' | 'reject-report',
    save: () => Observable<unknown>,
  ): Promise<void> {
    if (await openConfirmDialog(this.injector, { type, subject: text })) await attempt(this.injector, save());
  }

  /** Visitors see the comments again, also those that were hidden before. */
  private endReports(comments: readonly ReportedComment[]): Observable<unknown> {
    const hidden = comments.filter(({ active }) => !active);
    const showing = hidden.length ? this.change(hidden, { active: true }) : of(null);
    return showing.pipe(concatMap(() => this.change(comments, { informed: false })));
  }

  private change(comments: readonly ReportedComment[], change: CommentModeration): Observable<unknown> {
    const [publications, ids] = [comments.map(({ publicationId }) => publicationId), comments.map(({ id }) => id)];
    return this.apiPublicationsService.activeReportComment(publications, ids, change);
  }
}
