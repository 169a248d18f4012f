import { HttpErrorResponse } from '@angular/common/http';
import { DOCUMENT, inject, Injectable, Injector, RESPONSE_INIT } from '@angular/core';
import { NavigationEnd, RedirectCommand, Router } from '@angular/router';
import type { GuardResult, UrlTree } from '@angular/router';
import { filter, take } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import { pathOf } from '@core/back-history';
import { forbiddenKey, isSessionEnded, sessionEndedKey } from '@core/requests/api-error';
import { AppInitService } from '@core/start/app-init.service';
import { PageAlerts } from '@core/page-alerts';
import { isReplaced } from '@core/page-scripts';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { SessionExpiry } from '@core/services/session-expiry.service';
import { UnderWay } from '@core/requests/running-writes';
import { Unsent } from '@core/requests/unsent';
import { showOutcome } from '@shared/feedback/attempt';
import type { Outcome } from '@shared/feedback/attempt';
import { reloadKeys } from '@shared/feedback/missing-script';
import { isAdminPage } from '../general-layout/page-bars';
import { LanguageGuard } from './language.guard';
import { navigationOf } from './route-parameters';

interface Detour {
  requestedPage?: string;
}

const notFound = 'module.wordpress.page_not_found';

/** Whether the platform failed to respond properly, as opposed to saying that a record is absent or forbidden. */
export const isLoadFailure = (error: unknown): error is HttpErrorResponse =>
  error instanceof HttpErrorResponse && ![400, 403, 404].includes(error.status);

/**
 * Decides what shows in place of a page that cannot open. If another page is open, it stays. A link from outside has no
 * such page and is redirected, so that it does not end on a blank screen.
 */
@Injectable({ providedIn: 'root' })
export class Refusal {
  private readonly router = inject(Router);
  private readonly globalVars = inject(GlobalVars);
  private readonly alerts = inject(PageAlerts);
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly appInitService = inject(AppInitService);
  private readonly languageGuard = inject(LanguageGuard);
  private readonly sessionExpiry = inject(SessionExpiry);
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private readonly response = inject(RESPONSE_INIT, { optional: true });

  /** The person may not see the page. */
  forbidden(): GuardResult {
    // A visitor may be a member who has signed out or whose session has ended.
    if (!this.authService.isLoggedIn()) return this.signIn();
    if (this.keepsPage()) {
      this.explain(forbiddenKey);
      return false;
    }
    return this.unavailable() ?? this.to('/auth/unauthorized');
  }

  /**
   * The page's record could not be read. Pass the error, so that a failure is told apart from an absent record, and a
   * `reason` where there is more to say than that the page does not exist.
   */
  async missing(error?: unknown, reason = notFound): Promise<GuardResult> {
    const isFailure = isLoadFailure(error);
    // Another request would fail as well, perhaps after a long time.
    if (isFailure && !isSessionEnded(error)) return this.failed();
    return this.absent(() => {
      if (isFailure) return this.failed();
      this.explain(reason);
      return this.keepsPage() ? false : this.home();
    });
  }

  /**
   * Refuses what seems absent, unless there is more to say. The session may have ended, and visitors do not see everything:
   * the alert of the open page then offers to sign in. Or the club has named another page in place of a deleted one.
   */
  private async absent(refuse: () => GuardResult): Promise<GuardResult> {
    const navigation = navigationOf(this.router);
    // The start has already signed out whoever comes back after their session has ended.
    const hadEnded = !this.router.navigated && this.sessionExpiry.hasEnded();
    const hasEnded = hadEnded || (await this.apiAuthService.hasSessionEnded());
    const url = this.router.currentNavigation()?.extractedUrl.toString();
    const mayHaveMoved = !hasEnded && url && !isAdminPage(url);
    const redirection = mayHaveMoved ? await this.languageGuard.findRedirection(url) : undefined;
    // The user may have opened another page meanwhile.
    if (navigationOf(this.router) !== navigation) return false;
    if (!hasEnded) return redirection ?? refuse();
    if (!this.keepsPage()) return this.signIn();
    this.explain(sessionEndedKey);
    return false;
  }

  /** The page's category is absent or hidden. A link to it leads to the home, where the alert stays until it is closed. */
  unpublished(): Promise<GuardResult> {
    return this.absent(() => {
      if (!this.response) showOutcome(this.injector, { type: 'danger', mensaje: notFound });
      return this.home();
    });
  }

  /** Stands in for what does not exist. The rendering server keeps the URL, because a redirect would say that it does. */
  home(): UrlTree | RedirectCommand {
    return this.response ? this.underSameUrl('/', 404) : this.to('/');
  }

  /** The page's record or script failed to load. The alert says so, and a reload asks for the same URL again. */
  failed(reason = 'global.state.load_failed'): RedirectCommand | false {
    this.explain(reason);
    if (this.router.navigated && !this.isBetweenPages()) return false;
    // The home itself can fail, and must not redirect to itself for ever.
    const isFallback = this.router.currentNavigation()?.extras.skipLocationChange;
    return isFallback ? false : this.underSameUrl('/');
  }

  /**
   * The script of the page did not arrive, although it was asked for again. If a new version has replaced it, the page opens
   * as a new document, unless something would be lost.
   */
  scriptMissing(address: string): RedirectCommand | false {
    if (!isReplaced()) return this.failed(reloadKeys.partFailed);
    const [{ type }] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    // A first page that has been reloaded does not reload again, or it might do so for ever.
    if (!this.router.navigated && type !== 'reload') this.document.location.reload();
    else if (this.router.navigated && !this.losesByReload()) this.document.location.assign(address);
    else return this.failed(reloadKeys.newVersion);
    return false;
  }

  /** Roles and modules are unknown while the club has failed to load, so that page offers to try again. Else null. */
  unavailable(): RedirectCommand | null {
    return this.appInitService.isUnanswered ? this.underSameUrl('/auth/unavailable') : null;
  }

  /** Asks a member who has left the choice of a club without choosing one to do so, before any page. Else null. */
  withoutClub(): UrlTree | RedirectCommand | null {
    return this.unavailable() ?? (this.lacksClubOnly() ? this.signIn() : null);
  }

  /** Refuses a page that lacks its club or a signed-in user. The page that asks for them then leads to it. */
  signIn(): UrlTree | RedirectCommand {
    const isMember = this.authService.isLoggedIn();
    if (this.appInitService.isUnanswered) return this.underSameUrl(isMember ? '/auth/unavailable' : '/auth/login');
    // On a host of no club, only the browser knows the member's own. With this URL it opens the page that was asked for.
    const mayHaveClub = this.response && !this.clubsService.getClubData();
    return mayHaveClub
      ? new RedirectCommand(this.to('/auth/login'), { skipLocationChange: true })
      : this.inPlaceOfPage(this.lacksClubOnly() ? '/auth/select-club?fromLogin=true' : '/auth/login');
  }

  /** The page is for members. A visitor can sign in there and go on to it. */
  membersOnly(): UrlTree | RedirectCommand {
    const address = '/auth/unauthorized';
    return this.authService.isLoggedIn() ? this.to(address) : this.inPlaceOfPage(address);
  }

  /** The URL that the page shown stands in for, if any. */
  requestedPage(): string | undefined {
    return (this.router.lastSuccessfulNavigation()?.extras.info as Detour | undefined)?.requestedPage;
  }

  to(address: string): UrlTree {
    return this.router.parseUrl(this.globalVars.setLanguageInUrl(address));
  }

  /** Whether something has not been sent, or not wholly. */
  losesByReload(): boolean {
    return this.injector.get(UnderWay).writes.size > 0 || this.injector.get(Unsent).exists();
  }

  /** Shows another page under the requested URL. The status tells crawlers whether to come back later. */
  private underSameUrl(address: string, status: 404 | 503 = 503): RedirectCommand {
    if (this.response) this.response.status = status;
    return new RedirectCommand(this.to(address), { skipLocationChange: true });
  }

  /** Leads to a page that may lead on to the requested one. A URL from outside stays, so that a reload tries it again. */
  private inPlaceOfPage(address: string): UrlTree | RedirectCommand {
    const requestedPage = this.router.currentNavigation()?.finalUrl?.toString();
    // A sign-in leads to the home by itself.
    if (this.response || requestedPage === this.to('/').toString()) return this.to(address);
    const info: Detour = { requestedPage };
    return new RedirectCommand(this.to(address), { info, skipLocationChange: !this.router.navigated });
  }

  private lacksClubOnly(): boolean {
    return (
      !this.clubsService.getClubData() && this.authService.isLoggedIn() && this.authService.getClubIds().length > 0
    );
  }

  /** An open page stays, but not the sign-in page or the choice of a club, which have served their purpose. */
  private keepsPage(): boolean {
    const isEntrance = /\/auth\/(login|select-club)$/.test(pathOf(this.router.url));
    return this.router.navigated && !isEntrance && !this.isBetweenPages();
  }

  /** The former page has been removed, so that nothing is on screen. */
  private isBetweenPages(): boolean {
    return pathOf(this.router.url).endsWith('/auth/logout');
  }

  /** The alert goes with the page that stays. Over the home it stays until it is closed. */
  private explain(mensaje: string): void {
    if (this.response) return;
    const outcome: Outcome = { type: 'danger', mensaje };
    showOutcome(this.injector, outcome);
    if (!this.keepsPage()) return;
    const pages = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    pages.pipe(take(1)).subscribe(() => this.alerts.takeBack(outcome));
  }
}
