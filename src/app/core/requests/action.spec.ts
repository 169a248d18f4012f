/*
 * Runs three overlapping actions against a fake HTTP backend and a fake clock, then compares their
 * states before and after a late response. The interceptor must be registered with the client,
 * since the requests reach the backend through it.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { Action } from './action';
import { runningWritesInterceptor } from './running-writes';

it('gets slow while the response to a write is missing, and says so until it comes', async () => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([runningWritesInterceptor])), provideHttpClientTesting()],
  });
  const http = TestBed.inject(HttpClient);
  const actions = new Map<string, Action>();
  const states = () => Object.fromEntries([...actions].map(([name, { state }]) => [name, state()]));
  const begin = async (name: string, act: () => unknown) => {
    actions.set(name, new Action(TestBed.inject(Injector)).start(act));
    // The short advance also lets pending promise callbacks run, so the request is open before the
    // next step.
    await vi.advanceTimersByTimeAsync(10);
  };
  const answer = async (path: string) => {
    // Exactly one open request must match. `/teams/1` can be answered twice because the PUT is
    // sent only after the GET has its response.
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
  await answer('/teams/1');
  await answer('/posts');
  // By now the upload has waited 21,050 ms and the PUT 21,020 ms.
  await vi.advanceTimersByTimeAsync(21_000);
  expect(states()).toEqual({ upload: 'slow', save: 'slow', quick: 'done' });
  await answer('/teams/1');
  // The upload still has no response, yet the answered PUT takes it from slow back to running.
  expect(states()).toEqual({ upload: 'running', save: 'done', quick: 'done' });
});
