import { environment } from '@environments/environment';
import type { ClubRecord } from '@core/records';

/** Decides before the widget has loaded, so that space is reserved only where it will show. */
export function showsGamesWidget(club: ClubRecord | null): club is ClubRecord {
  return (
    club?.clubModules?.competition === 'active' &&
    !!club.clubConfig?.gamesWidgetActivation &&
    !environment.gamesWidgetHiddenClubIds.includes(club.id)
  );
}
