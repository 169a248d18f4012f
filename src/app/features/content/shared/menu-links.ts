import { InjectionToken } from '@angular/core';
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import { PageAlerts } from '@core/page-alerts';
import type { ContentMenuItem, Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { showOutcome } from '@shared/feedback/attempt';
import type { Outcome } from '@shared/feedback/attempt';
import { kindOf, lastSegment, menuName } from '../menu/menu-item';

type LinkRule = (item: ContentMenuItem) => boolean;

interface LinkWarning {
  links: readonly ContentMenuItem[];
  outcome: Outcome;
}

/** The latest warning, which no longer holds once visitors can open the same again. */
const LATEST = new InjectionToken('LATEST', {
  factory: () => ({ warning: Promise.resolve<LinkWarning | null>(null) }),
});

/** The platform keeps menu links to what an editor has hidden, which would lead visitors to an error. */
async function warnIfLinked(injector: Injector, leadsThere: LinkRule): Promise<LinkWarning | null> {
  const client = injector.get(ApiWordpressService);
  const languages = injector.get(ClubsService).getClubLanguages();
  const menus = forkJoin(languages.map(({ id }) => client.getAdminMenu({ menu: menuName }, id)));
  // The change itself is done, so a menu that cannot be read is no failure of it.
  const items = await firstValueFrom(menus.pipe(map((all) => all.flat()))).catch(() => []);
  const links = items.filter((item) => item.post_status === 'publish' && leadsThere(item));
  if (!links.length) return null;
  const { type, mensaje: before } = injector.get(PageAlerts);
  // The warning replaces what the page alert has just said of the change, which the user may not have read yet.
  const done = type === 'success' && typeof before === 'string' ? [before] : [];
  const translate = injector.get(TranslateService);
  const mensaje = {
    text: [...done, 'module.wordpress.still_in_menu'].map((text) => translate.instant(text)).join(' '),
    link: '/admin/content/menu/list',
    linkText: 'global.navigation.menu',
  };
  const outcome = { type: 'warning', mensaje, isRemark: true } as const;
  showOutcome(injector, outcome);
  return { links, outcome };
}

async function checkLinks(injector: Injector, isVisible: boolean, leadsThere: LinkRule): Promise<void> {
  const latest = injector.get(LATEST);
  if (!isVisible) {
    latest.warning = warnIfLinked(injector, leadsThere);
    return;
  }
  const warning = await latest.warning;
  if (warning?.links.every(leadsThere)) injector.get(PageAlerts).takeBack(warning.outcome);
}

/** Call it when visitors can no longer open the pages, or can open them again. */
export const checkPageLinks = (injector: Injector, pageIds: readonly Id[], isVisible: boolean): Promise<void> =>
  checkLinks(injector, isVisible, (item) => kindOf(item) === 'page' && pageIds.includes(String(item.object_id)));

/** Call it when visitors can no longer open the news categories, or can open them again. */
export const checkCategoryLinks = (injector: Injector, slugs: readonly string[], isVisible: boolean): Promise<void> =>
  checkLinks(injector, isVisible, (item) => kindOf(item) === 'category' && slugs.includes(lastSegment(item.url)));
