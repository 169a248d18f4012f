import type { Request, RequestHandler } from 'express';
import precompressedFiles from 'express-static-gzip';
import type { ServerResponse } from 'node:http';

const hashedFile = /^\/(media\/)?[^/]+-[\w-]{8}\.(js|css|woff2|svg)$/;
const buildFile = /^\/assets\/(css|img)\//;

/**
 * Files of the build, and what only programs ask for, often in search of a way in. Old addresses of a club's pages may end
 * in ".php" or ".pdf".
 */
const noPage =
  /\/\.|\/(cgi-bin|phpinfo\.php|phpmyadmin|vendor\/phpunit|wp-(admin|config|cron|includes|json|login)|xmlrpc)\b|\.(bak|css|env|gif|gz|ico|ini|jpe?g|js|json|log|map|png|rar|sql|svg|tar|txt|webp|woff2|xml|ya?ml|zip)$/i;

/** The build's files. Any other address, a club's old ones included, goes on to the application. */
export function staticFiles(folder: string): RequestHandler[] {
  const send = precompressedFiles(folder, {
    enableBrotli: true,
    orderPreference: ['br'],
    index: false,
    serveStatic: { cacheControl: false, redirect: false, setHeaders: keepIfVersioned },
  });
  return [send, refuseMissing];
}

/** Only an address that changes with its content may be kept; the browser revalidates the others. */
function keepIfVersioned(response: ServerResponse): void {
  const [path, query] = (response.req as Request).originalUrl.split('?');
  if (hashedFile.test(path) || new URLSearchParams(query).has('v')) {
    response.setHeader('Cache-Control', 'public, max-age=31536000, immutable');
  }
}

/**
 * A tab left open over a deployment asks for scripts that are gone, and must not be given a page instead. Nor is one drawn
 * for what can be none.
 */
const refuseMissing: RequestHandler = (request, response, next) => {
  if (buildFile.test(request.path) || noPage.test(request.path)) response.sendStatus(404);
  else next();
};
