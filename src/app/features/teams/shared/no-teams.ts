import { inject } from '@angular/core';
import type { Message } from '@core/api-error';
import { AuthService } from '@core/services/auth.service';

/** What the choice of a team says if there is none. Only administrators are led to the form that adds one. */
export function noTeamsNotice(text = 'module.teams.no_teams_season'): Message {
  const link = inject(AuthService).isAdministrator() && { link: '/admin/teams/add', linkText: 'module.teams.new_team' };
  return { text, ...link };
}
