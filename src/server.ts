import { AngularNodeAppEngine, createNodeRequestHandler } from '@angular/ssr/node';
import compression from 'compression';
import express from 'express';
import type { ErrorRequestHandler, RequestHandler } from 'express';
import { realpathSync } from 'node:fs';
import { STATUS_CODES } from 'node:http';
import type { Server } from 'node:http';
import { join } from 'node:path';
import { constants } from 'node:zlib';
import { privateAreas } from './app/app.routes.server';
import { withInlineStyles } from './server/inline-styles';
import { hostOfPage, markLogLines } from './server/log-lines';
import { keepScripts } from './server/own-scripts';
import { preloads } from './server/preloads';
import { staticFiles } from './server/static-files';
import { tuneProcess } from './server/tune-process';
import { withValidCodes } from './server/valid-codes';

/**
 * The rendering server. A deployment sets its port (PORT), the hosts of its clubs (NG_ALLOWED_HOSTS, separated by
 * commas) and, behind a reverse proxy, the forwarded headers to trust (NG_TRUST_PROXY_HEADERS).
 */
const browserFolder = join(import.meta.dirname, '../browser');
const angularApp = new AngularNodeAppEngine();

/** Every page is compressed anew. This quality saves far more than those below it, and takes a millisecond longer. */
const compress = compression({
  brotli: { params: { [constants.BROTLI_PARAM_QUALITY]: 5, [constants.BROTLI_PARAM_LGWIN]: 18 } },
});

/** A club's edit must show at once, and a redirect may depend on the visitor's language. */
const revalidate: RequestHandler = (_request, response, next) => {
  response.setHeader('Cache-Control', 'no-cache');
  next();
};

/** The renderer would take "//x" for the address of another host. */
const dropExtraSlashes: RequestHandler = ({ url }, response, next) => {
  if (/^\/[/\\]/.test(url)) response.redirect(301, url.replace(/^[/\\]+/, '/'));
  else next();
};

/** Neither the router nor the files' handler can read a broken code, as in "?sale=50%" or "/a%F1o". */
const repairCodes: RequestHandler = ({ url }, response, next) => {
  const repaired = withValidCodes(url);
  if (repaired === url) next();
  else response.redirect(301, repaired);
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

/** Refuses what the renderer would fail on. POST stays, because a payment page may send people back to the site with it. */
const refuseUnreadable: RequestHandler = ({ method, headers, url }, response, next) => {
  if (!['GET', 'HEAD', 'POST'].includes(method)) response.setHeader('Allow', 'GET, HEAD, POST').sendStatus(405);
  else if (headers.host?.includes('@') || !URL.canParse(`http://${headers.host}${url}`)) response.sendStatus(400);
  else next();
};

/** The page that a redirect leads to is drawn as well. If a part of it fails, the visitor must still get there. */
const statusOf = ({ status, headers }: Response) => (headers.has('Location') && status >= 400 ? 302 : status);

const render: RequestHandler = async (request, response, next) => {
  const page = await hostOfPage.run(request.headers.host!, () => angularApp.handle(request));
  if (!page) return next();
  const html = Buffer.from(await page.arrayBuffer());
  const links = await preloads(html, browserFolder);
  response.status(statusOf(page)).setHeaders(page.headers);
  if (links.length) response.append('Link', links.join(', '));
  response.end(await withInlineStyles(html, browserFolder));
};

/** Without this handler Express shows the stack trace to the visitor unless NODE_ENV is "production". */
const answerError: ErrorRequestHandler = (error: { status?: number }, _request, response, next) => {
  // The visitor left before the page was ready, which ends its rendering with an error.
  if (response.destroyed) return;
  if (response.headersSent) return next(error);
  const status = error.status && error.status >= 400 && error.status < 500 ? error.status : 500;
  if (status === 500) console.error(error);
  response.removeHeader('Content-Encoding');
  response.status(status).type('text').send(STATUS_CODES[status]);
};

const app = express();
app.disable('x-powered-by');
app.use(compress, revalidate, refuseUnreadable, dropExtraSlashes, repairCodes);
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
  tuneProcess();
  markLogLines();
  keepScripts(import.meta.dirname);
  const { PORT = '4000' } = process.env;
  const port = Number(PORT);
  if (!Number.isInteger(port) || port < 1 || port > 65_535) {
    console.error(`PORT is "${PORT}", but must be a number from 1 to 65535.`);
    process.exit(1);
  }
  const server = app.listen(port, (error?: NodeJS.ErrnoException) => {
    if (!error) return console.log(`The application is at http://localhost:${port}`);
    console.error(error.code === 'EADDRINUSE' ? `Port ${port} is taken: set PORT to a free one.` : error);
    process.exitCode = 1;
  });
  // Balancers keep idle connections for up to ten minutes. A request on one that closes just then would end in a 502.
  server.keepAliveTimeout = 620_000;
  // PM2 sends SIGINT.
  for (const signal of ['SIGTERM', 'SIGINT']) process.once(signal, () => stopGently(server));
  process.on('uncaughtException', () => {
    // What a page leaves behind harms no other page. After any other error nobody knows what still works.
    if (hostOfPage.getStore() !== undefined) return;
    process.exitCode = 1;
    stopGently(server);
  });
}

export const reqHandler = createNodeRequestHandler(app);
