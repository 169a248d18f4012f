import { inject, Injectable } from '@angular/core';
import type { CanActivate, GuardResult } from '@angular/router';
import { environment } from '@environments/environment';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { Refusal } from './refusal.service';

/** The home needs a club and, in a single-club build, a signed-in person or a forced navigation. */
@Injectable({ providedIn: 'root' })
export class LoginGuard implements CanActivate {
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly refusal = inject(Refusal);

  canActivate(): GuardResult {
    const mayPass = !environment.isClub || this.authService.isLoggedIn() || this.appService.getForceNavigation();
    const isOpen = !!this.clubsService.getClubData() && mayPass;
    this.appService.setIsPageHome(isOpen);
    this.appService.setForceNavigation(false);
    return isOpen || this.refusal.signIn();
  }
}
