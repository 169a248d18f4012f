import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { PageAlerts } from '@core/page-alerts';
import type { ContentMenuItem, Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { showOutcome } from '@shared/feedback/attempt';
import { kindOf, lastSegment, menuName } from '../menu/menu-item';

/** The platform keeps menu links to what an editor has hidden, which would lead visitors to an error. */
async function warnIfLinked(injector: Injector, leadsThere: (item: ContentMenuItem) => boolean): Promise<void> {
  const client = injector.get(ApiWordpressService);
  const languages = injector.get(ClubsService).getClubLanguages();
  const menus = forkJoin(languages.map(({ id }) => client.getAdminMenu({ menu: menuName }, id)));
  // The change itself is done, so a menu that cannot be read is no failure of it.
  const items = await firstValueFrom(menus.pipe(map((all) => all.flat()))).catch(() => []);
  if (!items.some((item) => item.post_status === 'publish' && leadsThere(item))) return;
  const { type, mensaje: before } = injector.get(PageAlerts);
  // The warning replaces what the page alert has just said of the change, which the user may not have read yet.
  const done = type === 'success' && typeof before === 'string' ? [before] : [];
  const translate = injector.get(TranslateService);
  const mensaje = {
    text: [...done, 'module.wordpress.still_in_menu'].map((text) => translate.instant(text)).join(' '),
    link: '/admin/content/menu/list',
    linkText: 'global.navigation.menu',
  };
  showOutcome(injector, { type: 'warning', mensaje });
}

/** Call it when visitors can no longer open the page. */
export const warnOfPageLinks = (injector: Injector, pageId: Id): Promise<void> =>
  warnIfLinked(injector, (item) => kindOf(item) === 'page' && String(item.object_id) === pageId);

/** Call it when visitors can no longer open the news categories. */
export const warnOfCategoryLinks = (injector: Injector, slugs: readonly string[]): Promise<void> =>
  warnIfLinked(injector, (item) => kindOf(item) === 'category' && slugs.includes(lastSegment(item.url)));
