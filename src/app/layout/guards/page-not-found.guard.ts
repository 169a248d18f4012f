import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult, RouterStateSnapshot } from '@angular/router';
import { splitAddress } from '@core/addresses';
import { ClubsService } from '@core/services/clubs.service';
import { LanguageGuard } from './language.guard';
import { Refusal } from './refusal.service';

/** Redirects an unknown URL to its intended page if there is one, else to the home. */
@Injectable({ providedIn: 'root' })
export class PageNotFoundGuard implements CanActivate {
  private readonly clubsService = inject(ClubsService);
  private readonly languageGuard = inject(LanguageGuard);
  private readonly refusal = inject(Refusal);

  async canActivate(_route: ActivatedRouteSnapshot, state: RouterStateSnapshot): Promise<GuardResult> {
    const [path, queryAndFragment] = splitAddress(state.url);
    console.log(`Page not found: ${path}`);
    if (!this.clubsService.getClubData()) return this.refusal.signIn();
    const language = this.clubsService.getLanguageInUseCode();
    const redirection = await this.languageGuard.findRedirection(state.url);
    if (redirection) return redirection;
    const page = this.pageMeantBy(path, language);
    return this.languageGuard.redirectTo(page ? `/${language}/${page}${queryAndFragment}` : `/${language}`);
  }

  /** The path below the language that a misspelt address stands for. Empty when nothing can be corrected. */
  private pageMeantBy(path: string, language: string): string {
    const segments = path.split('/').slice(1);
    const hasLanguage = segments[0] === language;
    const page = hasLanguage ? segments.slice(1) : segments;
    // Addresses once named the club by its id: /club/123/team/5.
    if (page[0] === 'club' && /^\d+$/.test(page[1] ?? '')) return page.slice(2).join('/');
    if (!hasLanguage) return page.join('/');
    return this.clubsService.getActiveLanguageCodes().includes(page[0]) ? page.slice(1).join('/') : '';
  }
}
