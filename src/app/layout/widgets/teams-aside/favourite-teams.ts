import { inject, Injector, linkedSignal } from '@angular/core';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { openLoginDialog, rebuildPage } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';

declare module '@core/services/team.service' {
  interface TeamEvents {
    /** Keeps the star of a team page and the stars of the side list in step. */
    favouriteChanged: { teamId: Id; isFavourite: boolean };
  }
}

export interface FavouriteTeams {
  has(teamId: Id): boolean;
  /** Follows or unfollows a team. A visitor signs in first, and the page is then rebuilt for them. */
  toggle(teamId: Id): Promise<void>;
}

/** Holds the state of a screen's stars. `loaded` returns the ids that the API has reported. */
export function favouriteTeams(loaded: () => readonly Id[] | undefined): FavouriteTeams {
  const apiTeamsService = inject(ApiTeamsService);
  const appService = inject(AppService);
  const authService = inject(AuthService);
  const injector = inject(Injector);
  const teamService = inject(TeamService);
  const ids = linkedSignal(() => loaded() ?? []);
  const beingSaved = new Set<Id>();

  teamService.subscribe('favouriteChanged', ({ teamId, isFavourite }) =>
    ids.update((present) => (isFavourite ? [...present, teamId] : present.filter((id) => id !== teamId))),
  );

  /** The star changes at once, and changes back if the request fails. */
  async function save(teamId: Id): Promise<void> {
    if (beingSaved.has(teamId)) return;
    beingSaved.add(teamId);
    const isFavourite = !ids().includes(teamId);
    teamService.broadcast('favouriteChanged', { teamId, isFavourite });
    const saving = isFavourite ? apiTeamsService.favTeam(teamId) : apiTeamsService.removeFavTeam(teamId);
    if (!(await attempt(injector, saving)))
      teamService.broadcast('favouriteChanged', { teamId, isFavourite: !isFavourite });
    beingSaved.delete(teamId);
  }

  async function toggle(teamId: Id): Promise<void> {
    if (authService.isLoggedIn()) return save(teamId);
    if (!(await openLoginDialog(injector))) return;
    await save(teamId);
    appService.setForceNavigation(true);
    appService.broadcast('logout', {});
    await rebuildPage(injector);
  }

  return { has: (teamId) => ids().includes(teamId), toggle };
}
