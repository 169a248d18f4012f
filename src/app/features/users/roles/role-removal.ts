import type { Injector } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, fullNameOf } from '@core/people';
import type { NameParts } from '@core/people';
import type { Id, RoleCode, UserRecord } from '@core/records';
import type { HeldUser } from '../person/person';
import { userFormsPage } from '../shared/open-dialogs';
import { isPersonItem } from './role-rules';
import type { RoleItem } from './role-rules';

/** Takes a role from somebody, or only what ties it to one team or person. */
export function removeRole(
  injector: Injector,
  userId: Id,
  code: RoleCode,
  item?: RoleItem,
): Observable<unknown> | Promise<unknown> {
  const [apiTeamsService, apiUsersService] = [injector.get(ApiTeamsService), injector.get(ApiUsersService)];
  if (!item) return apiUsersService.deleteUserRole(userId, code);
  if (isPersonItem(item)) return apiUsersService.deleteUserTutor(userId, item.id);
  if (code === 'PLA') return apiTeamsService.deleteTeamPlayer(userId, item.id);
  if (code === 'COA') return apiTeamsService.deleteCoachFromTeam(item.id, userId);
  if (code === 'COO') return apiTeamsService.deleteCoordinatorTeam(item.id, userId);
  return apiTeamsService.removeFavTeam(item.id);
}

/**
 * A child's account is often opened with a parent's address. Whoever reads the mails that go there can still sign in once
 * they are no tutor any more, so the notice leads to the form that changes the address.
 */
export function sharedAddress(tutor: NameParts & Pick<UserRecord, 'email'>, child: HeldUser) {
  const email = emailOf(tutor);
  if (!email || email.toLowerCase() !== emailOf(child).toLowerCase()) return null;
  const values = { person: fullNameOf(child), tutor: fullNameOf(tutor), email };
  const link = userFormsPage(child.username);
  return { text: 'module.user.address_of_tutor', values, link, linkText: 'module.user.change_address' };
}
