import { environment } from '@environments/environment';
import type { ClubRecord } from '@core/records';

/** Known before the widget itself has loaded: its place is kept only where it will show. */
export function showsGamesWidget(club: ClubRecord | null): club is ClubRecord {
  return (
    club?.clubModules?.competition === 'active' &&
    !!club.clubConfig?.gamesWidgetActivation &&
    !environment.gamesWidgetHiddenClubIds.includes(club.id)
  );
}
