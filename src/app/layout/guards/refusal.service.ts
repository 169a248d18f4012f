import { inject, Injectable, RESPONSE_INIT } from '@angular/core';
import { RedirectCommand, Router } from '@angular/router';
import type { UrlTree } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AppInitService } from '@core/app-init.service';
import { AuthService } from '@core/services/auth.service';

/**
 * What a refused page shows instead. While another page is open it simply stays; a link opened from outside has none,
 * and must not end on a white page.
 */
@Injectable({ providedIn: 'root' })
export class Refusal {
  private readonly router = inject(Router);
  private readonly globalVars = inject(GlobalVars);
  private readonly authService = inject(AuthService);
  private readonly appInitService = inject(AppInitService);
  private readonly response = inject(RESPONSE_INIT, { optional: true });

  /** The person may not see the page. */
  forbidden(): boolean | UrlTree {
    if (this.router.navigated) return false;
    return this.to(this.authService.isLoggedIn() ? '/auth/unauthorized' : '/auth/login');
  }

  /** What the page is about could not be read. */
  missing(): boolean | UrlTree {
    return this.router.navigated ? false : this.to('/');
  }

  /**
   * There is no club, or nobody is signed in where that is needed. While the platform does not answer, the sign-in shows
   * under the address that was asked for, so that the next load tries again.
   */
  signIn(): UrlTree | RedirectCommand {
    const page = this.to('/auth/login');
    if (!this.appInitService.isUnanswered) return page;
    // Tells crawlers to come back.
    if (this.response) this.response.status = 503;
    return new RedirectCommand(page, { skipLocationChange: true });
  }

  to(address: string): UrlTree {
    return this.router.parseUrl(this.globalVars.setLanguageInUrl(address));
  }
}
