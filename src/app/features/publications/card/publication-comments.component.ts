/*
 * Lists a publication's comments and lets the user read earlier ones, add, remove or report them.
 * The list starts in `shown` with the comments that come in the publication record. The first
 * request for earlier ones stores the full list in `all`, and later batches are cut from it
 * without another request. Both signals follow the publication, so another one starts them afresh.
 * Once `hasWritten` is set, a change of comments makes both be read again from the API.
 */
import { isPlatformServer } from '@angular/common';
import { Component, computed, inject, Injector, input, linkedSignal, model, PLATFORM_ID, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, of, tap } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { followRecords } from '@core/requests/record-changes';
import { AuthService } from '@core/services/auth.service';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { tell, tellDone } from '@shared/feedback/tell';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { PersonComponent } from '@shared/people/person.component';
import { TimeAgoPipe } from '@shared/text/time-ago.pipe';
import type { CommentRecord, PublicationRecord } from '../publication';
import { mayComment } from '../rights';
import { CommentBoxComponent } from './comment-box.component';
import { previousComments } from './previous-comments';

/** A publication's comments, oldest first, and the field for a new one. */
@Component({
  selector: 'app-publication-comments',
  imports: [CommentBoxComponent, PersonComponent, TimeAgoPipe, TranslatePipe],
  templateUrl: './publication-comments.component.html',
  styleUrl: './publication-comments.component.scss',
  host: { '[class.is-served]': 'isServer', '[class.has-box]': 'hasBox()' },
})
export class PublicationCommentsComponent {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly injector = inject(Injector);
  protected readonly authService = inject(AuthService);
  protected readonly isServer = isPlatformServer(inject(PLATFORM_ID));

  readonly publication = input.required<PublicationRecord>();
  /** Shows and focuses the comment box, even if there are no comments yet. */
  readonly isCommenting = model(false);

  /** The publication record includes its latest comments, newest first. */
  private readonly received = computed(() => this.publication().comments ?? []);
  /**
   * The copy made by toReversed keeps the record's own array in its order: [c3, c2, c1] is shown
   * as c1, c2, c3.
   */
  protected readonly shown = linkedSignal(() => this.received().toReversed());
  /** All comments, loaded when the user asks for earlier ones. */
  private readonly all = linkedSignal<PublicationRecord, CommentRecord[] | null>({
    source: this.publication,
    computation: () => null,
  });
  /**
   * Until `all` is loaded, the counts decide: 8 comments in total and 3 received mean that there
   * are earlier ones.
   */
  protected readonly hasPrevious = computed(() => {
    const all = this.all();
    return all
      ? previousComments(all, this.shown()).length > 0
      : (this.publication().countComments ?? 0) > this.received().length;
  });
  protected readonly isLoading = signal(false);

  protected readonly hasBox = computed(
    () => (this.shown().length > 0 || this.isCommenting()) && mayComment(this.authService),
  );

  /** Whether the user has written or removed a comment here. */
  protected hasWritten = false;

  constructor() {
    // On a bad line a comment may stand twice, or stand although its response was lost.
    followRecords(['comment'], () => this.hasWritten && this.readAgain());
  }

  protected async showPrevious(): Promise<void> {
    this.isLoading.set(true);
    const held = this.all();
    const comments = held ? of(held) : this.apiPublicationsService.getComments(this.publication().id);
    const showing = comments.pipe(
      tap((all) => {
        // With c1 to c12 loaded and c10 to c12 shown, the first call puts c5 to c9 in front, and
        // the second c1 to c4.
        this.all.set(all);
        this.shown.update((shown) => [...previousComments(all, shown), ...shown]);
      }),
    );
    await attempt(this.injector, showing, 'global.state.load_failed');
    this.isLoading.set(false);
  }

  /** Shows as many earlier comments as before. Without a response, the list stays as it is. */
  private async readAgain(): Promise<void> {
    const { id } = this.publication();
    const all = await firstValueFrom(this.apiPublicationsService.getComments(id)).catch(() => null);
    // The card may have been given another publication during the request, and this response must
    // not fill its list.
    if (!all || this.publication().id !== id) return;
    // Read after the request, so that earlier comments shown in the meantime stay. Everything from
    // this date on is kept, ties included. An empty list gets the latest five instead.
    const oldest = this.shown().at(0)?.date;
    this.all.set(all);
    this.shown.set(oldest ? all.filter(({ date }) => date >= oldest) : previousComments(all, []));
  }

  protected add(comment: CommentRecord): void {
    this.shown.update((shown) => [...shown, comment]);
    void tell(this.injector, 'module.publications.commented');
  }

  protected async remove({ id, text }: CommentRecord): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-comment', subject: text }))) return;
    // Set before the request, so that a deletion whose response is lost still leads to reading
    // again.
    this.hasWritten = true;
    const removing = this.apiPublicationsService.deleteComment(this.publication().id, id);
    if (!(await attempt(this.injector, removing))) return;
    const others = (comments: CommentRecord[]) => comments.filter((comment) => comment.id !== id);
    this.shown.update(others);
    // If it stayed in `all`, previousComments could bring it back, since its id is no longer among
    // those shown. A list not yet loaded stays null.
    this.all.update((all) => all && others(all));
    tellDone(this.injector, 'module.publications.remove_comment');
  }

  protected async report({ id, text }: CommentRecord): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'report-comment', subject: text }))) return;
    const reporting = this.apiPublicationsService.activeReportComment(this.publication().id, id, { informed: true });
    if (await attempt(this.injector, reporting)) showSuccess(this.injector, 'module.publications.reported');
  }
}
