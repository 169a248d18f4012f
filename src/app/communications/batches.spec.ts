/*
 * Checks how long selections are cut into URL-sized requests and how their outcomes are put back
 * together. The cutting is tested directly on a list of ids; the other tests pass a stub sender or
 * loader to the injected service, so no HTTP request is made. Stub errors carry the status that
 * decides whether the remaining batches still go out.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { defer, firstValueFrom, of, throwError } from 'rxjs';
import { errorKey } from '@core/requests/api-error';
import { Batches, batchesOf } from './batches';

describe('Batches', () => {
  /** 1,500 ids of five digits fill three requests: 1–666, 667–1332 and 1333–1500. */
  const ids = Array.from({ length: 1500 }, (_, place) => String(10_000 + place));

  it('cuts a list by its length in a URL, whatever its ids look like', () => {
    // These ids take 30 characters with their comma, so a batch holds 133 instead of 666.
    const long = ids.map((id) => `0a1b2c3d-1006-4000-8000-${id}`);
    for (const list of [ids, long]) {
      const batches = batchesOf(list);
      expect(batches.flat()).toEqual(list);
      expect(Math.max(...batches.map((batch) => batch.join(',').length))).toBeLessThan(4000);
    }
    // An empty list still gives one empty batch, so a write of nothing calls its sender once.
    expect([batchesOf(ids).length, batchesOf([]).length]).toEqual([3, 1]);
  });

  it('sends one request after another, and says how far it is', async () => {
    const batches = TestBed.inject(Batches);
    const seen: unknown[] = [];
    // Progress is read before the await, so each entry shows what was finished before its own
    // batch.
    const send = (batch: readonly string[]) =>
      defer(async () => seen.push([batch.length, batches.progress()?.done, await Promise.resolve()]));
    await firstValueFrom(batches.write(ids, send));
    expect(seen.map((entry) => (entry as unknown[]).slice(0, 2))).toEqual([
      [666, 0],
      [666, 666],
      [168, 1332],
    ]);
    expect(batches.progress()).toBeNull();
  });

  // Status 0 counts as unanswered and ends the run: the lost batch 667–1332 and the unsent
  // 1333–1500 merge into one range. A 409 lets the rest go on, giving 666 + 168 = 834.
  it.each<[string, number, (number | null)[], string | object]>([
    ['names what was refused and does the rest', 3, [null, 409, null], { done: 834, total: 1500, failed: '667–1332' }],
    ['stops where the responses stop', 2, [null, 0], { done: 666, total: 1500, failed: '667–1500' }],
    ['fails like a single request if nothing was done', 3, [409, 409, 409], 'taken'],
  ])('%s', async (_, sent, statuses, told) => {
    const send = vi.fn(() => {
      // The mock has already recorded the current call, hence the minus one.
      const status = statuses[send.mock.calls.length - 1];
      return status === null ? of({}) : throwError(() => new HttpErrorResponse({ status }));
    });
    const error = await firstValueFrom(TestBed.inject(Batches).write(ids, send)).catch((reason: unknown) => reason);
    expect(send).toHaveBeenCalledTimes(sent);
    const message = errorKey(error, { 409: 'taken' });
    expect(typeof message === 'object' ? message.values : message).toEqual(told);
  });

  it('tells what may have been carried out from what was not sent', async () => {
    const answers = [of(666), throwError(() => new HttpErrorResponse({ status: 0 })), of(168)];
    const parts = await TestBed.inject(Batches).writeParts(batchesOf(ids), () => answers.shift()!);
    expect(parts).toEqual([
      { from: 1, to: 666, outcome: 'done', answer: 666 },
      { from: 667, to: 1332, outcome: 'lost' },
      { from: 1333, to: 1500, outcome: 'failed' },
    ]);
  });

  // Six requests start together. After a 401 at place 3 the other five still finish, but 7–40 are
  // never sent.
  it.each([
    ['does the rest after a refusal', 500, 40, { done: 38, total: 40, failed: '3, 20' }],
    ['stops when the session has ended', 401, 6, { done: 5, total: 40, failed: '3, 7–40' }],
  ])('sends single records several at once, and %s', async (_, status, sent, values) => {
    // The refusal arrives sooner than the promised successes, so no seventh request starts before
    // a 401 is handled.
    const send = vi.fn((place: number) =>
      place === 3 || place === 20
        ? throwError(() => new HttpErrorResponse({ status }))
        : defer(() => Promise.resolve({})),
    );
    const places = Array.from({ length: 40 }, (_entry, place) => place + 1);
    const error = await TestBed.inject(Batches)
      .writeEach(places, send)
      .catch((reason: unknown) => reason);
    expect(error).toMatchObject({ values });
    expect(send).toHaveBeenCalledTimes(sent);
  });

  // Batches load in sequence, which keeps the joined ids in their original order.
  it('joins what several requests have read', async () => {
    const read = TestBed.inject(Batches).read(ids, (batch) => of([...batch]));
    expect(await firstValueFrom(read)).toEqual(ids);
  });
});
