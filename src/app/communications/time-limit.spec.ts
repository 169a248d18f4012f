/*
 * Sends requests through the two interceptors for slow requests and moves a fake clock while the
 * backend stays silent. Reads must fail after a while, whereas writes and files go on waiting. A
 * write that takes long is announced through `SILENT_WRITES` instead. The last test repeats a read
 * as the rendering server, where the limit is shorter.
 */
import { HttpClient, HttpEventType, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { PLATFORM_ID } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { SILENT_WRITES, runningWritesInterceptor } from '@core/requests/running-writes';
import { timeLimitInterceptor } from '@core/requests/time-limit.interceptor';
import { ApiClubsService } from './api-clubs.service';
import { ApiInscriptionsService } from './api-inscriptions.service';
import { Rest } from './rest';

const page = { size: 15, offset: 0 };
/**
 * Each row holds a name, whether the request is cut off, and a function that sends it. The
 * function delays the injection until `beforeEach` has set up the module. The verb alone does not
 * decide: `search` marks a POST as a read, and `trigger` marks a GET as more than one.
 */
const cases: [string, boolean, () => Observable<unknown>][] = [
  ['a read', true, () => TestBed.inject(Rest).get('/clubs/1/banners')],
  ['a table query', true, () => TestBed.inject(ApiClubsService).getFilteredData('user', {}, page)],
  ['a write', false, () => TestBed.inject(Rest).post('/clubs/1/teams')],
  ['the activation mail', false, () => TestBed.inject(ApiClubsService).sendKeyAll()],
  ['the example registration', false, () => TestBed.inject(ApiInscriptionsService).createExample()],
  ['a file', false, () => TestBed.inject(HttpClient).get('/receipt', { responseType: 'blob' })],
];

describe('a request that gets no response', () => {
  beforeEach(() => {
    // The fake clock has to be in place before a request starts its timers.
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([runningWritesInterceptor, timeLimitInterceptor])),
        provideHttpClientTesting(),
        provideTranslateService(),
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  it.each(cases)('%s is cut off: %s', (_name, isCutOff, send) => {
    const error = vi.fn();
    send().subscribe({ error });
    const request = TestBed.inject(HttpTestingController).expectOne(() => true);

    vi.advanceTimersByTime(10_000);
    expect(error).not.toHaveBeenCalled();
    // Brings the wait to 610 seconds, so a request that is still open counts as having no limit.
    vi.advanceTimersByTime(600_000);
    expect(request.cancelled).toBe(isCutOff);
    // A cut-off reaches the caller as a single error with status 0, the status Angular gives a
    // request without a response.
    expect(error.mock.calls).toEqual(isCutOff ? [[expect.objectContaining({ status: 0 })]] : []);
  });

  it('waits for a long response for as long as parts of it arrive', () => {
    const [next, error] = [vi.fn(), vi.fn()];
    TestBed.inject(Rest).get('/clubs/1/users').subscribe({ next, error });
    const response = TestBed.inject(HttpTestingController).expectOne(() => true);
    // Without this flag Angular's real backend reports no progress, and a slow download would look
    // like silence.
    expect(response.request.reportDownloadProgress).toBe(true);
    // Five parts, 10 seconds apart, make 50 seconds in all, but no single pause exceeds the 10
    // seconds that a read survives in the test above.
    for (let loaded = 1; loaded < 6; loaded++) {
      vi.advanceTimersByTime(10_000);
      response.event({ type: HttpEventType.DownloadProgress, loaded });
    }
    response.flush([{ id: 1 }]);
    // The progress events do not reach the caller, and the numeric id arrives as text.
    expect(next).toHaveBeenCalledExactlyOnceWith([{ id: '1' }]);
    expect(error).not.toHaveBeenCalled();
  });

  // The last number is the patience in milliseconds: 20 seconds for an empty body, and 20 more for
  // a million characters.
  it.each([
    ['a write', {}, 20_000],
    ['a photo of a megabyte', { data: 'x'.repeat(1_000_000) }, 40_000],
  ])('%s is reported once it has taken too long, and again when it ends', (_name, body, patience) => {
    const [isSilent, hasEnded] = [vi.fn(), vi.fn()];
    TestBed.inject(SILENT_WRITES).subscribe((write) => {
      isSilent();
      write.subscribe({ complete: hasEnded });
    });
    // The write must have been reported as ended by the time its caller gets the answer.
    const response = vi.fn(() => expect(hasEnded).toHaveBeenCalled());
    TestBed.inject(Rest).post('/clubs/1/teams', body).subscribe(response);
    const request = TestBed.inject(HttpTestingController).expectOne(() => true);
    // For the empty body this checks at 19.9 seconds and, after the next step, at 20.9, so the
    // report must fall between the two.
    vi.advanceTimersByTime(patience - 100);
    expect(isSilent).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1_000);
    expect(isSilent).toHaveBeenCalledOnce();
    expect(hasEnded).not.toHaveBeenCalled();
    request.flush({});
    expect(response).toHaveBeenCalledOnce();
  });

  it('is cut off by the rendering server after three seconds, in which its own work does not count', () => {
    // An override is accepted only before the first injection creates the test module.
    TestBed.overrideProvider(PLATFORM_ID, { useValue: 'server' });
    const error = vi.fn();
    TestBed.inject(Rest).get('/clubs/1/banners').subscribe({ error });
    // A jump fires each timer at most once, like a process that was busy meanwhile.
    const { clock } = setTimeout as unknown as { clock: { jump(milliseconds: number): void } };
    // Ten seconds pass on the clock without an error, so elapsed time alone does not end the
    // request. The steady 2.1 seconds that follow use up the rest of the limit.
    for (let second = 0; second < 10; second++) clock.jump(1_000);
    expect(error).not.toHaveBeenCalled();
    vi.advanceTimersByTime(2_100);
    expect(error).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ status: 0 }));
  });
});
