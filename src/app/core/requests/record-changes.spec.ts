/*
 * Checks when lists are read again after writes. `send` puts a request through the real
 * interceptor, the test decides how it ends, and the component counts the reloads in `reloads`.
 * Announcements come from a timer and reloads from an effect, so the helpers let time pass and
 * then tick. `isShown` and `reloads` are shared by the tests and reset before each.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, Injector, resource, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { environment } from '@environments/environment';
import { Action } from './action';
import { followRecords, IS_LIST_SHOWN, readAgain } from './record-changes';
import { recordChangesInterceptor } from './record-changes.interceptor';

const isShown = signal(true);
const reloads = { games: 0, rows: 0 };

@Component({ template: '' })
class ListComponent {
  constructor() {
    followRecords(['game', 'team'], () => reloads.games++);
    followRecords(['team'], () => reloads.rows++);
  }
}

/**
 * Returns the open request, so that the caller can answer it, fail it or leave it hanging. The
 * empty error handler keeps expected failures from being reported as unhandled.
 */
const send = (path: string) => {
  TestBed.inject(HttpClient)
    .put(environment.api.URL + path, {})
    .subscribe({ error: () => undefined });
  return TestBed.inject(HttpTestingController).expectOne(environment.api.URL + path);
};
/** Waits for the reloads that follow a write. */
const reloaded = (expected: typeof reloads) =>
  vi.waitFor(() => {
    TestBed.tick();
    expect(reloads).toEqual(expected);
  });
/**
 * The wait of 50 ms is longer than the 20 ms between two checks for running actions, so a reload
 * that is not held back would have happened by then.
 */
const settle = async () => {
  await new Promise((resolve) => setTimeout(resolve, 50));
  TestBed.tick();
};

beforeEach(async () => {
  isShown.set(true);
  Object.assign(reloads, { games: 0, rows: 0 });
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([recordChangesInterceptor])),
      provideHttpClientTesting(),
      { provide: IS_LIST_SHOWN, useValue: isShown },
    ],
  });
  // The constructor subscribes to the announcements, so the component must exist before anything
  // is written.
  TestBed.createComponent(ListComponent);
});

it('tells the screens once that an action of several writes has ended, and does not wait for what nobody did', async () => {
  const end = new Subject<void>();
  new Action(TestBed.inject(Injector)).start(() => end);
  // Stays unanswered to the end. Only running actions hold back the announcement, not open
  // requests.
  send('/games/3');
  for (const path of ['/clubs/1/teams/3', '/games/4']) {
    send(path).flush({});
    await settle();
    expect(reloads.games).toBe(0);
  }
  end.complete();
  await reloaded({ games: 1, rows: 1 });
});

// Each write starts the wait of 2,000 ms anew, so pauses of 1,500 ms keep the lists back. After
// the last write 1,500 + 1,000 ms pass, and the announcement comes although the action never ends.
it('waits for an action whose writes follow each other slowly, but not for one that hangs', async () => {
  vi.useFakeTimers();
  new Action(TestBed.inject(Injector)).start(() => new Promise(() => undefined));
  for (const path of ['/games/4', '/games/5', '/games/6']) {
    send(path).flush({});
    await vi.advanceTimersByTimeAsync(1_500);
    expect(reloads.games).toBe(0);
  }
  await vi.advanceTimersByTimeAsync(1_000);
  expect(reloads.games).toBe(1);
});

// The first write starts the read that would bring "late" after 100 ms. The second is announced
// while that read still runs, so `readAgain` sets the list to "old", which drops the read, and
// starts the one that brings "new".
it('never shows what was being read when a record was written, and reads it again', async () => {
  const answers = ['old', 'late', 'new'];
  const loader = () => new Promise<string>((resolve) => setTimeout(resolve, 100, answers.shift()));
  const list = TestBed.runInInjectionContext(() => {
    const loaded = resource({ loader });
    followRecords(['venue'], () => readAgain(loaded));
    return loaded;
  });
  await vi.waitUntil(() => list.hasValue());
  for (const path of ['/stadiums/1', '/stadiums/2']) {
    send(path).flush({});
    await settle();
  }
  // Collects the values seen while polling, so "late" would be noticed even if "new" soon replaced
  // it.
  const shown = new Set<string>();
  await vi.waitFor(() => expect([...shown.add(list.value()!)]).toContain('new'));
  expect([...shown]).toEqual(['old', 'new']);
});

it('keeps a list behind a record tab until it is shown again', async () => {
  isShown.set(false);
  for (const path of ['/clubs/1/teams/3', '/clubs/1/teams/4']) {
    send(path).flush({});
    await settle();
  }
  expect(reloads).toEqual({ games: 0, rows: 0 });
  // Two writes have only marked the lists as stale, so showing them causes one reload, not two.
  isShown.set(true);
  await reloaded({ games: 1, rows: 1 });
});

// Status 0 stands for a network error, which has no response to flush.
it.each([
  ['reads lists again if the response is lost', 0, 1],
  ['reads lists again if the record is gone', 404, 1],
  ['reads lists again if the club has the record no more', 403, 1],
  ['leaves lists alone if the write is refused', 400, 0],
])('%s', async (_case, status, expected) => {
  const write = send('/clubs/1/teams/3');
  if (status) write.flush({}, { status, statusText: 'Failed' });
  else write.error(new ProgressEvent('error'));
  const all = { games: expected, rows: expected };
  await reloaded(all);
  // Where no reload is expected, the check above passes at once, so time must pass before the
  // counts prove anything.
  await settle();
  expect(reloads).toEqual(all);
});
