import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { leadsOneOf, rolesInClub } from './card-user';
import type { CardUser } from './card-user';

/** Decides whether somebody who is no administrator may see a user. */
@Injectable({ providedIn: 'root' })
export class CardAccess {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);

  /** Accountants edit everybody's data, but see the cards only of those whom they also coach. */
  async seesOnlyForms(user: CardUser): Promise<boolean> {
    if (!this.authService.isAccounting() || this.authService.isAdministrator()) return false;
    // If the platform does not answer, the card says so.
    return !(await this.isCoachOf(user).catch(() => true));
  }

  /** A shared team settles it without a request. Whoever leads a player also sees the player's tutors. */
  async isCoachOf(user: CardUser): Promise<boolean> {
    const me = this.authService.getMe();
    if (!me || !this.authService.isCoachClub()) return false;
    const roles = rolesInClub(user, this.clubsService.getClubId());
    if (roles.includes('PLA') && leadsOneOf(me, ['COA', 'COO'], user.player)) return true;
    if ((await firstValueFrom(this.apiTeamsService.isUserCoachOf(me.id, user.id, true))) === true) return true;
    if (!this.authService.isCoordinatorClub()) return false;
    if (roles.includes('COA') && leadsOneOf(me, ['COO'], user.coach)) return true;
    // Asked about a tutor, the platform may leave out whom the user leads as a player or coach.
    for (const asTutor of [false, true]) {
      if ((await firstValueFrom(this.apiTeamsService.isCoordinatorOf(me.id, user.id, asTutor))) === true) return true;
    }
    return false;
  }
}
