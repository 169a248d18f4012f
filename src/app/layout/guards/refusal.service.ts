import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { UrlTree } from '@angular/router';
import { GlobalVars } from '../../../globals/globals.variable';
import { AuthService } from '../../core/services/auth.service';

/**
 * What a refused page shows instead. While another page is open it simply stays; a link opened from outside has none,
 * and must not end on a white page.
 */
@Injectable({ providedIn: 'root' })
export class Refusal {
  private readonly router = inject(Router);
  private readonly globalVars = inject(GlobalVars);
  private readonly authService = inject(AuthService);

  /** The person may not see the page. */
  forbidden(): boolean | UrlTree {
    if (this.router.navigated) return false;
    return this.to(this.authService.isLoggedIn() ? '/auth/unauthorized' : '/auth/login');
  }

  /** What the page is about could not be read. */
  missing(): boolean | UrlTree {
    return this.router.navigated ? false : this.to('/');
  }

  to(address: string): UrlTree {
    return this.router.parseUrl(this.globalVars.setLanguageInUrl(address));
  }
}
