/*
 * Turns club data and the site menu into the entries and social links to draw, and steers the
 * native popovers that serve as submenus. Hovering, clicking and following a link all act on the
 * same `popover` elements. `pointedMenu` ties hovering to clicking: entering with the mouse sets
 * it, and leaving or the next click clears it.
 */
import { Component, computed, DOCUMENT, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { environment } from '@environments/environment';
import { profileAddress } from '@core/addresses';
import type { TopMenuEntry } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ScrollStripComponent } from '@shared/scroll-strip.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { decodeHTML } from '@shared/text/decode-html';
import { currentAddress } from '../navigation/current-address';
import { EmptyMenuComponent } from '../site-menu/admin/empty-menu.component';
import { SiteMenu } from '../site-menu/site-menu.service';

/** Shows the club's site menu in one line, which scrolls if it overflows, and the club's social links. */
@Component({
  selector: 'app-menu-strip',
  imports: [AppLinkDirective, EmptyMenuComponent, ScrollStripComponent, TranslatePipe],
  templateUrl: './menu-strip.component.html',
  styleUrl: './menu-strip.component.scss',
  host: { '(click)': 'onClick($event)' },
})
export class MenuStripComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  protected readonly siteMenu = inject(SiteMenu);
  private readonly document = inject(DOCUMENT);
  private readonly address = currentAddress();

  protected readonly entries = computed(() => shown(this.siteMenu.entries(), this.document));
  protected readonly networks = computed(() => {
    const club = this.clubsService.getClubData();
    const { twitter, facebook, instagram } = environment.outside;
    // A network without an address drops out of the list, so the result may be empty, for instance
    // while there is no club data.
    return [
      { name: 'Twitter', icon: 'x-twitter', url: profileAddress(club?.twitterUrl, `${twitter}/`) },
      { name: 'Facebook', icon: 'facebook', url: profileAddress(club?.facebookUrl, `${facebook}/`) },
      { name: 'Instagram', icon: 'instagram', url: profileAddress(club?.instagramUrl, `${instagram}/`) },
      {
        name: 'YouTube',
        icon: 'youtube',
        url: profileAddress(club?.youtubeUrl, `${environment.video.sites.youtube}/@`),
      },
    ].filter(({ url }) => url);
  });

  /** The submenu that was opened by hovering. */
  private pointedMenu: HTMLElement | null = null;

  protected isCurrent(url: string): boolean {
    // Only the path counts: `/es/news?page=2#top` is cut to `/es/news`. The match is exact, so
    // `/es/news/7` does not mark the entry for `/es/news`.
    return this.globalVars.setLanguageInUrl(url) === this.address().split(/[?#]/)[0];
  }

  protected point(event: PointerEvent): void {
    // A tap also sends enter and leave events. Without this check it would open the submenu as if
    // by hovering and change what the click that follows does.
    if (event.pointerType !== 'mouse') return;
    const menu = (event.currentTarget as HTMLElement).querySelector<HTMLElement>('[popover]');
    const isOver = event.type === 'pointerenter';
    // The argument forces the state, so entering an open submenu leaves it open instead of
    // toggling it shut.
    menu?.togglePopover(isOver);
    this.pointedMenu = isOver ? menu : null;
  }

  /** A followed link closes its submenu. An entry whose address is only a fragment has no page, and opens its own. */
  protected onClick({ target }: Event): void {
    // The click may land on an icon or text inside the link, so the link is looked up from the
    // target.
    const link = (target as Element).closest('a');
    link?.closest<HTMLElement>('[popover]')?.hidePopover();
    if (link?.matches('.pageless')) link.parentElement?.querySelector<HTMLElement>('[popover]')?.togglePopover(true);
  }

  /** The first click on a submenu opened by hovering leaves it open. */
  protected keepOpen(event: Event): void {
    if (this.pointedMenu) event.preventDefault();
    this.pointedMenu = null;
  }
}

/**
 * Hidden entries go before their children are visited, so a hidden parent takes its whole submenu
 * along. Entries are copied, which leaves the service's records with their encoded titles: `A
 * &amp; B` becomes `A & B` only in the copy.
 */
function shown(entries: readonly TopMenuEntry[], document: Document): TopMenuEntry[] {
  return entries
    .filter(({ show }) => show)
    .map((entry) => ({
      ...entry,
      title: decodeHTML(entry.title, document),
      children: shown(entry.children, document),
    }));
}
