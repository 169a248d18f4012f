import type { Locator, Page } from '@playwright/test';
import type { GameRecord } from '../src/app/core/records/games.ts';
import { openList } from './controls.ts';
import { expect, test as base } from './fixtures.ts';

export { expect };

/** A week in which the demo has no games, so that a test sees only its own. */
export const quietWeek = '?from=2040-03-05T12:00:00.000Z&to=2040-03-11T12:00:00.000Z';

interface Fixtures {
  /** Returns a team's games, earliest first. */
  gamesOf: (teamId: string) => Promise<GameRecord[]>;
  /** Adds a home game of a team in its league, by default a pending one at 18:30 on Saturday of the quiet week. */
  addGame: (teamId: string, fields?: Partial<GameRecord>) => Promise<GameRecord>;
}

export const test = base.extend<Fixtures>({
  gamesOf: ({ callAs }, use) => use(async (teamId) => (await callAs(null, 'GET', `/games?teamId=${teamId}`)).games),
  addGame: ({ callAs, gamesOf }, use) =>
    use(async (teamId, fields) => {
      const model = (await gamesOf(teamId)).find(({ localTeamId }) => localTeamId === teamId);
      const game = { ...model, status: 'pending', date: '2040-03-10T17:30:00.000Z', statistics: null, ...fields };
      return callAs('sdm', 'POST', '/games', game);
    }),
});

/** Picks an option of one of Material's selects. */
export async function pick(page: Page, select: Locator, option: string | RegExp): Promise<void> {
  await openList(select);
  await page.getByRole('option', { name: option }).first().click();
  await expect(page.getByRole('listbox')).toHaveCount(0);
}
