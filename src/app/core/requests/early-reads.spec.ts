/*
 * Checks when an answer fetched ahead of the application replaces a request. `answered` fills the
 * global map that the interceptor reads, and `read` asks for the same address as a given user. An
 * answer is used once, refusals included; if it is lost, outdated or somebody else's, the request
 * goes out as usual.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import type { HttpErrorResponse } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { earlyReadsInterceptor } from './early-reads.interceptor';

describe('a read that the source of the page has sent', () => {
  let client: HttpClient;
  let http: HttpTestingController;

  // Turns a failure into a value, so that a test can inspect it like an answer.
  const read = (Authorization = 'ana') =>
    firstValueFrom(client.get('/seasons', { headers: { Authorization } })).catch((error: HttpErrorResponse) => error);
  // The key joins session, address and body with spaces. A GET has no body, which leaves the space
  // at the end.
  const answered = (answer?: { status: number; body: unknown }) =>
    (globalThis.earlyReads = new Map([['ana /seasons ', Promise.resolve(answer)]]));

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(withInterceptors([earlyReadsInterceptor])), provideHttpClientTesting()],
    });
    client = TestBed.inject(HttpClient);
    http = TestBed.inject(HttpTestingController);
    // Keeps the clock below the interceptor's limit of 20,000 ms, however long the test run has
    // lasted.
    vi.spyOn(performance, 'now').mockReturnValue(1000);
  });
  afterEach(() => delete globalThis.earlyReads);

  it('answers the application once', async () => {
    answered({ status: 200, body: ['2026'] });
    expect(await read()).toEqual(['2026']);
    // The first read has removed the entry from the map, so this one must reach the backend.
    void read();
    http.expectOne('/seasons');
  });

  it('tells of a refusal as the platform did', async () => {
    answered({ status: 401, body: { code: 'ended' } });
    expect(await read()).toMatchObject({ status: 401, error: { code: 'ended' }, url: '/seasons' });
    http.expectNone('/seasons');
  });

  const success = { status: 200, body: ['2026'] };

  // A lost answer is found but undefined, and "eva" makes a key that is not in the map. A write or
  // a late read discards the whole map.
  it.each([
    { change: 'its answer got lost', answer: undefined },
    { change: 'somebody else has signed in', answer: success, user: 'eva' },
    { change: 'something was written meanwhile', answer: success, meanwhile: () => client.post('/x', {}).subscribe() },
    {
      change: 'it was long ago',
      answer: success,
      meanwhile: () => vi.mocked(performance.now).mockReturnValue(60_000),
    },
  ])('is sent again if $change', async ({ answer: early, user, meanwhile }) => {
    answered(early);
    meanwhile?.();
    const answer = read(user);
    // A lost answer is only known once its promise has resolved, and the request is sent after
    // that. The other cases have sent theirs already.
    await new Promise((resolve) => setTimeout(resolve));
    http.expectOne({ method: 'GET', url: '/seasons' }).flush(['2027']);
    expect(await answer).toEqual(['2027']);
  });
});
