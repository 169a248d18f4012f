import { inject, resource, signal } from '@angular/core';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { defer, firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, Json, TeamMemberRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { editedInForm } from '../person/edited-person';
import { SportPositions } from './sport-positions.service';
import type { MemberRole } from './sport-positions.service';
import { bodyOf, formCoach, formPlayer, noPosition, shownValue, staffPositions } from './sports-fields';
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

interface Membership {
  teamId: Id;
  userId: Id;
  kind: MemberRole;
}

/** A member's data in a team. All teams of a season share a player's measures, so another team's form may change them. */
export function editedMember(membership: () => Membership, options?: { dropsDecimals: boolean }) {
  const apiTeamsService = inject(ApiTeamsService);
  const apiUsersService = inject(ApiUsersService);
  const sportPositions = inject(SportPositions);
  const clubId = inject(ClubsService).getClubId();
  const teammates = signal<readonly TeamMemberRecord[]>([]);
  const read = async () => {
    const { teamId, userId, kind } = membership();
    const roster = await apiTeamsService.getMembers(kind === 'player' ? 'players' : 'coaches', teamId);
    teammates.set(roster.filter(({ id }) => id !== userId));
    return roster.find(({ id }) => id === userId);
  };
  const positions = resource({
    params: membership,
    loader: async ({ params: { teamId, kind } }) => {
      const { sectionId } = await apiTeamsService.getTeam(teamId);
      if (!sectionId && kind === 'coach') return staffPositions;
      return [noPosition, ...(await sportPositions.choicesOf(sectionId, kind))];
    },
  });
  const edited = editedInForm(() => defer(read), {
    needs: positions,
    formOf: (member) => sportsForm(member, membership().kind, options),
    body: (_, form) => form.getRawValue(),
  });
  const save = async (): Promise<Json> => {
    const { teamId, userId, kind } = membership();
    const present = await edited.present();
    const sent = bodyOf(fieldsOf(kind), present, edited.changes());
    return firstValueFrom(
      kind === 'player'
        ? apiUsersService.editInfoUserAsPlayer(clubId, teamId, userId, sent)
        : apiUsersService.editInfoUserAsCoach(clubId, teamId, userId, sent),
    );
  };
  return { ...edited, positions, teammates: teammates.asReadonly(), save };
}
