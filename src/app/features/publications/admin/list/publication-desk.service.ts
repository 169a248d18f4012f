/*
 * Keeps the server-backed list of publications and carries out what the table, its menus and its
 * language cells ask for. Changes to one row or to a selection first ask a question, then call the
 * publications API and report how many publications were affected; rejecting a report skips the
 * question. The rows aren't edited locally after a change: the list is read again when a change to
 * publication records is announced. Adding, editing and translating only open dialogs.
 */
import { computed, inject, Injectable, Injector, signal } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { followRecords } from '@core/requests/record-changes';
import type { Id } from '@core/records';
import { mayPublish } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { addressOfPublication } from '../../publication';
import { PublicationVersions } from '../../publication-versions.service';
import { openEditPublicationDialog, openPublishDialog } from '../../shared/open-dialogs';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { titleOf } from './publication-row';
import type { PublicationRow } from './publication-row';

/** Holds the listed publications and all actions on them. The list provides it to its cells. */
@Injectable()
export class PublicationDesk {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly versions = inject(PublicationVersions);
  private readonly injector = inject(Injector);

  /**
   * The table, the filters set by press and the first-publication button all work on this one
   * source, so they agree on what is loaded and filtered.
   */
  readonly rows = new ServerDataSource<PublicationRow>(inject(ApiClubsService), 'Publication');

  /**
   * True only for someone who may publish, once loading has ended with a total of zero and no
   * filter is set. A filter that matches nothing also gives a total of 0, but isFiltered() then
   * keeps this false, because the club may well have publications.
   */
  readonly mayAddFirst = computed(
    () => mayPublish(this.authService) && !this.rows.loading() && !this.rows.total() && !this.rows.isFiltered(),
  );

  constructor() {
    // The actions below don't reload the list themselves; this subscription is what refreshes it.
    followRecords(['publication'], () => this.rows.reload());
  }

  /** Returns the URL of a publication's page in its own language. */
  urlOf(row: PublicationRow): string {
    const page = addressOfPublication(row);
    // The code is lowercased for the path: "ES" and a page "/x" give "/es/x". A null or empty code
    // falls through to setLanguageInUrl.
    const language = row.language_languageCode?.toLowerCase();
    return language ? `/${language}${page}` : this.globalVars.setLanguageInUrl(page);
  }

  add(): void {
    void openPublishDialog(this.injector);
  }

  /** Opens the row's version, or its version in another language, in the editor. */
  edit({ publicationMasterId }: PublicationRow, languageId: Id | null): void {
    // The master id names the publication across its languages, and languageId picks the version,
    // so the language cells can pass a language other than the row's own.
    void openEditPublicationDialog(this.injector, { publicationMasterId, languageId });
  }

  translate(original: PublicationRow, translateLanguage: Id): void {
    void openPublishDialog(this.injector, { original, translateLanguage });
  }

  async setActive(row: PublicationRow, active: boolean): Promise<void> {
    const question = active ? 'show-publication' : 'hide-publication';
    // The answer holds the ids to change, which can be more than the row's own; without ids
    // nothing is sent. The count reported below is therefore ids.length rather than 1.
    const ids = await this.versions.confirm(question, row, titleOf(row));
    if (!ids) return;
    // The request is created only after the question has been answered, and attemptOnRows is
    // handed the running call to report on.
    const saving = this.apiPublicationsService.changeActiveStatus(row.clubId, ids, { active });
    await attemptOnRows(this.injector, { rows: 'publications', action: active ? 'show' : 'hide' }, ids.length, saving);
  }

  async rejectReport({ clubId, id }: PublicationRow): Promise<void> {
    // Sets informed to false and leaves the publication itself in place. It concerns this single
    // version, hence the fixed count of 1.
    const saving = this.apiPublicationsService.informOnPublication(clubId, id, { informed: false });
    await attemptOnRows(
      this.injector,
      { rows: 'publications', action: 'module.publications.reject_and_keep' },
      1,
      saving,
    );
  }

  async remove(row: PublicationRow): Promise<void> {
    const ids = await this.versions.confirm('delete-publication', row, titleOf(row));
    if (!ids) return;
    const removal = this.apiPublicationsService.deletePublication(ids);
    await attemptOnRows(this.injector, { rows: 'publications', action: 'remove' }, ids.length, removal);
  }

  runOnSelected(chosen: SelectionAction<PublicationRow>): Promise<boolean> {
    // Each key other than "remove" and "show" is handled as hiding, so a new bulk action needs its
    // own branch here. The returned boolean is what the table's clearAfter receives.
    return chosen.key === 'remove' ? this.removeMany(chosen) : this.setManyActive(chosen, chosen.key === 'show');
  }

  private setManyActive({ rows, leftOut }: SelectionAction<PublicationRow>, active: boolean): Promise<boolean> {
    const type = active ? 'show-publications' : 'hide-publications';
    // The option about other language versions starts as true here, but as false in removeMany,
    // where including more would delete more.
    const { option, included } = this.versions.othersOf(rows, signal(true));
    // A function rather than an array, so that included() is read when the request is made and not
    // when the question is built. With 2 selected rows and 3 included versions it yields 5 ids,
    // while the question still counts 2.
    const ids = () => [...rows.map(({ id }) => id), ...included()];
    // One call covers the whole selection, so it takes the current club's id, whereas setActive
    // uses the club of its row.
    const save = () => this.apiPublicationsService.changeActiveStatus(this.clubsService.getClubId(), ids(), { active });
    const question = { type, count: rows.length, option } as const;
    return runConfirmed(this.injector, question, save, {
      done: { rows: 'publications', action: active ? 'show' : 'hide' },
      changed: () => ids().length,
      leftOut,
    });
  }

  private removeMany({ rows }: SelectionAction<PublicationRow>): Promise<boolean> {
    const { option, included } = this.versions.othersOf(rows, signal(false));
    // Evaluated late for the same reason as in setManyActive: the included versions can change
    // while the question is open.
    const ids = () => [...rows.map(({ id }) => id), ...included()];
    const remove = () => this.apiPublicationsService.deletePublication(ids());
    const question = { type: 'remove-publications', count: rows.length, option } as const;
    return runConfirmed(this.injector, question, remove, {
      done: { rows: 'publications', action: 'remove' },
      changed: () => ids().length,
    });
  }
}
