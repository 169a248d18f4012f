import type { GameRecord } from '@core/records';

type Played = Pick<GameRecord, 'id' | 'status' | 'stadiumId' | 'statistics'>;

/** The tab of a game's page that says most: where it is played, or afterwards its statistics. */
export function addressOfGame({ id, status, stadiumId, statistics }: Played): string {
  if (status !== 'finished') return stadiumId ? `/games/${id}/map` : `/games/${id}`;
  return statistics ? `/games/${id}/stadistics` : `/games/${id}`;
}
