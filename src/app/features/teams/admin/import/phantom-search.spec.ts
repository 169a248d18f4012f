/*
 * Checks PhantomSearch with overlapping searches and with paging, answering its requests by hand
 * and out of order. Each call gets a Subject of its own, so the test decides when it is answered
 * and with how many teams.
 */
import { Subject } from 'rxjs';
import type { PhantomTeamRecord } from '@core/records';
import { PhantomSearch } from './phantom-search';

it('drops the response of an earlier search, asks for each page once, and stops after a short one', async () => {
  const responses: Subject<PhantomTeamRecord[]>[] = [];
  const getPhantomTeams = vi.fn((_criteria: object) => responses[responses.push(new Subject()) - 1]);
  const respond = async (request: number, count: number) => {
    responses[request].next(Array(count).fill({}));
    // Lets the pending promise callbacks run before the next step.
    await new Promise((resolve) => setTimeout(resolve));
  };
  const search = new PhantomSearch({ getPhantomTeams });

  void search.start('18', 'a');
  void search.start('18', 'ab');
  await respond(1, 20);
  await respond(0, 7);
  void search.loadMore();
  void search.loadMore();
  await respond(2, 3);
  void search.loadMore();

  expect(search.teams()).toHaveLength(23);
  // The first two calls are the searches. The 20 teams then held give page 20 / 20 = 1, and the 3
  // that follow end the paging.
  expect(getPhantomTeams.mock.calls.slice(2)).toEqual([[{ sportId: '18', page: 1, name: 'ab' }]]);
});
