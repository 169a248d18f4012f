// Preloaded into the rendering server during browser tests (see playwright.config.ts). It passes the header that
// selects a test's demo world from each page request on to the API calls made while rendering that page, so the
// application itself needs no code for tests.
import { AsyncLocalStorage } from 'node:async_hooks';
import { subscribe } from 'node:diagnostics_channel';
import http from 'node:http';
import type { IncomingMessage, RequestOptions, ServerResponse } from 'node:http';
import { finished } from 'node:stream/promises';
import { worldHeader } from '../demo-api/world-header.ts';

const world = new AsyncLocalStorage<string | undefined>();

subscribe('http.server.request.start', (message) => {
  world.enterWith((message as { request: IncomingMessage }).request.headers[worldHeader]?.toString());
});

const plainGet = http.get;
http.get = ((url: string, options: RequestOptions, onResponse: (message: IncomingMessage) => void) => {
  const id = world.getStore();
  const headers = { ...options.headers, ...(id && { [worldHeader]: id }) };
  // A kept connection may have been opened for another test's page.
  return plainGet(url, { ...options, headers }, AsyncLocalStorage.bind(onResponse));
}) as typeof http.get;

const plainFetch = globalThis.fetch;
globalThis.fetch = (input, init) => {
  const id = world.getStore();
  if (!id) return plainFetch(input, init);
  const headers = new Headers(init?.headers ?? (input instanceof Request ? input.headers : undefined));
  headers.set(worldHeader, id);
  return plainFetch(input, { ...init, headers });
};

/** The latest visits to each page, which are all of one world. */
const visits = new Map<string, { world?: string; end: Promise<void> }>();

/** Visitors who wait for the same page share its drawing, so those of another world come in when they have left. */
async function comeIn({ url = '', headers }: IncomingMessage, response: ServerResponse): Promise<void> {
  const world = headers[worldHeader]?.toString();
  let earlier;
  while ((earlier = visits.get(url)) && earlier.world !== world) await earlier.end;
  const end: Promise<void> = Promise.allSettled([earlier?.end, finished(response)]).then(() => {
    if (visits.get(url)?.end === end) visits.delete(url);
  });
  visits.set(url, { world, end });
}

const plainEmit = http.Server.prototype.emit;
http.Server.prototype.emit = function (this: http.Server, ...event: [string, IncomingMessage, ServerResponse]) {
  const [name, request, response] = event;
  const goOn = () => Reflect.apply(plainEmit, this, event);
  if (name !== 'request' || /\.\w+$/.test(request.url!)) return goOn();
  void comeIn(request, response).then(goOn);
  return true;
} as typeof plainEmit;
