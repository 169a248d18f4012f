/*
 * Builds the form for a member's data and ties it to loading and saving. `editedMember` finds the
 * person in the team's roster, fills the form through `shownValues`, and on saving has `bodyOf`
 * turn the values back into the stored structure. It calls `inject`, so it must run in an
 * injection context, where `SportPositions` is provided.
 */
import { inject, resource, signal } from '@angular/core';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, TeamMemberRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { onceChanged } from '@shared/forms/controls';
import { recordForm } from '@shared/forms/record-form';
import { SportPositions } from './sport-positions.service';
import type { MemberRole } from './sport-positions.service';
import { bodyOf, formCoach, formPlayer, noPosition, shownValues, staffPositions } from './sports-fields';
import type { FieldValue, SportsField } from './sports-fields';

export const fieldsOf = (kind: MemberRole): readonly SportsField[] => (kind === 'player' ? formPlayer : formCoach);

/** It has the fields of a player, among which are those of a coach. */
export function sportsForm({ dropsDecimals = false } = {}) {
  const controlOf = ({ key, pattern, decimalPattern }: SportsField) => {
    // With `dropsDecimals`, a height of 180.5 passes, and `bodyOf` later cuts it to 180; otherwise
    // it is refused. Weight has no `decimalPattern` and keeps its one rule in both forms.
    const rule = (dropsDecimals && decimalPattern) || pattern;
    return [key, new FormControl<FieldValue>(null, rule ? onceChanged(Validators.pattern(rule)) : [])];
  };
  // Only a player's fields get controls, so a key added to `formCoach` alone would have none.
  return new FormRecord<FormControl<FieldValue>>(Object.fromEntries(formPlayer.map(controlOf)));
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
    // The roster serves two purposes: the person's own record is returned for the form, and the
    // others become `teammates`. For somebody who is not in it, `read` returns undefined.
    const roster = await apiTeamsService.getMembers(kind === 'player' ? 'players' : 'coaches', teamId);
    teammates.set(roster.filter(({ id }) => id !== userId));
    return roster.find(({ id }) => id === userId);
  };
  const positions = resource({
    params: membership,
    loader: async ({ params: { teamId, kind } }) => {
      const { sectionId } = await apiTeamsService.getTeam(teamId);
      // A coach without a section chooses from the fixed staff positions. A player without one
      // gets `noPosition` alone, as `choicesOf` returns an empty list.
      if (!sectionId && kind === 'coach') return staffPositions;
      return [noPosition, ...(await sportPositions.choicesOf(sectionId, kind))];
    },
  });
  const form = sportsForm(options);
  const editor = recordForm('person', {
    load: read,
    needs: positions,
    form,
    values: (member: TeamMemberRecord) => shownValues(member, fieldsOf(membership().kind)),
  });
  const save = () =>
    editor.save((values, present) => {
      const { teamId, userId, kind } = membership();
      // The form has all of a player's controls, but only the fields of the kind are sent.
      // `present` lets `bodyOf` return unchanged values exactly as they are stored.
      const sent = bodyOf(fieldsOf(kind), present!, values);
      return kind === 'player'
        ? apiUsersService.editInfoUserAsPlayer(clubId, teamId, userId, sent)
        : apiUsersService.editInfoUserAsCoach(clubId, teamId, userId, sent);
    });
  // `save` must follow the spread, as it replaces the editor's own `save`, which expects a
  // callback.
  return { ...editor, form, positions, teammates: teammates.asReadonly(), save };
}
