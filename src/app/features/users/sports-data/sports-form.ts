import { inject } from '@angular/core';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, Json, TeamMemberRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import type { MemberRole } from './sport-positions.service';
import { bodyOf, formCoach, formPlayer, shownValue } from './sports-fields';
import type { FieldValue, SportsField } from './sports-fields';

export const fieldsOf = (kind: MemberRole): readonly SportsField[] => (kind === 'player' ? formPlayer : formCoach);

export function sportsForm(member: TeamMemberRecord, kind: MemberRole, { dropsDecimals = false } = {}) {
  const controlOf = (field: SportsField) => {
    const stored = shownValue(member, field);
    const pattern = (dropsDecimals && field.decimalPattern) || field.pattern;
    // A stored value that breaks the pattern must not block changes to other fields.
    const validator = (control: AbstractControl) =>
      pattern && control.value !== stored ? Validators.pattern(pattern)(control) : null;
    return new FormControl<FieldValue>(stored, validator);
  };
  return new FormRecord(Object.fromEntries(fieldsOf(kind).map((field) => [field.key, controlOf(field)])));
}
export type SportsForm = ReturnType<typeof sportsForm>;

/** Returns the function that saves a member's data in a team. */
export function sportsSaver() {
  const apiTeamsService = inject(ApiTeamsService);
  const apiUsersService = inject(ApiUsersService);
  const clubId = inject(ClubsService).getClubId();
  return async (teamId: Id, member: TeamMemberRecord, kind: MemberRole, form: SportsForm): Promise<Json> => {
    const changed = Object.entries(form.controls).filter(([, control]) => control.dirty);
    const changes = Object.fromEntries(changed.map(([key, { value }]) => [key, value]));
    // All teams of a season share a player's measures, which may have been changed in another team's form meanwhile.
    const roster = await apiTeamsService.getMembers(kind === 'player' ? 'players' : 'coaches', teamId);
    const sent = bodyOf(fieldsOf(kind), roster.find(({ id }) => id === member.id) ?? member, changes);
    return firstValueFrom(
      kind === 'player'
        ? apiUsersService.editInfoUserAsPlayer(clubId, teamId, member.id, sent)
        : apiUsersService.editInfoUserAsCoach(clubId, teamId, member.id, sent),
    );
  };
}
