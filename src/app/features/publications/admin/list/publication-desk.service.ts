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
import { openPublishDialog } from '../../shared/open-dialogs';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
import { attempt } from '@shared/feedback/attempt';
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

  readonly rows = new ServerDataSource<PublicationRow>(inject(ApiClubsService), 'Publication');
  /** Whether an action is running that changes the rows here. */
  private changesRows = false;

  readonly mayAddFirst = computed(
    () => mayPublish(this.authService) && !this.rows.loading() && !this.rows.total() && !this.rows.isFiltered(),
  );

  constructor() {
    followRecords(['publication'], () => this.rows.refresh(), { whileHidden: () => this.changesRows });
  }

  /** Returns the URL of a publication's page in its own language. */
  urlOf(row: PublicationRow): string {
    const page = addressOfPublication(row);
    const language = row.language_languageCode?.toLowerCase();
    return language ? `/${language}${page}` : this.globalVars.setLanguageInUrl(page);
  }

  add(): void {
    void openPublishDialog(this.injector);
  }

  /** Opens the row's version, or its version in another language, in the editor. */
  edit({ publicationMasterId }: PublicationRow, languageId: Id | null): void {
    void openPublishDialog(this.injector, { publication: { publicationMasterId, languageId } });
  }

  translate(publication: PublicationRow, translateLanguage: Id): void {
    void openPublishDialog(this.injector, { publication, translate: true, translateLanguage });
  }

  async hide(row: PublicationRow): Promise<void> {
    const ids = await this.versions.confirm('hide-publication', row, titleOf(row));
    if (ids) await this.setActive(row, false, ids);
  }

  async setActive(row: PublicationRow, active: boolean, ids = [row.id]): Promise<void> {
    const saving = this.apiPublicationsService.changeActiveStatus(row.clubId, ids, { active });
    await this.changeActive(attempt(this.injector, saving), () => ids, active);
  }

  async rejectReport({ clubId, id }: PublicationRow): Promise<void> {
    await attempt(this.injector, this.apiPublicationsService.informOnPublication(clubId, id, { informed: false }));
  }

  async remove(row: PublicationRow): Promise<void> {
    const ids = await this.versions.confirm('delete-publication', row, titleOf(row));
    if (ids) await attempt(this.injector, this.apiPublicationsService.deletePublication(ids));
  }

  async runOnSelected({ rows, key }: SelectionAction<PublicationRow>): Promise<void> {
    await (key === 'remove' ? this.removeMany(rows) : this.setManyActive(rows, key === 'show'));
  }

  private async setManyActive(rows: readonly PublicationRow[], active: boolean): Promise<void> {
    const type = active ? 'show-publications' : 'hide-publications';
    // What is hidden in another language may not be ready to be read.
    const { option, included } = this.versions.othersOf(rows, signal(!active));
    const ids = () => [...rows.map(({ id }) => id), ...included()];
    const save = () => this.apiPublicationsService.changeActiveStatus(this.clubsService.getClubId(), ids(), { active });
    const question = { type, count: rows.length, option } as const;
    await this.changeActive(runConfirmed(this.injector, question, save, { changed: () => ids().length }), ids, active);
  }

  /** Some versions may have no row here, because the list is filtered or not loaded that far. */
  private async changeActive(action: Promise<boolean>, ids: () => readonly Id[], active: boolean): Promise<void> {
    this.changesRows = true;
    const isDone = await action.finally(() => (this.changesRows = false));
    const changed = new Set(isDone ? ids() : []);
    const rows = this.rows.data.filter(({ id }) => changed.has(id));
    this.rows.updateSome(rows, { active });
  }

  private async removeMany(rows: readonly PublicationRow[]): Promise<void> {
    const { option, included } = this.versions.othersOf(rows, signal(false));
    const ids = () => [...rows.map(({ id }) => id), ...included()];
    const remove = () => this.apiPublicationsService.deletePublication(ids());
    const question = { type: 'remove-publications', count: rows.length, option } as const;
    await runConfirmed(this.injector, question, remove, { changed: () => ids().length });
  }
}
