import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { orderSaver } from './order-saver';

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
