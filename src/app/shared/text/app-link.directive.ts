import { computed, Directive, inject, input } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { insideClubSite, isSafeLink, joinSegments } from '@core/addresses';
import { ClubsService } from '@core/services/clubs.service';

/**
 * A real link (new tab, keyboard, crawler) to a page of the application, written without its language, or to anywhere
 * else: other sites open in a window of their own.
 */
@Directive({
  selector: 'a[appLink]',
  host: {
    '[attr.href]': 'href()',
    '[attr.target]': 'isOutside() ? "_blank" : null',
    '[attr.rel]': 'isOutside() ? "noopener" : null',
    '(click)': 'open($event)',
  },
})
export class AppLinkDirective {
  private readonly globalVars = inject(GlobalVars);
  private readonly clubsService = inject(ClubsService);

  readonly appLink = input.required<string | readonly (string | number)[] | null | undefined>();

  private readonly address = computed(() => {
    const link = this.appLink();
    const text = Array.isArray(link) ? joinSegments(link) : ((link ?? '') as string).trim();
    return insideClubSite(text, this.clubsService.getClubData()?.clubUrl);
  });

  protected readonly isOutside = computed(() => /^([a-z][a-z0-9+.-]*:|\/\/)/i.test(this.address()));

  protected readonly href = computed(() => {
    const address = this.address();
    if (!address) return null;
    if (this.isOutside()) return isSafeLink(address) ? address : null;
    return this.globalVars.setLanguageInUrl(address);
  });

  protected open(event: MouseEvent): void {
    if (this.isOutside() || !this.href() || event.button || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    void this.globalVars.navigate(this.address());
  }
}
