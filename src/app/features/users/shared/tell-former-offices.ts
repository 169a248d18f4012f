import type { Injector } from '@angular/core';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiUsersService } from '@communications/api-users.service';
import { loadSeasons } from '@communications/seasons-resource';
import { fullNameOf } from '@core/people';
import type { NameParts } from '@core/people';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { showOutcome } from '@shared/feedback/attempt';
import { formerOffices, itemName } from '../roles/role-rules';

/**
 * Call it after somebody has been taken out of a team. Coaches and coordinators often still hold that office in last
 * season's team, which opens the admin area to them. The notice names those teams, and leads administrators to where they
 * can end that.
 */
export async function tellFormerOffices(
  injector: Injector,
  person: NameParts & { id: Id; username: string },
): Promise<void> {
  const read = [
    injector.get(ApiUsersService).getUserRoles(person.id, '-1', '', false),
    loadSeasons(injector.get(ApiSeasonsService)),
  ] as const;
  const [held, seasons] = await Promise.all(read).catch(() => []);
  if (!held || !seasons) return;
  const ownSeasons = (seasons.own ?? []).map(({ id }) => id);
  const teams = formerOffices(held, ownSeasons).map(({ team }) => {
    const season = seasons.all.find(({ id }) => id === team.seasonId);
    return season ? `${itemName(team)} (${season.title})` : itemName(team);
  });
  if (!teams.length) return;
  showOutcome(injector, {
    type: 'warning',
    mensaje: {
      text: 'module.user.access_left',
      values: { person: fullNameOf(person), teams: teams.join(', ') },
      ...(injector.get(AuthService).isClubAdministrator() && {
        link: `/admin/users/database/full?user=${encodeURIComponent(person.username)}`,
        linkText: 'global.user_navigation.roles_and_teams',
      }),
    },
  });
}
