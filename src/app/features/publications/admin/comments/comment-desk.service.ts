import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { concatMap, firstValueFrom, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { CommentModeration } from '@communications/api-publications.service';
import { loaded } from '@core/loaded';
import { Refused } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { followingResource } from '@core/requests/following-resource';
import type { CommentRecord, Id, Instant } from '@core/records';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { attemptOnRows } from '@shared/feedback/done-rows';
import type { Done } from '@shared/feedback/done-rows';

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

const doneWith = (isAccepted: boolean): Done => ({
  rows: 'comments',
  action: isAccepted ? 'module.publications.accept_report' : 'module.publications.reject_report',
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
  readonly rows = sourceOf(() => {
    const anonymous = this.translate.instant('module.publications.anonymous');
    return (loaded(this.comments) ?? []).map((comment) => reportedComment(comment, anonymous));
  });

  /** Accepts the report: the comment is hidden from visitors and stays in this list. */
  async accept(comment: ReportedComment): Promise<void> {
    const question = { type: 'delete-comment', subject: comment.text } as const;
    if (await openConfirmDialog(this.injector, question))
      await attemptOnRows(this.injector, doneWith(true), 1, this.settle([comment], true));
  }

  /** Rejects the report: visitors see the comment, even if it was hidden before, and it leaves this list. */
  async reject(comment: ReportedComment): Promise<void> {
    const question = { type: 'reject-report', subject: comment.text, warning: this.returning([comment]) } as const;
    if (await openConfirmDialog(this.injector, question))
      await attemptOnRows(this.injector, doneWith(false), 1, this.settle([comment], false));
  }

  runOnSelected({ rows, key, leftOut }: SelectionAction<ReportedComment>): Promise<boolean> {
    const isAccepted = key === 'accept';
    const type = isAccepted ? 'accept-report' : 'reject-report';
    const warning = isAccepted ? '' : this.returning(rows);
    let settled = 0;
    const save = async () => (settled = await this.settle(rows, isAccepted));
    return runConfirmed(this.injector, { type, count: rows.length, warning }, save, {
      done: doneWith(isAccepted),
      changed: () => settled,
      leftOut,
    });
  }

  /**
   * Decides on the reports that are still as they were shown, and returns their number. A colleague may have decided on some
   * meanwhile.
   */
  private async settle(shown: readonly ReportedComment[], isAccepted: boolean): Promise<number> {
    const reports = await beforeSave(this.apiPublicationsService.getCommentReport());
    const open = shown.filter((comment) =>
      reports.some(({ id, active }) => id === comment.id && active === comment.active),
    );
    if (!open.length) {
      this.comments.reload();
      throw new Refused('module.publications.report_settled');
    }
    await firstValueFrom(isAccepted ? this.change(open, { active: false }) : this.endReports(open));
    return open.length;
  }

  /** Whoever clears the list must know that visitors get to see again what was deleted. */
  private returning(comments: readonly ReportedComment[]): string {
    return comments.every(({ active }) => active) ? '' : this.translate.instant('module.publications.deleted_return');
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
