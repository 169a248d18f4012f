import { inject, Injectable, RESPONSE_INIT } from '@angular/core';
import { RedirectCommand, Router } from '@angular/router';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult, RouterStateSnapshot, UrlTree } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { anyLanguage, splitAddress } from '@core/addresses';
import { AppInitService } from '@core/start/app-init.service';
import { CatalogueMap } from '@core/services/catalogue-map';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TranslationService } from '@core/services/translation.service';
import { navigationOf } from './route-parameters';

/** Keeps the first segment of every URL equal to the language in use, and applies the club's URL redirections. */
@Injectable({ providedIn: 'root' })
export class LanguageGuard implements CanActivate {
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly translationService = inject(TranslationService);
  private readonly appInitService = inject(AppInitService);
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly router = inject(Router);
  private readonly response = inject(RESPONSE_INIT, { optional: true });

  /** The club's redirections that were followed one after the other, and the navigation that met the last one. */
  private way: { navigation: number; targets: readonly string[] } = { navigation: 0, targets: [] };

  async canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot): Promise<GuardResult> {
    if (this.authService.isLoggedIn()) await this.translationService.loadAllTexts();
    const language = this.clubsService.getLanguageInUseCode();
    const segment = route.params['languageCode'];
    // Every page passes here. The status tells crawlers to come back when the platform answers again.
    if (this.response && this.appInitService.isUnanswered) this.response.status = 503;
    // Without the club's languages, any first segment may be one.
    if (segment === language || this.appInitService.isUnanswered) return true;
    // On a host of no club, the server does not know the member's club either. The browser does.
    if (this.response && !this.clubsService.getClubData() && isAnyLanguage(segment)) return true;
    const page = `/${this.replaceUrl(state.url, language)}`;
    if (segment === anyLanguage) {
      return new RedirectCommand(this.router.parseUrl(page), { skipLocationChange: !!this.response });
    }
    const isLanguage = this.clubsService.getActiveLanguageCodes().includes(segment);
    const redirection = isLanguage ? undefined : await this.findRedirection(state.url);
    return redirection ?? this.redirectTo(page);
  }

  /** "/en/teams/5" with "es" → "es/teams/5" */
  replaceUrl(url: string, languageCode: string): string {
    const [path, rest] = splitAddress(url);
    return [languageCode, ...path.split('/').slice(2)].join('/') + rest;
  }

  /**
   * Where the club leads people from a URL that has no page any more. An old address may differ from another one by its
   * query alone: /index.php?page=3. Any other query is ignored. The router encodes accents and blanks, but a club may have
   * typed its old address either way, and mostly without the language.
   */
  async findRedirection(url: string): Promise<UrlTree | undefined> {
    if (!this.clubsService.getClubData()) return undefined;
    const [path] = splitAddress(url);
    // The token of a mail's link is for its page alone.
    const requested = /[?&]token=/.test(url) ? [path] : [url.split('#')[0], path];
    const addresses = [...requested, ...requested.map((address) => this.withoutLanguage(address))];
    const oldUrls = [...new Set(addresses.flatMap((address) => [decoded(address), address]))];
    const newUrls = await Promise.all(oldUrls.map((oldUrl) => this.newUrlOf(oldUrl)));
    const newUrl = newUrls.find(Boolean);
    if (!newUrl) return undefined;
    const target = `/${this.clubsService.getLanguageInUseCode()}${newUrl}`;
    // The new page may be missing as well, and lead back here.
    return target === url || this.hasLedTo(newUrl) ? undefined : this.redirectTo(target, 301);
  }

  private newUrlOf(oldUrl: string): Promise<string | undefined> {
    return firstValueFrom(this.apiClubConfigService.getClubRedirection(oldUrl)).then(
      (redirection) => redirection.newUrl,
      () => undefined,
    );
  }

  /** Notes a redirection, and returns whether it has already been followed on the way to the page under way. */
  private hasLedTo(newUrl: string): boolean {
    const navigation = navigationOf(this.router)!;
    // Each redirection starts the navigation that comes right after.
    const isFollowing = navigation === this.way.navigation + 1;
    const targets = isFollowing ? this.way.targets : [];
    this.way = { navigation, targets: [...targets, newUrl] };
    return targets.includes(newUrl);
  }

  private withoutLanguage(address: string): string {
    const language = this.clubsService.getActiveLanguageCodes().find((code) => address.startsWith(`/${code}/`));
    return language ? address.slice(language.length + 1) : address;
  }

  /** On the rendering server only the club's own redirections are permanent (301). The others are guesses. */
  redirectTo(address: string, status: 301 | 302 = 302): UrlTree {
    if (this.response && this.clubsService.getClubData()) this.response.status = status;
    return this.router.parseUrl(address);
  }
}

const isAnyLanguage = (segment?: string) => Object.keys(CatalogueMap).some((code) => code.split('-')[0] === segment);

/** An address with a broken code, such as "/100%", stays as it is. */
function decoded(address: string): string {
  try {
    return decodeURI(address);
  } catch {
    return address;
  }
}
