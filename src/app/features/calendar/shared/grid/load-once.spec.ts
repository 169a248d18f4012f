/*
 * Checks when `loadOnce` sends a request and when it answers from what it already holds, by
 * looking at the ids each call passed on.
 */
import { loadOnce } from './load-once';

describe('loadOnce', () => {
  const week = { start: '2026-03-02', end: '2026-03-09' };
  const load = vi.fn(async (ids: string[]) => ids.map((id) => `entry of ${id}`));
  const asked = () => load.mock.calls.map(([ids]) => ids);

  it('asks for the teams that were added, and for all of them in a new window', async () => {
    const read = loadOnce(load);
    expect(await read(['1', '2'], week)).toEqual(['entry of 1', 'entry of 2']);
    await read(['1'], week);
    expect(await read(['2', '3'], week)).toContain('entry of 3');
    // An empty list sends nothing, so it leaves no call in the record below.
    await read([], week);
    expect(asked()).toEqual([['1', '2'], ['3']]);
    // The copy has equal dates but is another object, and windows are compared by identity, so
    // teams 2 and 3 are both asked for again.
    await read(['2', '3'], { ...week });
    expect(asked().at(-1)).toEqual(['2', '3']);
  });

  it('asks again for what has failed', async () => {
    const read = loadOnce(load);
    // Only the next call fails. The failed request is forgotten before the caller sees the error,
    // so the second read sends a new one.
    load.mockRejectedValueOnce(new Error('offline'));
    await expect(read(['1'], week)).rejects.toThrow('offline');
    expect(await read(['1'], week)).toEqual(['entry of 1']);
  });
});
