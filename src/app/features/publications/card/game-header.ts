import type { GameRecord } from '@core/records';

type Played = Pick<GameRecord, 'id' | 'status' | 'stadiumId' | 'statistics'>;

/** Returns the URL of a game's most useful tab: its venue before the game, its statistics afterwards. */
export function addressOfGame({ id, status, stadiumId, statistics }: Played): string {
  if (status !== 'finished') return stadiumId ? `/games/${id}/map` : `/games/${id}`;
  return statistics ? `/games/${id}/stadistics` : `/games/${id}`;
}
