import { isPlatformServer } from '@angular/common';
import { inject, Injectable, PLATFORM_ID } from '@angular/core';
import type { CanActivate, GuardResult } from '@angular/router';
import { environment } from '@environments/environment';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { Refusal } from './refusal.service';

/** The home page needs a club and, in a single-club build, a signed-in user or a forced navigation. */
@Injectable({ providedIn: 'root' })
export class LoginGuard implements CanActivate {
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly refusal = inject(Refusal);
  /** The rendering server knows no session. It only redirects to a single club's home, and the browser decides there. */
  private readonly needsSignIn = environment.isClub && !isPlatformServer(inject(PLATFORM_ID));

  canActivate(): GuardResult {
    const mayPass = !this.needsSignIn || this.authService.isLoggedIn() || this.appService.getForceNavigation();
    const isOpen = !!this.clubsService.getClubData() && mayPass;
    this.appService.setIsPageHome(isOpen);
    this.appService.setForceNavigation(false);
    return isOpen || this.refusal.signIn();
  }
}
