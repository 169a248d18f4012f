import { inject, Injectable, Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { addressOfPublication } from '../../publication';
import { PublicationVersions } from '../../publication-versions.service';
import { openPublishDialog } from '../../shared/open-dialogs';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
import { attempt, showFailure } from '@shared/feedback/attempt';
import { reportShown, shownOf, titleOf } from './publication-row';
import type { PublicationRow } from './publication-row';

/** Holds the listed publications and all actions on them. The list provides it to its cells. */
@Injectable()
export class PublicationDesk {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly versions = inject(PublicationVersions);
  private readonly injector = inject(Injector);
  private isEditing = false;

  readonly rows = new ServerDataSource<PublicationRow>(inject(ApiClubsService), 'Publication');

  /** Returns the URL of a publication's page in its own language. */
  urlOf(row: PublicationRow): string {
    const page = addressOfPublication(row);
    const language = row.language_languageCode?.toLowerCase();
    return language ? `/${language}${page}` : this.globalVars.setLanguageInUrl(page);
  }

  /** Loads the row's version, or its version in another language, and opens it in the editor. */
  async edit({ publicationMasterId, languageId }: PublicationRow, language = languageId): Promise<void> {
    if (this.isEditing) return;
    this.isEditing = true;
    const publication = await firstValueFrom(
      this.apiPublicationsService.getSinglePublication(publicationMasterId, true, '', language),
    ).catch(() => showFailure(this.injector, 'global.state.load_failed'));
    const saved = publication && (await openPublishDialog(this.injector, { publication }));
    // A version in another language has a row of its own, which may not be loaded.
    const row = saved && this.rows.data.find(({ id }) => id === saved.id);
    // The other languages may have been made private or public too.
    if (saved && saved.isPrivate !== publication.isPrivate) this.rows.refresh();
    else if (row) this.rows.update(row, shownOf(saved));
    this.isEditing = false;
  }

  translate(row: PublicationRow, language: Id): Promise<void> {
    return this.versions.translate(row, language);
  }

  async hide(row: PublicationRow): Promise<void> {
    const ids = await this.versions.confirm('hide-publication', row, titleOf(row));
    if (ids) await this.setActive(row, false, ids);
  }

  async setActive(row: PublicationRow, active: boolean, ids = [row.id]): Promise<void> {
    const saving = this.apiPublicationsService.changeActiveStatus(row.clubId, ids, { active });
    if (await attempt(this.injector, saving)) this.showActive(ids, active);
  }

  async rejectReport(row: PublicationRow): Promise<void> {
    const saving = this.apiPublicationsService.informOnPublication(row.clubId, row.id, { informed: false });
    if (await attempt(this.injector, saving)) this.rows.update(row, reportShown(false));
  }

  async remove(row: PublicationRow): Promise<void> {
    const ids = await this.versions.confirm('delete-publication', row, titleOf(row));
    if (ids && (await attempt(this.injector, this.apiPublicationsService.deletePublication(ids)))) this.rows.refresh();
  }

  async runOnSelected({ rows, key }: SelectionAction<PublicationRow>): Promise<void> {
    await (key === 'remove' ? this.removeMany(rows) : this.setManyActive(rows, key === 'show'));
  }

  private async setManyActive(rows: readonly PublicationRow[], active: boolean): Promise<void> {
    const reload = () => this.rows.refresh();
    const type = active ? 'show-publications' : 'hide-publications';
    // What is hidden in another language may not be ready to be read.
    const { option, included } = this.versions.othersOf(rows, !active);
    const ids = () => [...rows.map(({ id }) => id), ...included()];
    const save = () => this.apiPublicationsService.changeActiveStatus(this.clubsService.getClubId(), ids(), { active });
    const question = { type, count: rows.length, option } as const;
    const changed = () => ids().length;
    if (await runConfirmed(this.injector, question, save, { changed, reload })) this.showActive(ids(), active);
  }

  private async removeMany(rows: readonly PublicationRow[]): Promise<void> {
    const reload = () => this.rows.refresh();
    const { option, included } = this.versions.othersOf(rows, false);
    const ids = () => [...rows.map(({ id }) => id), ...included()];
    const remove = () => this.apiPublicationsService.deletePublication(ids());
    const question = { type: 'remove-publications', count: rows.length, option } as const;
    if (await runConfirmed(this.injector, question, remove, { changed: () => ids().length, reload })) reload();
  }

  /** Some versions may have no row here, because the list is filtered or not loaded that far. */
  private showActive(ids: readonly Id[], active: boolean): void {
    const changed = new Set(ids);
    this.rows.updateSome(
      this.rows.data.filter(({ id }) => changed.has(id)),
      { active },
    );
  }
}
