import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, resource, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { environment } from '@environments/environment';
import { followRecords, IS_LIST_SHOWN, reloadNow, RecordChanges } from './record-changes';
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
const settle = async () => {
  await new Promise((resolve) => setTimeout(resolve, 30));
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
  TestBed.createComponent(ListComponent);
  await TestBed.inject(RecordChanges).loadTable();
});

it('tells the screens once that an action of several writes has ended', async () => {
  const [first, second] = [send('/clubs/1/teams/3'), send('/games/4')];
  first.flush({});
  await settle();
  expect(reloads.games).toBe(0);
  second.flush({});
  await reloaded({ games: 1, rows: 1 });
});

it('waits for writes that follow each other slowly, but not for one that hangs', async () => {
  vi.useFakeTimers();
  send('/games/3');
  const writes = ['/games/4', '/games/5', '/games/6'].map(send);
  for (const write of writes) {
    await vi.advanceTimersByTimeAsync(1_500);
    expect(reloads.games).toBe(0);
    write.flush({});
  }
  await vi.advanceTimersByTimeAsync(2_500);
  expect(reloads.games).toBe(1);
});

it('never shows what was being read when a record was written, and reads it again', async () => {
  const answers = ['old', 'late', 'new'];
  const loader = () => new Promise<string>((resolve) => setTimeout(resolve, 100, answers.shift()));
  const list = TestBed.runInInjectionContext(() => {
    const loaded = resource({ loader });
    followRecords(['venue'], () => reloadNow(loaded));
    return loaded;
  });
  await vi.waitUntil(() => list.hasValue());
  for (const path of ['/stadiums/1', '/stadiums/2']) {
    send(path).flush({});
    await settle();
  }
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
  isShown.set(true);
  await reloaded({ games: 1, rows: 1 });
});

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
  await settle();
  expect(reloads).toEqual(all);
});

it('reads lists again until the line is back that has lost the response to a write', async () => {
  vi.useFakeTimers();
  const read = () => {
    TestBed.inject(HttpClient)
      .get(`${environment.api.URL}/games`)
      .subscribe({ error: () => undefined });
    return TestBed.inject(HttpTestingController).expectOne(`${environment.api.URL}/games`);
  };
  send('/games/4').error(new ProgressEvent('error'));
  await reloaded({ games: 1, rows: 0 });
  read().error(new ProgressEvent('error'));
  await vi.advanceTimersByTimeAsync(15_000);
  await reloaded({ games: 2, rows: 1 });
  read().flush([]);
  await vi.advanceTimersByTimeAsync(600_000);
  read().error(new ProgressEvent('error'));
  await vi.advanceTimersByTimeAsync(15_000);
  await reloaded({ games: 2, rows: 1 });
});
