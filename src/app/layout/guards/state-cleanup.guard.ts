import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanDeactivate } from '@angular/router';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';

/** Clears the slot that a route filled, when it is left. */
@Injectable({ providedIn: 'root' })
export class StateCleanupGuard implements CanDeactivate<unknown> {
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly teamService = inject(TeamService);
  private readonly userService = inject(UserService);
  private readonly registrationsRequestsService = inject(RegistrationsRequestsService);

  canDeactivate(_screen: unknown, route: ActivatedRouteSnapshot): boolean {
    const { teamId, username, id, requestId } = route.params;
    const pos: number | undefined = route.data['pos'];
    if (teamId) {
      this.teamService.setData(null, pos);
      this.teamService.setTeamId('-1');
    } else if (username) {
      // Slot 0 belongs to the signed-in person, whoever was looked at there.
      this.userService.setData(pos ? null : this.authService.getMe(), pos);
    } else if (id) {
      this.appService.setData();
    } else if (requestId) {
      // The request of the page being left stays for the one that opens next.
      const held = this.registrationsRequestsService.getData(pos);
      if (held && held.id !== requestId) this.registrationsRequestsService.setData(null, pos);
    }
    return true;
  }
}
