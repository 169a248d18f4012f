import { inject } from '@angular/core';
import type { CompetitionRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';

/** Returns the rule by which the current club shows a competition's standings to visitors. */
export function injectStandingsRule(): (competition: Pick<CompetitionRecord, 'showClassification'>) => boolean {
  const showsAll = !!inject(ClubsService).getClubData()?.clubConfig?.fullCompetitionClassification;
  return ({ showClassification }) => showsAll || !!showClassification;
}
