/*
 * Checks which visitors of the queue share a drawing and which get none. A drawing stays open
 * until the test calls its entry in `ends`, so the length of `ends` counts the drawings begun.
 */
import type { ServerResponse } from 'node:http';
import { PageQueue } from './page-queue';

const { PassThrough } = process.getBuiltinModule('node:stream');
/**
 * Destroying this stream stands for a visitor who leaves.
 */
const visitor = () => new PassThrough() as unknown as ServerResponse;

/** Each drawing gives its number, once the test ends it. */
function startQueue() {
  const queue = new PageQueue<number>();
  const ends: (() => void)[] = [];
  const draw = () => {
    const drawing = ends.length + 1;
    return new Promise<number>((resolve) => ends.push(() => resolve(drawing)));
  };
  return { ends, ask: (page: string, who = visitor()) => queue.add(page, who, draw) };
}

it('lets visitors share a page, but gives nobody a drawing that started before they asked', async () => {
  const { ends, ask } = startQueue();
  const [first, other] = [ask('home'), ask('games')];
  await vi.waitFor(() => expect(ends).toHaveLength(2));
  // Drawing 1 of this page is still open, so both must wait for a later one and share it as number
  // 3.
  const [second, third] = [ask('home'), ask('home')];
  ends[0]();
  ends[1]();
  expect(await Promise.all([first, other])).toEqual([1, 2]);
  await vi.waitFor(() => expect(ends).toHaveLength(3));
  ends[2]();
  expect(await Promise.all([second, third])).toEqual([3, 3]);
});

it('draws no page whose visitors have all left the queue', async () => {
  const { ends, ask } = startQueue();
  const first = ask('home');
  const leaving = visitor();
  void ask('home', leaving);
  leaving.destroy();
  // This visitor has already left when asking.
  void ask('games', leaving);
  await vi.waitFor(() => expect(ends).toHaveLength(1));
  ends[0]();
  await first;
  const next = ask('home');
  await vi.waitFor(() => expect(ends).toHaveLength(2));
  ends[1]();
  // Number 2 proves that neither request of the departed visitor was drawn.
  expect(await next).toBe(2);
});
