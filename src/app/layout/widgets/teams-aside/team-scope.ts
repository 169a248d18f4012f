import type { Id } from '@core/records';
import type { TeamEvents } from '@core/services/team.service';

/** Selects the teams of the competition if one is set, otherwise those of the season and section. */
export type TeamScope = Pick<TeamEvents['change'], 'season' | 'section'> & { competitionId: Id | null };

/** Returns the scope after a change. A competition applies only once its season and section are the current ones. */
export function nextScope(scope: TeamScope | null, change: TeamEvents['change']): TeamScope {
  const { season, section, competition } = change;
  const isSame = scope?.season.id === season.id && !!scope.section && scope.section.id === section?.id;
  if (!isSame) return { season, section, competitionId: null };
  // A team's page names no competition, and the list that led to it stays.
  if (!competition) return scope;
  const competitionId = competition.id === '-1' ? null : competition.id;
  return competitionId === scope.competitionId ? scope : { ...scope, competitionId };
}
