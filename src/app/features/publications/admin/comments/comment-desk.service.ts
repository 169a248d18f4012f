import { inject, Injectable, Injector, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { CommentModeration } from '@communications/api-publications.service';
import { followRecords } from '@core/requests/record-changes';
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

const rejection = (comments: readonly ReportedComment[]): CommentModeration => ({
  informed: false,
  ...(comments.some(({ active }) => !active) && { active: true }),
});

/** Holds the reported comments and all actions on them. The page provides it to its cells. */
@Injectable()
export class CommentDesk {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  readonly comments = rxResource({ stream: () => this.apiPublicationsService.getCommentReport() });
  private readonly reported = linkedSignal<ReportedComment[], ReportedComment[]>({
    source: () => {
      const anonymous = this.translate.instant('module.publications.anonymous');
      const comments = this.comments.hasValue() ? this.comments.value() : [];
      return comments.map((comment) => reportedComment(comment, anonymous));
    },
    computation: (comments, before) => reloaded(comments, before?.value),
  });
  readonly rows = sourceOf(this.reported);

  constructor() {
    followRecords(['comment', 'publication'], () => this.comments.reload());
  }

  /** Accepts the report: the comment is hidden from visitors and stays in this list. */
  accept(comment: ReportedComment): Promise<void> {
    return this.settle(comment, 'delete-comment', { active: false });
  }

  /** Rejects the report: visitors see the comment, even if it was hidden before, and it leaves this list. */
  reject(comment: ReportedComment): Promise<void> {
    return this.settle(comment, 'reject-report', rejection([comment]));
  }

  async runOnSelected({ rows, key }: SelectionAction<ReportedComment>): Promise<void> {
    const isAccepted = key === 'accept';
    const publicationIds = rows.map(({ publicationId }) => publicationId);
    const ids = rows.map(({ id }) => id);
    const change = isAccepted ? { active: false } : rejection(rows);
    const save = () => this.apiPublicationsService.activeReportComment(publicationIds, ids, change);
    const type = isAccepted ? 'accept-report' : 'reject-report';
    await runConfirmed(this.injector, { type, count: ids.length }, save);
  }

  private async settle(
    comment: ReportedComment,
    type: 'delete-comment' | 'reject-report',
    change: CommentModeration,
  ): Promise<void> {
    const { publicationId, id, text } = comment;
    if (!(await openConfirmDialog(this.injector, { type, subject: text }))) return;
    const saving = this.apiPublicationsService.activeReportComment(publicationId, id, change);
    await attempt(this.injector, saving);
  }
}
