/*
 * Tests the queue that `orderSaver` builds, using real resources as lists, and the orders that
 * `sendMove` must refuse to send. The queue tests start several saves or reloads at once and check
 * what is left when all have ended. Two of them log the events in `steps`, so that the order of
 * reading, saving and telling can be compared.
 */
import { resource } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { PageAlerts } from '@core/page-alerts';
import { RecordChanges } from '@core/requests/record-changes';
import { orderSaver, sendMove } from './order-saver';
import type { Place, TreeRow } from './tree';

/**
 * `resource` and `orderSaver` call `inject`, which works only in an injection context. `bind`
 * keeps `this` when the method is called on its own.
 */
const inContext = TestBed.runInInjectionContext.bind(TestBed);

beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

it('tells of a failure and reads the list again after the last save, even if only an earlier one failed', async () => {
  const steps: string[] = [];
  const list = inContext(() => resource({ loader: async () => steps.push('read') }));
  const save = inContext(() => orderSaver(() => list));
  await vi.waitUntil(() => list.hasValue());
  const succeed = async () => steps.push('saved');

  // Both saves are queued before the first one fails, so its failure is held back until the second
  // has ended.
  const outcomes = await Promise.all([save(() => Promise.reject(new Error())), save(succeed)]);
  // The reload must end first, since a save that begins would cut it short.
  await vi.waitUntil(() => !list.isLoading());
  expect(TestBed.inject(PageAlerts).type).toBe('danger');
  await save(succeed);

  expect(outcomes).toEqual([false, true]);
  // The second 'read' is the reload after the failure. None follows the last 'saved', because the
  // failure has been cleared by then.
  expect(steps).toEqual(['read', 'saved', 'read', 'saved']);
});

it('keeps a move in sight that is made while the list is being read again', async () => {
  // The second answer takes 5 ms and the save 20 ms, so a reload that was not ended would put 'AB'
  // back before the check.
  const answers = [Promise.resolve('AB'), new Promise<string>((resolve) => setTimeout(() => resolve('AB'), 5))];
  const list = inContext(() => resource({ loader: () => answers.shift()! }));
  const save = inContext(() => orderSaver(() => list));
  await vi.waitUntil(() => list.hasValue());
  list.set('BA');
  list.reload();
  // Starts the loader, so that the reload is under way when the save begins. The empty `answers`
  // below prove it.
  TestBed.tick();

  await save(() => new Promise((resolve) => setTimeout(() => resolve([]), 20)));

  expect(answers).toEqual([]);
  expect(list.value()).toBe('BA');
});

it('tells the lists only once that several moves are stored', async () => {
  const changes = TestBed.inject(RecordChanges);
  const steps: string[] = [];
  changes.written.subscribe(() => steps.push('told'));
  const list = inContext(() => resource({ loader: async () => [] }));
  const save = inContext(() => orderSaver(() => list));
  const send = async () => {
    // The order is read before it is sent.
    await new Promise((resolve) => setTimeout(resolve, 5));
    changes.announce(['team']);
    steps.push('saved');
  };

  // Each save takes its hold on `Unsent` when it is called, so the second still holds when the
  // first releases.
  await Promise.all([save(send), save(send)]);
  await vi.waitUntil(() => steps.includes('told'));

  expect(steps).toEqual(['saved', 'saved', 'told']);
});

const row = (id: string, ...children: TreeRow[]): TreeRow => ({ id, children });

// The first two cases fail because an id is not found. The other two would make a third level,
// such as B(A(a)).
it.each<[string, TreeRow[], string, Place]>([
  ['the moved row is gone', [row('B')], 'A', { target: 'B', side: 'after' }],
  ['the row beside it is gone', [row('A')], 'A', { target: 'B', side: 'after' }],
  ['the moved row has got children', [row('A', row('a')), row('B')], 'A', { target: 'B', side: 'into' }],
  ['the row beside it is nested now', [row('A'), row('B', row('b'))], 'A', { target: 'b', side: 'into' }],
])('sends nothing if, in the stored order, %s', async (_, stored, id, place) => {
  const send = vi.fn();
  await expect(sendMove({ row: row(id), place }, [stored], send)).rejects.toThrow();
  expect(send).not.toHaveBeenCalled();
});
