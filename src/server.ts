import { RenderMode } from '@angular/ssr';
import { AngularNodeAppEngine, createNodeRequestHandler, createWebRequestFromNodeRequest } from '@angular/ssr/node';
import express from 'express';
import type { ErrorRequestHandler, RequestHandler } from 'express';
import { realpathSync } from 'node:fs';
import { STATUS_CODES } from 'node:http';
import type { IncomingMessage, Server } from 'node:http';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import { environment } from '@environments/environment';
import { privateAreas, serverRoutes } from './app/app.routes.server';
import { anyLanguage, onThisSite } from './app/core/addresses';
import { withInlineStyles } from './server/inline-styles';
import { hostOfPage, markLogLines, selfCheck } from './server/log-lines';
import { keepScripts } from './server/own-scripts';
import { PageQueue } from './server/page-queue';
import { preloads, withEarlyStart } from './server/preloads';
import { staticFiles } from './server/static-files';
import { withValidCodes } from './server/valid-codes';

/**
 * The rendering server. A deployment sets its port (PORT), the hosts of its clubs (NG_ALLOWED_HOSTS, separated by
 * commas) and, behind a reverse proxy, the forwarded headers to trust (NG_TRUST_PROXY_HEADERS).
 */
const browserFolder = join(import.meta.dirname, '../browser');
const trustProxyHeaders = (process.env['NG_TRUST_PROXY_HEADERS'] ?? '')
  .split(',')
  .map((name) => name.trim())
  .filter(Boolean);
// Pages show days and hours by the platform's clock, wherever the server stands.
process.env['TZ'] = environment.timeZone;
const angularApp = new AngularNodeAppEngine();

/** Every page is compressed anew. This quality saves far more than those below it, and takes a millisecond longer. */
const params = { [constants.BROTLI_PARAM_QUALITY]: 5, [constants.BROTLI_PARAM_LGWIN]: 18 };
const encode = {
  br: (page: Buffer) => promisify(brotliCompress)(page, { params }),
  gzip: (page: Buffer) => promisify(gzip)(page),
  identity: async (page: Buffer) => page,
};
type Encoding = keyof typeof encode;

/** A club's edit must show at once, and a redirect may depend on the visitor's language. */
const revalidate: RequestHandler = (_request, response, next) => {
  response.setHeader('Cache-Control', 'no-cache');
  next();
};

/** Neither the router nor the files' handler can read a broken code, as in "?sale=50%" or "/a%F1o". */
const repairCodes: RequestHandler = ({ url }, response, next) => {
  const repaired = withValidCodes(url);
  if (repaired === url) next();
  else response.redirect(301, onThisSite(repaired));
};

/**
 * Without a session, the renderer would answer "/admin/social" with the sign-in page. With any language, the browser
 * gets the page itself, and its router changes the language to the one in use.
 */
const privateAddress = new RegExp(`^(?:/club/\\d+)?(/(?:${privateAreas.join('|')})/.*)`);
const addLanguage: RequestHandler = ({ url }, response, next) => {
  const address = privateAddress.exec(url)?.[1];
  if (address) response.redirect(302, `/es${address}`);
  else next();
};

/** Refuses what asks for no page. POST stays, because a payment page may send people back to the site with it. */
const refuseWrites: RequestHandler = ({ method }, response, next) => {
  if (['GET', 'HEAD', 'POST'].includes(method)) next();
  else response.setHeader('Allow', 'GET, HEAD, POST').sendStatus(405);
};

/** Returns nothing if the host makes no address. A forwarded one may come from anybody, too. */
function addressOf(request: IncomingMessage): URL | null {
  try {
    const url = new URL(createWebRequestFromNodeRequest(request, trustProxyHeaders).url);
    return url.protocol.startsWith('http') ? url : null;
  } catch {
    return null;
  }
}

/** The browser draws these pages. */
const drawnInBrowser = new RegExp(
  `^(${serverRoutes
    .filter(({ renderMode }) => renderMode === RenderMode.Client)
    .map(({ path }) => `/${path.replace(/:\w+/g, '[^/]+').replace('/**', '(/.*)?')}`)
    .join('|')})$`,
);

interface Page {
  status: number;
  headers: Headers;
  body: Buffer;
}

/** Returns nothing if the address belongs to no page. */
async function draw(request: Request, encoding: Encoding, host = new URL(request.url).host): Promise<Page | null> {
  // The application is bundled by itself and has its own copy of `hostOfPage`, so it gets the host a second time.
  const response = await hostOfPage.run(host, () => angularApp.handle(request, host));
  if (!response) return null;
  const { headers } = response;
  const served = Buffer.from(await response.arrayBuffer());
  const { pathname } = new URL(request.url);
  const html = drawnInBrowser.test(pathname) ? withEarlyStart(served, pathname) : served;
  for (const link of await preloads(html, browserFolder)) headers.append('Link', link);
  const body = await encode[encoding](await withInlineStyles(html, browserFolder));
  return { status: response.status, headers, body };
}

/** What the browser draws costs the server little, so it does not wait for the other pages. */
const queues = { browser: new PageQueue<Page | null>(), server: new PageQueue<Page | null>() };

/**
 * A page depends on its address and on the language that the visitor has chosen. The renderer gets nothing else of a
 * request, because visitors who wait for the same page share it.
 */
const render: RequestHandler = async (request, response, next) => {
  const url = addressOf(request);
  if (!url) return void response.sendStatus(400);
  // The renderer would take "//x" for the address of another host.
  if (url.pathname.startsWith('//')) return response.redirect(301, onThisSite(url.pathname + url.search));
  // The router would look for a second page in the brackets, and there is none.
  url.pathname = url.pathname.replaceAll('(', '%28');
  // The renderer then finds the home's scripts, too, and lets the browser fetch them ahead.
  if (url.pathname === '/') url.pathname += anyLanguage;
  const cookie = /(?:^|;\s*)(language=[a-z]+)/.exec(request.headers.cookie ?? '')?.[1] ?? '';
  const encoding = (['br', 'gzip'] as const).find((name) => request.acceptsEncodings(name)) ?? 'identity';

  const queue = queues[drawnInBrowser.test(url.pathname) ? 'browser' : 'server'];
  const drawing = queue.add([url, cookie, encoding].join(' '), response, (signal) =>
    draw(new Request(url, { headers: { cookie }, signal }), encoding),
  );
  // Nobody would wait that long, so the browser draws the page. Crawlers learn when to come back.
  if (!drawing) {
    return response.status(503).set('Retry-After', '10').sendFile('index.csr.html', { root: browserFolder });
  }
  const page = await drawing;
  if (!page) return next();
  response.status(page.status).setHeaders(page.headers).vary('Accept-Encoding');
  if (encoding !== 'identity') response.set('Content-Encoding', encoding);
  response.end(page.body);
};

let check: Promise<unknown> | undefined;

/**
 * Tells balancers whether this server can draw pages, by drawing one. It does without the platform, whose failure is no
 * reason to take a server out of use.
 */
const tellHealth: RequestHandler = async (_request, response) => {
  check ??= draw(new Request('http://localhost/es/more'), 'identity', selfCheck).finally(() => (check = undefined));
  response.sendStatus((await check) ? 200 : 503);
};

/** Without this handler Express shows the stack trace to the visitor unless NODE_ENV is "production". */
const answerError: ErrorRequestHandler = (error: { status?: number }, _request, response, next) => {
  // The visitor left before the page was ready, which ends its rendering with an error.
  if (response.destroyed) return;
  if (response.headersSent) return next(error);
  const status = error.status && error.status >= 400 && error.status < 500 ? error.status : 500;
  if (status === 500) console.error(error);
  // A file that is not sent after all has left its own, such as how long to keep it.
  for (const name of response.getHeaderNames()) response.removeHeader(name);
  response.set('Cache-Control', 'no-cache').status(status).type('text').send(STATUS_CODES[status]);
};

const app = express();
app.disable('x-powered-by');
app.use(revalidate, refuseWrites, repairCodes);
app.get('/healthz', tellHealth);
app.use(staticFiles(browserFolder), addLanguage, render, answerError);

/** Visitors get their pages before the process ends, so that a new version cuts nobody off. */
function stopGently(server: Server): void {
  server.close(() => process.exit());
  // A browser would keep its connection open for another request.
  server.keepAliveTimeout = 1;
  setTimeout(() => process.exit(), 10_000);
}

// Angular's `isMainModule` does not recognise a path through a symbolic link, and Node 22 knows no `import.meta.main`.
const isMain = realpathSync(process.argv[1] ?? '') === import.meta.filename;
// PM2 imports this file, and sets `pm_id`.
if (isMain || process.env['pm_id']) {
  markLogLines();
  keepScripts(import.meta.dirname);
  const { PORT = '4000' } = process.env;
  const port = Number(PORT);
  if (!Number.isInteger(port) || port < 1 || port > 65_535) {
    console.error(`PORT is "${PORT}", but must be a number from 1 to 65535.`);
    process.exit(1);
  }
  // Node lets 511 visitors of one moment wait at the door. The system, whose limit is higher, would drop the others.
  const server = app.listen({ port, backlog: 4096 }, (error?: NodeJS.ErrnoException) => {
    if (!error) return console.log(`The application is at http://localhost:${port}`);
    console.error(error.code === 'EADDRINUSE' ? `Port ${port} is taken: set PORT to a free one.` : error);
    process.exitCode = 1;
  });
  // Balancers keep idle connections for up to ten minutes. A request on one that closes just then would end in a 502.
  server.keepAliveTimeout = 620_000;
  // PM2 sends SIGINT.
  for (const signal of ['SIGTERM', 'SIGINT']) process.on(signal, () => stopGently(server));
  process.on('uncaughtException', () => {
    // What a page leaves behind harms no other page. After any other error nobody knows what still works.
    if (hostOfPage.getStore() !== undefined) return;
    process.exitCode = 1;
    stopGently(server);
  });
}

export const reqHandler = createNodeRequestHandler(app);
