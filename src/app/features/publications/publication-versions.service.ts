import { inject, Injectable, Injector, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import type { ConfirmOption } from '@shared/dialogs/confirm-dialog/confirm-questions';
import { showFailure } from '@shared/feedback/attempt';
import { languagesInWords } from '@shared/text/language-names';
import { watchAddress } from './publication';
import type { PublicationRecord } from './publication';
import { openPublishDialog } from './shared/open-dialogs';

type Version = Pick<PublicationRecord, 'id' | 'publicationMasterId' | 'languageId'>;
type Listed = Pick<Version, 'id' | 'languageId'> & { relatedPublications: Pick<Version, 'id' | 'languageId'>[] };

/** What concerns a publication in several languages: each is a record of its own, with its own id. */
@Injectable({ providedIn: 'root' })
export class PublicationVersions {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly clubsService = inject(ClubsService);
  private readonly translateService = inject(TranslateService);
  private readonly injector = inject(Injector);

  /** Opens the editor for a translation. After saving, the editor navigates to it. */
  async translate(version: Version, translateLanguage?: Id): Promise<void> {
    const original = await this.read(version);
    if (!original) return;
    const languagesUsed = [original, ...(original.relatedPublications ?? [])]
      .map(({ languageId }) => languageId)
      .filter((id) => id !== null);
    if (this.clubsService.getClubLanguages().every(({ id }) => languagesUsed.includes(id))) {
      return showFailure(this.injector, 'module.publications.in_all_languages');
    }
    // Somebody may have written this version since the list was loaded.
    if (translateLanguage && languagesUsed.includes(translateLanguage)) {
      return showFailure(this.injector, 'module.publications.already_translated');
    }
    const { publicationMasterId: masterId } = version;
    await openPublishDialog(this.injector, { masterId, translate: true, translateLanguage, languagesUsed, original });
  }

  /**
   * Asks before one version is deleted or hidden, and whether the others go with it. Returns the ids to act on, or null.
   * To hide the only version needs no question.
   */
  async confirm(
    type: 'delete-publication' | 'hide-publication',
    version: Version,
    title: string,
  ): Promise<Id[] | null> {
    const isDeletion = type === 'delete-publication';
    const hasLanguages = this.clubsService.getClubLanguages().length > 1 && version.languageId !== null;
    const stored = hasLanguages ? await this.read(version) : null;
    if (hasLanguages && !stored) return null;
    const others = this.othersOf([{ ...version, relatedPublications: stored?.relatedPublications ?? [] }], !isDeletion);
    if (!isDeletion && !others.option) return [version.id];
    const language = hasLanguages ? this.namesOf([version.languageId]) : '';
    const subject = language ? `${title} (${language})` : title;
    const agrees = await openConfirmDialog(this.injector, { type, subject, option: others.option });
    return agrees ? [version.id, ...others.included()] : null;
  }

  /** Returns the option to include the versions that were not selected, and the ids of those to include. */
  othersOf(selected: readonly Listed[], isIncluded: boolean): { option?: ConfirmOption; included: () => Id[] } {
    const ids = new Set(selected.map(({ id }) => id));
    const others = selected.flatMap(({ relatedPublications }) => relatedPublications).filter(({ id }) => !ids.has(id));
    if (!others.length) return { included: () => [] };
    const isOn = signal(isIncluded);
    const languages = this.namesOf(others.map(({ languageId }) => languageId));
    return {
      option: { text: 'module.publications.include_versions', values: { languages }, isOn },
      included: () => (isOn() ? [...new Set(others.map(({ id }) => id))] : []),
    };
  }

  /**
   * Makes other versions private or public too. Privacy is saved with the whole version, so each is read first and sent
   * back as it is.
   */
  async setPrivate(others: readonly Pick<Version, 'id' | 'languageId'>[], isPrivate: boolean): Promise<void> {
    for (const { id, languageId } of others) {
      const reading = this.apiPublicationsService.getSinglePublication(id, false, '', languageId);
      const { card, date, languageCode, publicationMasterId, userId, ...stored } = await firstValueFrom(reading);
      if (stored.isPrivate === isPrivate) continue;
      const changes = {
        ...{ title: card.title, text: card.text ?? '', images: card.images, isPrivate },
        categories: card.categories.map(({ categoryId }) => categoryId),
        // Only new teams and games are listed.
        ...{ teams: [], games: [] },
        ...(card.video && { video: watchAddress(card.video) }),
        ...(!userId && { date }),
      };
      const saving = this.apiPublicationsService.editPublication(
        publicationMasterId,
        changes,
        languageCode ?? '',
        languageId,
      );
      await firstValueFrom(saving);
    }
  }

  private namesOf(ids: readonly (Id | null)[]): string {
    const languages = this.clubsService.getClubLanguages();
    return languagesInWords(
      languages.filter(({ id }) => ids.includes(id)),
      languages,
      this.translateService,
    );
  }

  /** Lists leave the other versions out, or know a publication only as it was. A failure is shown. */
  async read({ publicationMasterId, languageId }: Version): Promise<PublicationRecord | null> {
    const reading = this.apiPublicationsService.getSinglePublication(publicationMasterId, true, '', languageId);
    return firstValueFrom(reading).catch(() => {
      showFailure(this.injector, 'global.state.load_failed');
      return null;
    });
  }
}
