import { computed, effect, inject, Injector, linkedSignal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { forkJoin, map } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { hasEnded } from '@core/days/seasons';
import { loaded } from '@core/loaded';
import type { Id, RoleCode, SeasonRecord, TeamListEntry, UserRole } from '@core/records';
import { changesRoster, rosterOf } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { checkChosen } from '@shared/forms/check-chosen';
import { itemsOf } from './role-rules';

export const noTeam = '-1';

interface RoleFormOptions {
  sections: () => readonly { id: Id; name: string }[];
  /** The seasons whose teams are offered, once they are known. */
  seasons: () => readonly Pick<SeasonRecord, 'id' | 'title' | 'end'>[] | undefined;
  role?: RoleCode;
  /** The person's roles. A team in which they hold the chosen role cannot be chosen again. */
  held?: readonly UserRole[];
  /** A request may leave the team to the club. */
  isRequest?: boolean;
}

/** Holds the role, section and teams that both role dialogs ask for. `app-role-fields` shows them. */
export function roleForm({ sections, seasons, role: firstRole, held = [], isRequest = false }: RoleFormOptions) {
  const injector = inject(Injector);
  const apiTeamsService = inject(ApiTeamsService);
  const apiUsersService = inject(ApiUsersService);
  const teamService = inject(TeamService);
  const currentClub = inject(ClubsService).getClubId();
  const authService = inject(AuthService);
  const visibility = authService.isAdministrator() ? 'all' : 'true';
  /** A fixed role is that of applicants, whom the office puts on any team. */
  const mayChoose = (teamId: Id) => isRequest || !!firstRole || changesRoster(authService, teamId);

  const group = new FormGroup({
    role: new FormControl(firstRole ?? null, Validators.required),
    /** A player joins one team; coaches and coordinators may join several. */
    teamId: new FormControl<Id | Id[] | null>(null, Validators.required),
  });
  const role = toSignal(group.controls.role.valueChanges, { initialValue: firstRole ?? null });
  const roster = computed(() => rosterOf[role()!]);
  /** Every role starts from the first section. */
  const section = linkedSignal({ source: () => [role(), sections()], computation: () => sections().at(0) });

  /** The name depends on the team's club, which some responses give only on the entry, under either spelling. */
  const choiceOf = ({ team, clubId, ClubId }: TeamListEntry & { clubId?: Id; ClubId?: Id }, code: RoleCode) => ({
    id: team.id,
    name: teamService.getCustomTeamName({ ...team, clubId: team.clubId ?? clubId ?? ClubId }, true),
    blocked: itemsOf(held, code).some(({ id }) => id === team.id),
  });
  const wanted = computed(() => {
    const [code, chosen, sectionId] = [role(), seasons(), section()?.id];
    return code && roster() && chosen?.length && sectionId ? { code, chosen, sectionId } : undefined;
  });
  const readTeams = ({ code, chosen, sectionId }: NonNullable<ReturnType<typeof wanted>>) => {
    // Teams of two seasons may share a name.
    const namesSeason = chosen.length > 1 || chosen.some((season) => hasEnded(season));
    const teamsOf = ({ id, title }: (typeof chosen)[number]) =>
      apiTeamsService.getClubTeams(id, currentClub, visibility, sectionId).pipe(
        map((entries) => entries.map((entry) => ({ ...choiceOf(entry, code), seasonId: id }))),
        map((list) => list.filter((team) => mayChoose(team.id))),
        map((list) => (namesSeason ? list.map((team) => ({ ...team, name: `${team.name} (${title})` })) : list)),
      );
    return forkJoin(chosen.map(teamsOf)).pipe(map((lists) => lists.flat()));
  };
  const teams = rxResource({ params: wanted, stream: ({ params }) => readTeams(params) });
  const teamList = computed(() => loaded(teams) ?? []);
  const teamIds = (): Id[] => [group.value.teamId ?? []].flat().filter((id) => id !== noTeam);

  effect(() => {
    const free = teamList().filter(({ blocked }) => !blocked);
    // A role in a team opens its members' data, so nobody gets one of several teams that was not chosen.
    const only = free.length === 1 ? free[0].id : null;
    const preset = only && role() !== 'PLA' ? [only] : only;
    group.controls.teamId.reset({ value: isRequest ? noTeam : preset, disabled: !free.length });
  });

  return {
    ...{ group, role, roster, sections, section, teams, teamList, teamIds, isRequest },
    /** The season of the chosen team. */
    seasonId: () => teamList().find(({ id }) => teamIds().includes(id))?.seasonId,
    /** A team role cannot be given while no team is free. */
    isBlocked: computed(() => !!roster() && teamList().every(({ blocked }) => blocked)),

    /** Refuses a team that somebody has deleted since it was chosen. Call it before the role is sent. */
    async checkTeams(): Promise<void> {
      const list = wanted();
      if (list && teamIds().length) await checkChosen(injector, group.controls.teamId, readTeams(list));
    },

    /** Returns the request that gives the chosen role. Members keep the number that they have. */
    assign(users: Id | Id[]): ObservableInput<unknown> {
      const kind = roster();
      // Given as a list, not even a single team becomes the current one.
      if (kind) return apiTeamsService.createTeamExistingMember(kind, users, teamIds());
      return role() === 'MEM' ? apiUsersService.createClubMember(users) : apiUsersService.setUserRole(users, role()!);
    },
  };
}
export type RoleForm = ReturnType<typeof roleForm>;
