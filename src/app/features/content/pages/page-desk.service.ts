import { DOCUMENT, effect, inject, Injectable, Injector, linkedSignal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { outcomeAt } from '@core/requests/api-error';
import type { ContentPageRecord, Id } from '@core/records';
import { followingResource } from '@core/requests/following-resource';
import { ClubsService } from '@core/services/clubs.service';
import { PageVisits } from '@core/services/page-visits.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { sourceOf } from '@shared/zaldek-table/source-of';
import { languageOf, masterOf, pageRow, pagesList, versionsOf } from './page-row';
import type { PageRow } from './page-row';

/** How to find a copy that has begun: a language in which it exists, and what tells it from other pages. */
interface UnfinishedCopy {
  languageId: Id | undefined;
  isCopy: (page: ContentPageRecord) => boolean;
}

/** Holds the pages of one language and all actions on them. */
@Injectable()
export class PageDesk {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly clubsService = inject(ClubsService);
  private readonly document = inject(DOCUMENT);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);

  readonly languageId = linkedSignal(() => this.clubsService.getLanguageInUse()?.id);
  readonly pages = followingResource(['page'], {
    params: () => ({ languageId: this.languageId() }),
    stream: ({ params }) => this.apiWordpressService.getAllPages('', params.languageId),
  });

  /** Null until the first rows arrive and after a failure. The old rows stay while another language loads. */
  readonly listed = linkedSignal<ContentPageRecord[] | 'loading' | 'failed', PageRow[] | null>({
    source: () => (this.pages.hasValue() ? this.pages.value() : this.pages.error() ? 'failed' : 'loading'),
    computation: (pages, previous) => {
      if (Array.isArray(pages))
        return pages.map((page) => pageRow(page, this.document, (key) => this.translate.instant(key)));
      return pages === 'loading' ? (previous?.value ?? null) : null;
    },
  });
  readonly rows = sourceOf(() => this.listed() ?? []);

  /** Copies that stopped halfway, by the master id of the page that was copied. */
  private readonly unfinishedCopies = new Map<Id, UnfinishedCopy>();

  constructor() {
    const left = inject(PageVisits).keepList('language', () => this.languageId());
    if (left) this.languageId.set(left);
    effect(() => this.rows.loading.set(this.pages.isLoading()));
  }

  async remove({ id, title }: PageRow): Promise<void> {
    const warning = String(this.translate.instant('module.wordpress.menu_links_go'));
    if (!(await openConfirmDialog(this.injector, { type: 'delete-content-page', subject: title, warning }))) return;
    if (
      await attemptOnRows(
        this.injector,
        { rows: 'pages', action: 'remove' },
        1,
        this.apiWordpressService.deletePage(id),
      )
    )
      this.showLanguageInUse();
  }

  removeMany(rows: readonly PageRow[]): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    const remove = () => this.apiWordpressService.deletePage(ids);
    const key = ids.length === 1 ? 'module.wordpress.menu_links_go' : 'module.wordpress.menu_links_go_many';
    const warning = String(this.translate.instant(key));
    return runConfirmed(this.injector, { type: 'remove-pages', count: ids.length, warning }, remove, {
      done: { rows: 'pages', action: 'remove' },
    });
  }

  /**
   * Copies every language version, one after another, under the master id of the first copy. If that stops halfway, the
   * next attempt adds what is missing.
   */
  async duplicate({ page, pageMasterId, title }: PageRow): Promise<void> {
    const copyAll = async () => {
      const begun = await this.unfinishedCopy(pageMasterId);
      let masterId = begun && masterOf(begun);
      const languagesDone = begun ? versionsOf(begun).map(languageOf) : [];
      const before = (this.listed() ?? []).map((row) => row.pageMasterId);
      for (const version of versionsOf(page)) {
        const languageId = languageOf(version);
        if (languagesDone.includes(languageId)) continue;
        if (!masterId) {
          // If the response gets lost, the copy is the new page with this title.
          const isCopy = (other: ContentPageRecord) =>
            other.title.rendered === page.title.rendered && !before.includes(masterOf(other));
          this.unfinishedCopies.set(pageMasterId, { languageId, isCopy });
        }
        const { metas } = await this.copy(version, masterId);
        if (masterId) continue;
        const copyId = (masterId = metas.pageMasterId[0]);
        this.unfinishedCopies.set(pageMasterId, { languageId, isCopy: (other) => masterOf(other) === copyId });
      }
      this.unfinishedCopies.delete(pageMasterId);
    };
    const failed = { unanswered: outcomeAt(pagesList) };
    const question = { type: 'duplicate-page', subject: title } as const;
    if (await runConfirmed(this.injector, question, copyAll, { failed })) this.showLanguageInUse();
  }

  /** Reads the copy as it is by now: a response may have been lost, or the copy deleted. */
  private async unfinishedCopy(pageMasterId: Id): Promise<ContentPageRecord | undefined> {
    const copy = this.unfinishedCopies.get(pageMasterId);
    if (!copy) return undefined;
    const pages = await firstValueFrom(this.apiWordpressService.getAllPages('', copy.languageId));
    return pages.find(copy.isCopy);
  }

  private async copy(version: ContentPageRecord, masterId?: Id) {
    const { page } = await firstValueFrom(this.apiWordpressService.getPageNative(version.id));
    const body = { content: page.post_content, status: page.post_status, title: page.post_title };
    return firstValueFrom(this.apiWordpressService.createPage(body, languageOf(version) ?? null, masterId));
  }

  private showLanguageInUse(): void {
    this.languageId.set(this.clubsService.getLanguageInUse()?.id);
  }
}
