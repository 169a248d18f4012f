/*
 * Checks what `Rest` does with an answer once it arrives: what it logs, and how it shows a
 * document. A test subscribes first, which sends the request, then answers it through `waiting`.
 * The window, the object URLs and the console are mocked, and the mocks are restored after each
 * test.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { addressOf, Rest } from './rest';

/**
 * Throws unless exactly one request is open, so it must come after the subscription.
 */
const waiting = () => TestBed.inject(HttpTestingController).expectOne(() => true);
const serverError = { status: 500, statusText: 'Server error' };

beforeEach(() => TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] }));
afterEach(() => vi.restoreAllMocks());

it('logs a failure without its query or body', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const answer = firstValueFrom(TestBed.inject(Rest).get('/form?token=SECRET'));
  waiting().flush({ token: 'SECRET' }, serverError);
  await expect(answer).rejects.toMatchObject({ status: 500, error: { token: 'SECRET' } });
  // The path is cut at the first "?" or "#", so '/form?token=SECRET' is logged as '500' and the
  // address of '/form'. The caller still receives the whole error, body included.
  expect(log.mock.calls).toEqual([['An error occurred', `500 ${addressOf('/form')}`]]);
});

it.each([
  ['shows the document in it', {}, { location: { href: 'blob:file' }, closed: false }],
  ['closes it on failure', serverError, { location: { href: '' }, closed: true }],
])('opens a document’s window before the answer, and %s', (_name, response, expected) => {
  const viewer = { location: { href: '' }, closed: false, close: () => (viewer.closed = true) };
  const open = vi.spyOn(window, 'open').mockReturnValue(viewer as unknown as Window);
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:file');
  vi.spyOn(console, 'error').mockReturnValue();

  TestBed.inject(Rest)
    .openDocument('/file')
    .subscribe({ error: () => undefined });
  // The request is still unanswered here, which proves that the window did not wait for it.
  expect(open).toHaveBeenCalledWith('', 'new');
  waiting().flush(new Blob(), response);
  expect(viewer).toMatchObject(expected);
});

// Types outside the service's list of shown types become a plain binary type. 'image/svg+xml' is
// not among the listed image types, while a PDF keeps its own.
it.each([
  ['text/html', 'application/octet-stream'],
  ['image/svg+xml', 'application/octet-stream'],
  ['application/pdf', 'application/pdf'],
])('opens an uploaded document of the type %s as %s, so that nothing in it runs', (type, expected) => {
  vi.spyOn(window, 'open').mockReturnValue({ location: {} } as unknown as Window);
  const create = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:file');
  TestBed.inject(Rest).openDocument('/file').subscribe();
  waiting().flush(new Blob(['content'], { type }));
  expect(create.mock.calls.map(([file]) => (file as Blob).type)).toEqual([expected]);
});
