import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { RecordChanges } from '@core/record-changes';
import { orderSaver, sendMove } from './order-saver';
import type { Place, TreeRow } from './tree';

it('restores the stored state after the last save, even if only an earlier one failed', async () => {
  const steps: string[] = [];
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const save = TestBed.runInInjectionContext(() => orderSaver(() => steps.push('restored')));
  const succeed = async () => steps.push('saved');

  const outcomes = await Promise.all([save(() => Promise.reject(new Error())), save(succeed)]);
  await save(succeed);

  expect(outcomes).toEqual([false, true]);
  expect(steps).toEqual(['saved', 'restored', 'saved']);
});

it('tells the lists only once that several moves are stored', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const changes = TestBed.inject(RecordChanges);
  const steps: string[] = [];
  changes.all.subscribe(() => steps.push('told'));
  const save = TestBed.runInInjectionContext(() => orderSaver(() => undefined));
  const send = async () => {
    // The order is read before it is sent.
    await new Promise((resolve) => setTimeout(resolve, 5));
    changes.announce(['team']);
    steps.push('saved');
  };

  await Promise.all([save(send), save(send)]);
  await changes.told();

  expect(steps).toEqual(['saved', 'saved', 'told']);
});

const row = (id: string, ...children: TreeRow[]): TreeRow => ({ id, children });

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
