import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, Injector, signal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { errorStatus } from '@core/requests/api-error';
import { RecordChanges } from '@core/requests/record-changes';
import type { Id, PublicationChanges } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import type { ConfirmOption } from '@shared/dialogs/confirm-dialog/confirm-questions';
import { languagesInWords } from '@shared/text/language-names';
import { bodyOf, changesTo } from './editor/publication-draft';
import type { PublicationRecord } from './publication';
import type { PublicationVersion } from './shared/open-dialogs';

type Version = PublicationVersion & Pick<PublicationRecord, 'id'>;
type Listed = Pick<Version, 'id' | 'languageId'> & {
  relatedPublications?: Pick<Version, 'id' | 'languageId'>[] | null;
};

/** What concerns a publication in several languages: each is a record of its own, with its own id. */
@Injectable({ providedIn: 'root' })
export class PublicationVersions {
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly clubsService = inject(ClubsService);
  private readonly translateService = inject(TranslateService);
  private readonly recordChanges = inject(RecordChanges);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);

  /**
   * Loads a version as it is now: lists leave the other versions out, or know a publication only as it was. The platform
   * answers with another language if somebody has deleted this one.
   */
  load({ publicationMasterId, languageId = null }: PublicationVersion): Observable<PublicationRecord> {
    return this.apiPublicationsService.getSinglePublication(publicationMasterId, true, '', languageId).pipe(
      tap((found) => {
        if ((found.languageId ?? null) !== languageId) throw new HttpErrorResponse({ status: 404 });
      }),
      // The lists that still show it are out of date.
      tap({
        error: (error: unknown) => errorStatus(error) === 404 && this.recordChanges.announce(['publication']),
      }),
    );
  }

  /**
   * Asks before one version is deleted, hidden or shown, and whether the others go with it. Returns the ids to act on, or
   * null. To hide or show the only version needs no question.
   */
  async confirm(
    type: 'delete-publication' | 'hide-publication' | 'show-publication',
    version: Version & Partial<Listed>,
    title: string,
  ): Promise<Id[] | null> {
    const isDeletion = type === 'delete-publication';
    const hasLanguages = this.clubsService.getClubLanguages().length > 1 && !!version.languageId;
    const language = hasLanguages ? this.namesOf([version.languageId]) : '';
    const subject = language ? `${title} (${language})` : title;
    const isIncluded = signal(!isDeletion);
    const { url } = this.router;
    const read = async () => {
      // What cannot be read, or is gone by now, does not keep the action from being tried.
      const stored = hasLanguages ? await firstValueFrom(this.load(version)).catch(() => null) : null;
      // Whoever has gone on to another page meanwhile gets no question about this one.
      if (this.router.url !== url) return null;
      return this.othersOf([{ ...version, ...stored }], isIncluded);
    };
    const questionOf = ({ option }: { option?: ConfirmOption }) => ({ type, subject, option });
    const others = await confirmUntilKnown(this.injector, read, questionOf, isDeletion ? undefined : '');
    return others && [version.id, ...others.included()];
  }

  /** Returns the option to include the versions that were not selected, and the ids of those to include. */
  othersOf(
    selected: readonly Listed[],
    isOn: WritableSignal<boolean>,
  ): { option?: ConfirmOption; included: () => Id[] } {
    const ids = new Set(selected.map(({ id }) => id));
    const others = selected
      .flatMap(({ relatedPublications }) => relatedPublications ?? [])
      .filter(({ id }) => !ids.has(id));
    if (!others.length) return { included: () => [] };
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
    for (const { id, languageId = null } of others) {
      const stored = await firstValueFrom(this.apiPublicationsService.getSinglePublication(id, false, '', languageId));
      if (stored.isPrivate !== isPrivate) await this.save(stored, changesTo(stored, { ...bodyOf(stored), isPrivate }));
    }
  }

  /** Saves this version, whatever the language in use. One without a language, which is shown in all, gets none. */
  async save(version: PublicationRecord, changes: PublicationChanges): Promise<void> {
    const { publicationMasterId, languageCode = null, languageId = null } = version;
    await firstValueFrom(
      this.apiPublicationsService.editPublication(publicationMasterId, changes, languageCode, languageId),
    );
  }

  private namesOf(ids: readonly (Id | null | undefined)[]): string {
    const languages = this.clubsService.getClubLanguages();
    return languagesInWords(
      languages.filter(({ id }) => ids.includes(id)),
      languages,
      this.translateService,
    );
  }
}
