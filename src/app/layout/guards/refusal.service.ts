import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, Injector, RESPONSE_INIT } from '@angular/core';
import { NavigationEnd, RedirectCommand, Router } from '@angular/router';
import type { GuardResult, UrlTree } from '@angular/router';
import { filter, take } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { AppInitService } from '@core/app-init.service';
import { AuthService } from '@core/services/auth.service';
import { showFailure } from '@shared/feedback/attempt';

const loadFailed = 'global.state.load_failed';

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
  private readonly authService = inject(AuthService);
  private readonly appInitService = inject(AppInitService);
  private readonly injector = inject(Injector);
  private readonly response = inject(RESPONSE_INIT, { optional: true });

  /** The person may not see the page. */
  forbidden(): GuardResult {
    if (this.router.navigated) return false;
    if (!this.authService.isLoggedIn()) return this.signIn();
    return this.unavailable() ?? this.to('/auth/unauthorized');
  }

  /** The page's record could not be read. Pass the error, so that a failure is told apart from an absent record. */
  missing(error?: unknown): GuardResult {
    if (isLoadFailure(error)) return this.failed();
    return this.router.navigated ? false : this.to('/');
  }

  /** The page's record or script failed to load. The alert says so, and a reload asks for the same URL again. */
  failed(): RedirectCommand | false {
    if (!this.response) showFailure(this.injector, loadFailed);
    if (this.router.navigated) {
      this.clearAlertOnNextPage();
      return false;
    }
    // The home itself can fail, and must not redirect to itself for ever.
    const isFallback = this.router.currentNavigation()?.extras.skipLocationChange;
    return isFallback ? false : this.underSameUrl('/');
  }

  /** Roles and modules are unknown while the club has failed to load, so that page offers to try again. Else null. */
  unavailable(): RedirectCommand | null {
    return this.appInitService.isUnanswered ? this.underSameUrl('/auth/unavailable') : null;
  }

  /** There is no club, or nobody is signed in where that is needed. */
  signIn(): UrlTree | RedirectCommand {
    return this.appInitService.isUnanswered ? this.underSameUrl('/auth/login') : this.to('/auth/login');
  }

  to(address: string): UrlTree {
    return this.router.parseUrl(this.globalVars.setLanguageInUrl(address));
  }

  /** On the rendering server, tells crawlers to come back later. */
  markUnavailable(): void {
    if (this.response) this.response.status = 503;
  }

  /** Shows another page but keeps the requested URL in the address bar. */
  private underSameUrl(address: string): RedirectCommand {
    this.markUnavailable();
    return new RedirectCommand(this.to(address), { skipLocationChange: true });
  }

  private clearAlertOnNextPage(): void {
    const { alerts } = this.globalVars;
    const pages = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    pages.pipe(take(1)).subscribe(() => {
      if (alerts.mensaje === loadFailed) alerts.mensaje = '';
    });
  }
}
