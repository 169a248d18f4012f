/*
 * Checks whether a second write is sent when the response to the first comes only after a
 * sign-out. Each row runs its own act between that response and the second write, and gives the
 * number of requests expected.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { RequestChains, runningWritesInterceptor } from './running-writes';

it.each([
  ['not what follows from a click of the former user', () => undefined, 0],
  ['what the next user clicks at that moment', () => document.body.click(), 1],
])('sends after a sign-out, when a response comes, %s', (_, act, sent) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([runningWritesInterceptor])), provideHttpClientTesting()],
  });
  const [http, api] = [TestBed.inject(HttpClient), TestBed.inject(HttpTestingController)];
  http.put('/first', {}).subscribe();
  TestBed.inject(RequestChains).noteSignOut();
  api.expectOne('/first').flush({});
  act();
  http.put('/second', {}).subscribe();
  // `match` returns an empty list where `expectOne` would throw, so the same line can expect 0 or
  // 1.
  expect(api.match('/second')).toHaveLength(sent);
});
