import { computed, inject } from '@angular/core';
import type { Signal } from '@angular/core';
import { defer, map } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { underSections } from '@core/team-sections';
import type { MirroredQuery } from '../mirror-query';
import { byTitle } from '../option';
import { injectStandingsRule } from '../shared/standings-rule';
import { choiceList } from './choice-list';
import type { ChoiceList } from './choice-list';

/** Returns the id that the URL named under a key, until the visitor makes a choice. */
export type Linked = (key: string) => () => Id | undefined;

/** The selects that lead from a season to one group. */
export interface StandingsChoices {
  /** `label` is a catalogue key or a fixed text. */
  selects: { label: string; choice: ChoiceList; alwaysShown?: boolean }[];
  /** Whether the season has any competition or team. */
  hasData: Signal<boolean>;
  shown: Signal<{ group: { id: Id }; phase: { id: Id; type?: string; competitionId: Id } } | undefined>;
  /** The team whose standings were asked for. */
  team?: ChoiceList['chosen'];
  /** The text for a choice that leads to no group. */
  noGroupText: string;
  query: Signal<MirroredQuery>;
}

/** Organizers and federations browse their competitions, phases and groups. */
export function choicesByCompetition(seasonId: Signal<Id | undefined>, linked: Linked): StandingsChoices {
  const api = inject(ApiCompetitionsService);
  const apiOrganizationsService = inject(ApiOrganizationsService);
  const isFed = inject(ClubsService).isType(['FED']);
  const isPublic = injectStandingsRule();

  const organizer = choiceList(
    'organizer',
    () => isFed || undefined,
    () => apiOrganizationsService.getFederationOrganizations(),
    linked('organizer'),
  );
  const competition = choiceList(
    'competition',
    () => {
      const [season, owner] = [seasonId(), organizer.chosen()];
      return season && (owner || !isFed) ? { season, owner } : undefined;
    },
    ({ season, owner }) =>
      (owner ? api.getOrganizationCompetitions(owner.id, undefined, season) : api.getCompetitions(true, season)).pipe(
        map((competitions) => competitions.filter(isPublic)),
      ),
    linked('competition'),
  );
  const phase = choiceList(
    'phase',
    competition.chosen,
    ({ id }) => api.getCompetitionPhases(id).pipe(map(byTitle)),
    linked('phase'),
  );
  const group = choiceList(
    'group',
    phase.chosen,
    ({ id, competitionId }) => api.getCompetitionPhaseGroups(id, competitionId).pipe(map(byTitle)),
    linked('group'),
  );

  return {
    selects: [
      // An organizer without competitions must not hide the way to the others.
      ...(isFed ? [{ label: 'global.placeholder.organizer', choice: organizer, alwaysShown: true }] : []),
      { label: 'global.placeholder.competition', choice: competition },
      { label: 'global.placeholder.phase', choice: phase },
      { label: 'global.placeholder.group', choice: group },
    ],
    hasData: computed(() => !!competition.chosen()),
    shown: computed(() => {
      const chosen = group.chosen();
      return chosen && { group: chosen, phase: phase.chosen()! };
    }),
    noGroupText: 'module.competition.no_group_data',
    query: computed(() => ({
      phase: phase.chosen()?.id,
      group: group.chosen()?.id,
      competition: competition.chosen()?.id,
      organizer: organizer.chosen()?.id,
    })),
  };
}

/** Every other club browses its own teams and the groups in which they play. */
export function choicesByTeam(seasonId: Signal<Id | undefined>, linked: Linked): StandingsChoices {
  const apiTeamsService = inject(ApiTeamsService);
  const teamService = inject(TeamService);
  const sections = inject(ClubsService).getClubData()?.section;

  const team = choiceList(
    'team',
    seasonId,
    (season) =>
      apiTeamsService.getTeams(season).pipe(
        map((entries) =>
          underSections(
            (entries ?? []).map(({ team, sectionId }) => ({
              ...{ id: team.id, sectionId, name: teamService.getTeamGameName(team, true) ?? '' },
            })),
            sections,
          ),
        ),
      ),
    linked('team'),
  );
  const phaseGroup = choiceList(
    'phaseGroup',
    team.chosen,
    ({ id }) =>
      // The flag leaves out the groups whose standings the club hides.
      defer(() => apiTeamsService.getTeamsCompetitionInfo(id, true)).pipe(
        map((entries) =>
          // Links name an entry by its position in the list.
          (entries ?? []).flatMap(({ group, group: { phase } }, position) =>
            phase ? { id: String(position), name: `${phase.title} - ${group.title}`, group, phase } : [],
          ),
        ),
      ),
    linked('phaseGroup'),
  );

  return {
    selects: [
      { label: 'global.placeholder.team', choice: team },
      { label: 'module.competition.phase_and_group', choice: phaseGroup },
    ],
    hasData: computed(() => !!team.chosen()),
    shown: phaseGroup.chosen,
    team: team.chosen,
    noGroupText: 'module.competition.team_without_group',
    query: computed(() => ({ team: team.chosen()?.id, phaseGroup: phaseGroup.chosen()?.id })),
  };
}
