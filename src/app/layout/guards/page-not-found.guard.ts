import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult, RouterStateSnapshot } from '@angular/router';
import { ClubsService } from '@core/services/clubs.service';
import { LanguageGuard } from './language.guard';
import { Refusal } from './refusal.service';

/** Sends an address that no page has to where it should have led, else to the home. */
@Injectable({ providedIn: 'root' })
export class PageNotFoundGuard implements CanActivate {
  private readonly clubsService = inject(ClubsService);
  private readonly languageGuard = inject(LanguageGuard);
  private readonly refusal = inject(Refusal);

  async canActivate(_route: ActivatedRouteSnapshot, state: RouterStateSnapshot): Promise<GuardResult> {
    const path = state.url.split(/[?#]/)[0];
    console.log(`Page not found: ${path}`);
    if (!this.clubsService.getClubData()) return this.refusal.signIn();
    const language = this.clubsService.getLanguageInUseCode();
    const newUrl = await this.languageGuard.findRedirection(path);
    return this.languageGuard.redirectTo(newUrl ? `/${language}${newUrl}` : this.putRight(path, language));
  }

  private putRight(path: string, language: string): string {
    const [first, second, ...rest] = path.split('/').slice(1);
    // Addresses once named the club: /club/123/team/5.
    if (first === 'club') return ['', language, ...rest].join('/');
    if (first !== language) return `/${language}${path}`;
    if (this.clubsService.getActiveLanguageCodes().includes(second)) return ['', language, ...rest].join('/');
    return `/${language}`;
  }
}
