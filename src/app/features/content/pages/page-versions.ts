import { signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { StillEditing } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import type { ContentPageRecord, Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { languagesInWords } from '@shared/text/language-names';
import { isBuilderPage } from '../content-page';
import { languageOf, versionsOf } from './page-row';

export const statusOf = (isShown: boolean): string => (isShown ? 'publish' : 'draft');

/**
 * Asks whether the versions of a page in other languages are hidden too, at whose address visitors would get one of them,
 * or are shown again with it. Returns the ids of those to change.
 */
export async function versionsToFollow(
  injector: Injector,
  { id: pageId, title, isShown }: { id: Id; title: string; isShown: boolean },
): Promise<Id[]> {
  const client = injector.get(ApiWordpressService);
  const languages = injector.get(ClubsService).getClubLanguages();
  const isOn = signal(true);
  const readOthers = async () => {
    const others = languages.length > 1 ? await othersOf(pageId, client, languages) : [];
    const read = (version: ContentPageRecord) =>
      client.getPageNative(version.id).pipe(map(({ page }) => ({ version, page })));
    const stored = others.length ? await beforeSave(forkJoin(others.map(read))) : [];
    return stored.filter(({ page }) => page.post_status === statusOf(!isShown)).map(({ version }) => version);
  };
  const questionOf = (others: readonly ContentPageRecord[]) => {
    const named = languages.filter(({ id }) => others.some((version) => languageOf(version) === id));
    const values = { languages: languagesInWords(named, languages, injector.get(TranslateService)) };
    const option = { text: 'module.publications.include_versions', values, isOn };
    const type = isShown ? 'show-page' : 'hide-page';
    return { type, subject: title, option: others.length ? option : undefined } as const;
  };
  const others = await confirmUntilKnown(injector, readOthers, questionOf, '');
  if (!others) throw new StillEditing();
  return isOn() ? others.map(({ id }) => id) : [];
}

/** Hides or shows pages as they are by now, because somebody may have changed them while the question stood. */
export async function setPagesShown(injector: Injector, pageIds: readonly Id[], isShown: boolean): Promise<void> {
  const client = injector.get(ApiWordpressService);
  for (const id of pageIds) {
    const { page } = await beforeSave(client.getPageNative(id));
    const text = isBuilderPage(page.post_content) ? {} : { content: page.post_content };
    await firstValueFrom(client.updatePage(id, { title: page.post_title, status: statusOf(isShown), ...text }));
  }
}

/** Each list of a language names all versions of its pages. */
async function othersOf(
  pageId: Id,
  client: ApiWordpressService,
  languages: readonly { id: Id }[],
): Promise<ContentPageRecord[]> {
  for (const { id } of languages) {
    const pages = (await beforeSave(client.getAllPages('', id))).map(versionsOf);
    const versions = pages.find((page) => page.some((version) => version.id === pageId));
    if (versions) return versions.filter((version) => version.id !== pageId);
  }
  return [];
}
