/*
 * Runs `withSeasons` on three competitions: the two called Liga share a name and get their season,
 * while Copa is unique and stays unchanged.
 */
import type { SeasonRecord } from '@core/records';
import { withSeasons } from './option';

it('tells competitions of one name apart by their seasons', () => {
  const season = (title: string) => ({ title }) as SeasonRecord;
  const competitions = [
    { name: 'Liga', season: season('2024/25') },
    { name: 'Liga', season: season('2025/26') },
    { name: 'Copa', season: season('2025/26') },
  ];
  expect(withSeasons(competitions).map(({ name }) => name)).toEqual(['Liga (2024/25)', 'Liga (2025/26)', 'Copa']);
});
