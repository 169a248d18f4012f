/*
 * Reads a competition's phases and then the groups of all phases in parallel, joining them in
 * phase order.
 */
import { forkJoin, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { CompetitionGroupRecord, CompetitionPhaseRecord, Id } from '@core/records';

export type PhaseWithGroups = CompetitionPhaseRecord & { groups: readonly CompetitionGroupRecord[] };

export function phasesWithGroups(api: ApiCompetitionsService, competitionId: Id): Observable<PhaseWithGroups[]> {
  const withGroups = (phase: CompetitionPhaseRecord) =>
    api.getCompetitionPhaseGroups(phase.id, competitionId).pipe(map((groups) => ({ ...phase, groups })));
  // `forkJoin` completes without a value for an empty list, so a competition without phases needs
  // its own `of([])`.
  return api
    .getCompetitionPhases(competitionId)
    .pipe(switchMap((phases) => (phases.length ? forkJoin(phases.map(withGroups)) : of([]))));
}
