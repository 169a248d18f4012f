import { inject, Injectable, Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { Id } from '@core/records';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { openPublishDialog } from '../../shared/open-dialogs';
import { ServerDataSource } from '@shared/zaldek-table/server-data-source';
import { attempt, showFailure } from '@shared/feedback/attempt';
import { reportShown, shownOf } from './publication-row';
import type { PublicationRow } from './publication-row';

/** The publications listed, and what can be done with one of them. The list provides it to its cells. */
@Injectable()
export class PublicationDesk {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly injector = inject(Injector);
  private isEditing = false;

  readonly rows = new ServerDataSource<PublicationRow>(inject(ApiClubsService), 'Publication');

  /** Opens the row's own version, or the one in another language, as it is stored now. */
  async edit({ publicationMasterId, languageId }: PublicationRow, language = languageId): Promise<void> {
    if (this.isEditing) return;
    this.isEditing = true;
    const publication = await firstValueFrom(
      this.apiPublicationsService.getSinglePublication(publicationMasterId, true, '', language),
    ).catch(() => showFailure(this.injector, 'global.state.load_failed'));
    const saved = publication && (await openPublishDialog(this.injector, { publication }));
    if (saved) this.change([saved.id], shownOf(saved));
    this.isEditing = false;
  }

  /** Whoever has written a translation is taken to its page. */
  translate({ publicationMasterId, languageId, relatedPublications }: PublicationRow, language: Id): void {
    const versions = [languageId, ...relatedPublications.map((version) => version.languageId)];
    void openPublishDialog(this.injector, {
      masterId: publicationMasterId,
      translate: true,
      translateLanguage: language,
      languagesUsed: versions.filter((id) => id !== null),
    });
  }

  async setActive({ id, clubId }: PublicationRow, active: boolean): Promise<void> {
    const saving = this.apiPublicationsService.changeActiveStatus(clubId, id, { active });
    if (await attempt(this.injector, saving)) this.change([id], { active });
  }

  async rejectReport({ id, clubId }: PublicationRow): Promise<void> {
    const saving = this.apiPublicationsService.informOnPublication(clubId, id, { informed: false });
    if (await attempt(this.injector, saving)) this.change([id], reportShown(false));
  }

  async remove({ id }: PublicationRow): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-publication' }))) return;
    if (await attempt(this.injector, this.apiPublicationsService.deletePublication(id))) this.rows.refresh();
  }

  /** Shows what has changed on the platform. */
  change(ids: readonly Id[], changes: Partial<PublicationRow>): void {
    for (const row of this.rows.data) if (ids.includes(row.id)) this.rows.update(row, changes);
  }
}
