import { signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { StillEditing } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import type { ContentPageRecord, Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { languagesInWords } from '@shared/text/language-names';
import { isBuilderPage } from '../content-page';
import { languageOf, versionsOf } from './page-row';

/**
 * Asks whether the versions of a page in other languages are hidden too: at its address, visitors would get one of them.
 * Returns the ids of those to hide.
 */
export async function versionsToHide(injector: Injector, pageId: Id, title: string): Promise<Id[]> {
  const client = injector.get(ApiWordpressService);
  const languages = injector.get(ClubsService).getClubLanguages();
  const others = languages.length > 1 ? await othersOf(pageId, client, languages) : [];
  const read = ({ id }: ContentPageRecord) => client.getPageNative(id).pipe(map(({ page }) => ({ id, page })));
  const stored = others.length ? await beforeSave(forkJoin(others.map(read))) : [];
  const shown = stored.filter(({ page }) => page.post_status === 'publish');
  if (!shown.length) return [];

  const languageIds = others.filter(({ id }) => shown.some((version) => version.id === id)).map(languageOf);
  const named = languages.filter(({ id }) => languageIds.includes(id));
  const values = { languages: languagesInWords(named, languages, injector.get(TranslateService)) };
  const option = { text: 'module.publications.include_versions', values, isOn: signal(true) };
  if (!(await openConfirmDialog(injector, { type: 'hide-page', subject: title, option }))) throw new StillEditing();
  return option.isOn() ? shown.map(({ id }) => id) : [];
}

/** Hides pages as they are by now, because somebody may have changed them while the question stood. */
export async function hidePages(injector: Injector, pageIds: readonly Id[]): Promise<void> {
  const client = injector.get(ApiWordpressService);
  for (const id of pageIds) {
    const { page } = await beforeSave(client.getPageNative(id));
    const text = isBuilderPage(page.post_content) ? {} : { content: page.post_content };
    await firstValueFrom(client.updatePage(id, { title: page.post_title, status: 'draft', ...text }));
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
