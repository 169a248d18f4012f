import { computed, Directive, DOCUMENT, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { insideClubSite, isAbsolute, isSafeLink, joinSegments } from '@core/addresses';
import { ClubsService } from '@core/services/clubs.service';

/**
 * Gives an anchor a real `href`, for new tabs, keyboards and crawlers. Takes an internal path without the language
 * prefix, or an external URL, which opens in a new window.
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
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);

  readonly appLink = input.required<string | readonly (string | number)[] | null | undefined>();

  private readonly address = computed(() => {
    const link = this.appLink();
    const text = Array.isArray(link) ? joinSegments(link) : ((link ?? '') as string).trim();
    return insideClubSite(text, this.clubsService.getClubData()?.clubUrl);
  });

  protected readonly isOutside = computed(() => isAbsolute(this.address()));

  protected readonly href = computed(() => {
    const address = this.address();
    if (!address) return null;
    if (this.isOutside()) return isSafeLink(address) ? address : null;
    if (!address.startsWith('#')) return this.globalVars.setLanguageInUrl(address);
    // A bare fragment would be resolved against the base address, which is the home.
    this.router.lastSuccessfulNavigation();
    return this.router.url.split('#')[0] + address;
  });

  protected open(event: MouseEvent): void {
    if (this.isOutside() || !this.href() || event.button || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    const address = this.address();
    if (address.startsWith('#')) this.document.getElementById(address.slice(1))?.scrollIntoView();
    else void this.globalVars.navigate(address);
  }
}
