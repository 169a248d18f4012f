/*
 * Runs three actions side by side on fake time and records what each one's watcher is told. The
 * upload is still unanswered at the end but must stay unmentioned, the save hangs in its second
 * request, and the quick post is answered in time. `true` stands for a silent write and `false`
 * for the null that follows its response.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { requestChainInterceptor } from './request-chains';
import { watchSlowWrites } from './slow-writes';
import { timeLimitInterceptor } from './time-limit.interceptor';

it('tells only the action whose write hangs, also if it has read something first', async () => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([requestChainInterceptor, timeLimitInterceptor])),
      provideHttpClientTesting(),
    ],
  });
  const http = TestBed.inject(HttpClient);
  const told: string[] = [];
  const begin = async (name: string, act: () => unknown) => {
    // The watcher comes first, so that it creates the chain which the action's first request then
    // joins in the same turn.
    watchSlowWrites(TestBed.inject(Injector)).subscribe((write) => told.push(`${name}: ${!!write}`));
    void act();
    // Lets the timer that ends the current chain fire, or the next action would join this one's
    // chain.
    await vi.advanceTimersByTimeAsync(10);
  };
  const answer = async (path: string) => {
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.endsWith(path))
      .flush({});
    await vi.advanceTimersByTimeAsync(10);
  };
  await begin('upload', () => firstValueFrom(http.post('/photos', { data: 'x'.repeat(1_000_000) })));
  await begin('save', async () => {
    await firstValueFrom(http.get('/teams/1'));
    await firstValueFrom(http.put('/teams/1', {}));
  });
  await begin('quick', () => firstValueFrom(http.post('/posts', {})));
  // This answers the GET, after which the save sends its PUT to the same path. The later answer to
  // that path goes to the PUT.
  await answer('/teams/1');
  await answer('/posts');
  await vi.advanceTimersByTimeAsync(21_000);
  expect(told).toEqual(['save: true']);
  await answer('/teams/1');
  expect(told).toEqual(['save: true', 'save: false']);
});
