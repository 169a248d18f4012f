import { computed, inject, Injector } from '@angular/core';
import type { Resource, Signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { firstValueFrom, map } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { loaded } from '@core/loaded';
import type { GameRecord, Id } from '@core/records';
import { errorStatus } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { competitionRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { beforeSave } from '@core/requests/before-save';
import { checkChosen } from '@shared/forms/check-chosen';
import { enableWhile } from '@shared/forms/controls';
import { byTitle, withSeasons } from '../option';
import type { MatchEditorData } from '../shared/open-dialogs';
import type { GameForm } from './game-form';

type Choice = FormControl<Id | null>;

export interface GroupPath {
  competitionId: Id;
  phaseId: Id;
  groupId: Id;
}

/**
 * Loads the lists from the organizer down to the teams of a group, each once the choice above it is made. Levels that
 * the opener has preset are skipped. Call it in a field initializer.
 */
export function groupCascade(
  { controls }: GameForm,
  data: MatchEditorData | null,
  edited: Signal<GroupPath | undefined>,
) {
  const injector = inject(Injector);
  const api = inject(ApiCompetitionsService);
  const apiOrganizationsService = inject(ApiOrganizationsService);
  const opensCompetitions = inject(AuthService).hasSomeRole(competitionRoles);

  const chosen = (control: Choice, preset?: Id) => {
    const value = toSignal(control.valueChanges, { initialValue: null });
    return () => preset ?? value() ?? undefined;
  };
  const organizationId = chosen(controls.organizationId, data?.competition?.organizationId);
  const competitionId = chosen(controls.competitionId, data?.competition?.id);
  const phaseId = chosen(controls.phaseId, data?.group?.phaseId);
  const groupId = chosen(controls.groupId, data?.group?.id);

  const readCompetitions = () => api.getOrganizationCompetitions(organizationId()!);
  const readPhases = () => api.getCompetitionPhases(competitionId());
  const readGroups = () => api.getCompetitionPhaseGroups(phaseId()!, competitionId());
  const organizers = rxResource({
    params: () => (data ? undefined : true),
    stream: () => apiOrganizationsService.getOrganizations('private', true),
  });
  const competitions = rxResource({
    params: () => (data ? undefined : organizationId()),
    stream: () => readCompetitions().pipe(map(withSeasons)),
  });
  const phases = rxResource({
    params: () => (data?.group ? undefined : competitionId()),
    stream: () => readPhases().pipe(map(byTitle)),
  });
  const groups = rxResource({
    params: () => (data?.group ? undefined : phaseId()),
    stream: () => readGroups().pipe(map(byTitle)),
  });
  const readTeams = (group: Id) =>
    api
      .getCompetitionPhaseGroupsTeams(group, edited()?.competitionId ?? competitionId(), edited()?.phaseId ?? phaseId())
      .pipe(map((entries) => entries.flatMap(({ team }) => team ?? [])));
  const teams = rxResource({
    params: () => edited()?.groupId ?? groupId(),
    stream: ({ params }) => readTeams(params),
  });

  unlockWith(organizers, 1, controls.organizationId);
  unlockWith(competitions, 1, controls.competitionId);
  unlockWith(phases, 1, controls.phaseId);
  unlockWith(groups, 1, controls.groupId);
  unlockWith(teams, 2, controls.localTeamId, controls.visitorTeamId);

  const steps = [
    { list: competitions, least: 1, text: 'module.competition.no_competitions' },
    { list: phases, least: 1, text: 'module.competition.no_phases_competition' },
    { list: groups, least: 1, text: 'module.competition.no_group_phase' },
    { list: teams, least: 2, text: 'module.games.needs_two_teams' },
  ];
  const levels = [controls.organizationId, controls.competitionId, controls.phaseId, controls.groupId];
  return {
    organizers,
    competitions,
    phases,
    groups,
    teams,
    /** Why the next choice is locked, and to whoever may open it the page where that is changed, unless it lies behind the dialog. */
    lack: computed((): Message | undefined => {
      const text = steps.find(
        ({ list, least }) => (loaded<unknown[] | undefined>(list)?.length ?? least) < least,
      )?.text;
      if (!text || !opensCompetitions || (data && groupId() === data.group?.id)) return text;
      const ids = [organizationId(), competitionId(), groupId()].filter((id) => id !== undefined);
      return { text, link: ['/admin/competitions', ...ids].join('/'), linkText: 'module.competition.show_competition' };
    }),
    /** Returns where a new game goes, or null while that is incomplete or the group lacks two teams. */
    place() {
      const [organization, group] = [organizationId(), groupId()];
      return organization && group && controls.localTeamId.enabled
        ? { organizationId: organization, groupId: group }
        : null;
    },
    /** Refuses a choice that somebody has deleted since its list was loaded, such as a team taken out of the group. */
    async checkChoices(): Promise<void> {
      const present = await beforeSave(readTeams(groupId()!)).catch(async (error: unknown) => {
        // Something above the teams is gone, but the platform does not say what.
        if (errorStatus(error) !== 404) throw error;
        await checkChosen(injector, controls.competitionId, readCompetitions());
        await checkChosen(injector, controls.phaseId, readPhases());
        await checkChosen(injector, controls.groupId, readGroups());
        throw error;
      });
      try {
        for (const side of [controls.localTeamId, controls.visitorTeamId]) await checkChosen(injector, side, [present]);
      } finally {
        teams.set(present);
      }
    },
    /** Empties the choices below a changed one, which belong to what was chosen before. */
    clearBelow(changed: Choice): void {
      const below = [...levels.slice(levels.indexOf(changed) + 1), controls.localTeamId, controls.visitorTeamId];
      for (const control of below) control.reset({ value: null, disabled: true });
    },
  };
}

/** Returns the ids above a game's group. If the game does not name its phase, the phases are searched one by one. */
export async function groupPathOf(game: GameRecord, api: ApiCompetitionsService): Promise<GroupPath | undefined> {
  const { competitionId, groupId } = game;
  const phaseId = game.group?.phaseId ?? game.phaseId;
  if (phaseId) return { competitionId, phaseId, groupId };
  for (const phase of await firstValueFrom(api.getCompetitionPhases(competitionId))) {
    const groups = await firstValueFrom(api.getCompetitionPhaseGroups(phase.id, competitionId));
    if (groups.some(({ id }) => id === groupId)) return { competitionId, phaseId: phase.id, groupId };
  }
  return undefined;
}

function unlockWith(list: Resource<unknown[] | undefined>, minimum: number, ...choices: Choice[]): void {
  for (const choice of choices) enableWhile(choice, () => (loaded(list)?.length ?? 0) >= minimum);
}
