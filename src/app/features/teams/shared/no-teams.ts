import { computed, inject } from '@angular/core';
import type { Signal } from '@angular/core';
import type { Message } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';

/** What the choice of a team says if there is none. Only administrators are led to the form that adds one. */
export function noTeamsNotice(text = 'module.teams.no_teams_season'): Message {
  const link = inject(AuthService).isAdministrator() && { link: '/admin/teams/add', linkText: 'module.teams.new_team' };
  return { text, ...link };
}

/** What a team without players says. Whoever may add some is led to its roster. */
export function noPlayersNotice(teamId: () => Id | undefined): Signal<Message> {
  const authService = inject(AuthService);
  const mayAdd = authService.isAdministrator() || authService.isCoordinator();
  return computed(() => {
    const link = mayAdd && { link: `/admin/teams/list/${teamId()}/roster`, linkText: 'module.teams.add_player' };
    return { text: 'module.calendar.attendance.no-players-found', ...link };
  });
}
