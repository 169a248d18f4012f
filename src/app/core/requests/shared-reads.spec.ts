/*
 * Checks how reads of one URL share a request, and when they must not. `read` subscribes and
 * collects what arrives in `answers`, `sent` takes the requests out of the testing backend, and
 * the tests flush these by hand to decide what is still pending when the next read comes.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { sharedReadsInterceptor } from './shared-reads.interceptor';

describe('reads of the same URL', () => {
  let http: HttpTestingController;
  let answers: { title: string }[][];

  const read = (Authorization = 'ana') =>
    TestBed.inject(HttpClient)
      .get<{ title: string }[]>('/seasons', { headers: { Authorization } })
      .subscribe((seasons) => answers.push(seasons));
  // `match` also removes what it finds from the open requests, so a second call returns only what
  // has been sent since the first.
  const sent = () => http.match('/seasons').filter(({ cancelled }) => !cancelled);

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(withInterceptors([sharedReadsInterceptor])), provideHttpClientTesting()],
    });
    http = TestBed.inject(HttpTestingController);
    answers = [];
  });

  it('share a pending response, of which each gets its own copy', () => {
    // The request goes on after the first caller leaves, because `share` cancels it only when its
    // last subscriber has gone. Emptying one answer then shows that the other is a separate copy.
    const [first] = [read(), read(), read()];
    // The others still get the response.
    first.unsubscribe();
    sent()[0].flush([{ title: '2026' }]);
    answers[0].pop();
    expect(answers).toEqual([[], [{ title: '2026' }]]);
    read();
    expect(sent()).toHaveLength(1);
  });

  it('are sent again by whoever asks in the handler of the response', () => {
    const again = TestBed.inject(HttpClient).get('/seasons');
    // The inner read starts while the response is being delivered. The pending entry is already
    // gone by then, so a new request goes out, which the second flush needs.
    again.subscribe(() => again.subscribe(() => answers.push([])));
    sent()[0].flush([]);
    sent()[0].flush([]);
    expect(answers).toHaveLength(1);
  });

  it('are sent each for its own user', () => {
    read('ana');
    read('eva');
    expect(sent()).toHaveLength(2);
  });

  it('are sent again after a write, which may have changed the answer', () => {
    read();
    TestBed.inject(HttpClient).post('/seasons', {}).subscribe();
    // The write forgets pending reads when it is sent and again when it is answered. One read
    // before, one during and one after it therefore make three requests.
    read();
    http.expectOne({ method: 'POST' }).flush({});
    read();
    expect(sent().filter(({ request }) => request.method === 'GET')).toHaveLength(3);
  });
});
